/*
 * Merges keys and values into the registry and reads a single value back as described text, which
 * is empty when there is none.
 */
#include "registry/key_tree.h"
#include "registry/registry.h"
#include "testing/machine.h"

namespace platform {

Machine& Machine::setRegistry(std::string_view keysAndValues) {
    registry::merge(wide(keysAndValues));
    return *this;
}

std::string Machine::registry(std::string_view key, std::string_view name) const {
    const auto value = registry::read(wide(key), wide(name));
    return value ? utf8(registry::describe(*value)) : std::string();
}

}  // namespace platform

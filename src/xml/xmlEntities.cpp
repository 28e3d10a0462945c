/*
 * Copies a text in whole runs between the characters that need a reference; a<b takes three
 * appends, and the last run may be empty.
 */
#include "xml/xmlEntities.h"

#include <algorithm>

void AppendEscaped(cmnString& out, LPCWSTR text) {
    LPCWSTR run = text;
    for (; *text; ++text) {
        const auto entity = std::ranges::find(xmlEntities, *text, &xmlEntity::character);
        if (entity == std::end(xmlEntities)) continue;
        out.append(run, text - run);
        out.append(entity->reference.data(), entity->reference.size());
        run = text + 1;
    }
    out.append(run, text - run);
}

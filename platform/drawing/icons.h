// Icons of the resource libraries, and those of the system.
#pragma once

#include <windows.h>

#include <memory>
#include <vector>

#include "drawing/drawing_objects.h"
#include "modules/library_file.h"

namespace platform {

// The id of the resource that the icon was loaded from, 0 for what is no icon. The system's have their IDI_ numbers.
int iconId(HICON icon);

struct Icon : CountedObject {
    struct Variant {
        int width, bitsPerPixel;
        const Resource* resource;
    };

    ResourceName name;
    SIZE size = {};
    std::shared_ptr<const LibraryFile> file;  // null: the system's, which has no images
    std::vector<Variant> variants;

    // The variant that suits so many pixels across. Empty when it is damaged.
    Image image(int width) const;
};

}  // namespace platform

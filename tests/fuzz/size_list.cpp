// The size list of a media catalogue, and sizes in points as the comment block needs them.
#include "engine/media/catalogue_files.h"
#include "fuzz.h"

FUZZ(input) {
    static CatalogueMachine machine;
    machine.write("C:\\job\\Media.def", input);
    TKV_Media media;
    media.loadSizes(u"C:\\job\\Media.def");
    for (LONG index = 0; index < media.getSizeCount(); ++index) {
        CatalogueListEntry size;
        media.getSizeEntryInfo(index, size);
        Expect(size.number == index && size.width >= 0 && size.widthPoints >= 0);
    }
    DWORD width = 0, height = 0;
    media.loadCatalogueOnly(u"C:\\job\\Media.cat");
    media.getMediumSizePoints(0, width, height);
    media.deleteSize(0);
}

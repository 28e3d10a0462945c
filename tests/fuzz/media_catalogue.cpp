// A user's media catalogue, the attribute file that may be in it, and edits of what was read.
#include "engine/media/TKV_CharCheck.h"
#include "engine/media/catalogue_files.h"
#include "fuzz.h"

FUZZ(input) {
    static CatalogueMachine machine;
    machine.write("C:\\job\\Media.cat", input);
    OpenCatalogue media;
    CatalogueMediumEntry medium;
    CatalogueListEntry size;
    for (LONG index = 0; media.getMediumEntry(index, medium); ++index) {
        Expect(CheckMediaNameChars(medium.name) && CheckMediaNameChars(medium.colour));
        Expect(medium.sizeNumber == -1 || media.getSizeEntry(medium.sizeNumber, size));
    }
    media.setAsideMediaBySides(1);
    media.restoreMediaBySides(1);
    media.findNearestMedium(medium);
}

// A user's media catalogue, the attribute file that may be in it, and edits of what was read.
#include "engine/media/TKV_CharCheck.h"
#include "engine/media/catalogue_files.h"
#include "fuzz.h"

FUZZ(input) {
    static CatalogueMachine machine;
    static const std::string sound = CatalogueFile(
        "Office:Tabs\nLetter:1:75:white:plain:2:0:1\nTabs:2:160:blue:tab:1:1:0\nA\\x33\\101:3:80:*:*\n"
        "[PaperWeights]\n75:\n[PaperTypes]\nplain:\n[PaperColors]\nwhite:\n");
    // True for three byte values out of four; the rest use the input as the whole catalogue.
    const bool fromSeed = TakeByte(input) % 4;
    machine.write("C:\\job\\Media.cat", fromSeed ? Edited(sound, input) : std::string(input));
    OpenCatalogue media;
    CatalogueMediumEntry medium;
    CatalogueListEntry size;
    // Ends at the first index for which there is no entry.
    for (LONG index = 0; media.getMediumEntry(index, medium); ++index) {
        Expect(CheckMediaNameChars(medium.name) && CheckMediaNameChars(medium.colour));
        // -1 stands for no size; another number must lead to an entry of the size list.
        Expect(medium.sizeNumber == -1 || media.getSizeEntry(medium.sizeNumber, size));
    }
    // Set aside and restored with the same argument, before the search below goes through the
    // catalogue.
    media.setAsideMediaBySides(1);
    media.restoreMediaBySides(1);
    media.findNearestMedium(medium);
}

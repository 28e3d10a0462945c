/*
 * Runs the medium catalogue, its size list and its attribute lists against files on a simulated
 * machine and checks the outcome through public calls. Where files are needed, a test puts them on
 * a machine object first and opens the catalogue afterwards, because opening already reads them
 * and sets the status. Media are compared as text, either one in full by describe or all of them
 * in order by names. A problem in the input shows up as a status number, while whatever could be
 * read stays in use.
 */
#include "engine/media/TKV_Media.h"

#include <gtest/gtest.h>

#include <sstream>

#include "engine/media/catalogue_files.h"

using platform::utf8;

namespace {

// "name size weight colour type sides precollated punchable", as the catalogue's lines write it.
std::string describe(const TKV_Media& media, LONG index) {
    CatalogueMediumEntry entry;
    // An index that getMediumEntry refuses gives "none", so a table row can state in the same
    // column that its line made no medium.
    if (!media.getMediumEntry(index, entry)) return "none";
    std::ostringstream text;
    // The number after a slash is the place of the colour or type in its attribute list; -1 means
    // that the medium has the word but the list does not.
    text << utf8(entry.name) << ' ' << entry.sizeNumber << ' ' << entry.weight << ' ' << utf8(entry.colour) << '/'
         << entry.colourIndex << ' ' << utf8(entry.type) << '/' << entry.typeIndex << ' ' << entry.sides << ' '
         << entry.precollated << ' ' << entry.punchable;
    return text.str();
}

std::string names(const TKV_Media& media) {
    std::string text;
    // A blank follows each name, so expected texts end with one and a list without media would
    // give an empty text.
    for (LONG index = 0; index < media.getMediaCount(); ++index)
        text += utf8(media.getMediumName(index)) + ' ';
    return text;
}

// Sound properties for the edit tests, so that a call refused there is refused for its name or its
// size.
constexpr TKV_Media::MediumProperties kWhite{u"white", 80, u"plain", 2, 0, 1};

}  // namespace

// The first line holds the title and the name of the selected medium, the lines after it hold
// media. Sizes count from 1 in the file and from 0 in the class: "Blue:3" becomes size index 2,
// whose points are 842 by 1191.
TEST(MediaCatalogue, OffersTheMediaOfItsFile) {
    CatalogueMachine machine("Office:Blue\nLetter:1:75:white:plain:2:0:1\nBlue:3:100:blue:plain:1:0:0\n");
    OpenCatalogue media;
    EXPECT_EQ(media.getStatus(), 0);
    EXPECT_EQ(utf8(media.getCatalogueTitle()), "Office");
    EXPECT_EQ(describe(media, 0), "Letter 0 75 white/0 plain/0 2 0 1");
    EXPECT_EQ(describe(media, 1), "Blue 2 100 blue/1 plain/0 1 0 0");
    EXPECT_EQ(media.getMediaCount(), 2);
    EXPECT_EQ(utf8(media.getCurrentMediumName()), "Blue");

    DWORD width = 0, height = 0;
    media.getMediumSizePoints(1, width, height);
    EXPECT_EQ(width, 842u);
    EXPECT_EQ(height, 1191u);
}

// A line is unusable without a name, size, weight, colour and type. Later fields fall back to 2
// sides, not precollated and punchable. A size may be a number or a name, as "A3" gives index 2;
// with three sizes, 0 and 4 give -1. So does 4294967297, which is 2^32 + 1 and would pass for size
// 1 if it wrapped to 32 bits.
TEST(MediaCatalogue, ReadsEachLineAsFarAsItIsSound) {
    // In names, \x takes at most two hexadecimal digits and \101 is octal, so \x41b\101\x2d5 reads
    // as "AbA-5". An unknown escape keeps its letter and ends the name, which turns \qlost into
    // "q". Longer names are cut to 30 characters. A blank or a zero character makes a name bad,
    // but an empty name drops the line with status 0.
    const struct {
        const char *line, *medium;
        LONG status;
    } rows[] = {
        {"Plain:2:*:*:*::x:", "Plain 1 0 */0 */0 2 0 1", 0},
        {"Plain:A3:80:green:glossy:5:7:2", "Plain 2 80 green/-1 glossy/-1 2 1 0", 0},
        {"Plain:0:80:white:plain:1", "Plain -1 80 white/0 plain/0 1 0 1", 0},
        {"Plain:4:80:white:plain", "Plain -1 80 white/0 plain/0 2 0 1", 0},
        {"Plain:4294967297:80:white:plain", "Plain -1 80 white/0 plain/0 2 0 1", 0},
        {"\\x41b\\101\\x2d5:1:80:white:plain", "AbA-5 0 80 white/0 plain/0 2 0 1", 0},
        {"a\\xyz\\qlost:1:80:white:plain", "axyzq 0 80 white/0 plain/0 2 0 1", 0},
        {"Abcdefghijklmnopqrstuvwxyz0123456789:1:80:white:plain",
         "Abcdefghijklmnopqrstuvwxyz0123 0 80 white/0 plain/0 2 0 1", 0},
        {":1:80:white:plain", "none", 0},
        {"Plain:1:80", "none", TKV_Media::kLineIncomplete},
        {"Plain::80:white:plain", "none", TKV_Media::kLineIncomplete},
        {"Old Paper:1:80:white:plain", "none", TKV_Media::kBadName},
        {"Plain\\0:1:80:white:plain", "none", TKV_Media::kBadName},
        {"Plain:1:80:off white:plain", "none", TKV_Media::kBadName},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.line);
        // The tested line stands between two sound ones. "Last" must still be read after it, which
        // shows that a bad line is skipped and does not end the reading, although its status
        // remains.
        CatalogueMachine machine("Office:Letter\nLetter:1:75:white:plain\n" + std::string(row.line) +
                                 "\nLast:1:75:white:plain\n");
        OpenCatalogue media;
        EXPECT_EQ(media.getStatus(), row.status);
        EXPECT_EQ(utf8(media.getMediumName(media.getMediaCount() - 1)), "Last");
        // Three media mean that the tested line made one, at index 1. Otherwise -1 is asked for,
        // which describe answers with "none".
        EXPECT_EQ(describe(media, media.getMediaCount() == 3 ? 1 : -1), row.medium);
    }
}

TEST(MediaCatalogue, EndsItsLinesWithACarriageReturn) {
    platform::Machine machine;
    const auto load = [&](std::u16string_view text) {
        // The text is written as raw UTF-16 bytes, two for each unit, so that exactly these line
        // ends and no others reach the reader.
        machine.write("C:\\job\\Media.def", CatalogueFile(kSizeLines))
            .write("C:\\job\\Media.cat", {reinterpret_cast<const char*>(text.data()), text.size() * 2});
        OpenCatalogue media;
        return utf8(media.getCatalogueTitle()) + ": " + names(media);
    };
    // A medium line counts once its carriage return has been seen; "Cut" has none and is dropped.
    EXPECT_EQ(load(u"Office:A4\r\nA4:2:80:white:plain\r\nCut:2:80:white:plain"), "Office: A4 ");
    EXPECT_EQ(load(u"Office:A4\nA4:2:80:white:plain\n"),
              "Office: Letter ");  // no media, so the one that is always there
    // A leading U+FFFE is skipped and does not become part of the title. Two media of the same
    // name are both kept when they come from a file, unlike those given to addMedium.
    EXPECT_EQ(load(u"\uFFFEOffice\rA4:2:80:white:plain\rA4:1:80:white:plain\r"), "Office: A4 A4 ");
    EXPECT_EQ(load(u""), "English: Letter ");
}

TEST(MediaCatalogue, KeepsWhatItHasWhenAReloadFails) {
    CatalogueMachine machine;
    OpenCatalogue media;
    // Besides the refusal, this checks that the three sizes and the one medium of the first load
    // survive, so a failed load must not clear anything before it knows that it can finish.
    const auto reload = [&](const char16_t* path) {
        EXPECT_FALSE(media.loadCatalogue(path, true));
        EXPECT_EQ(media.getSizeCount(), 3);
        EXPECT_EQ(names(media), "Letter ");
        return media.getStatus();
    };
    EXPECT_EQ(reload(u""), TKV_Media::kNoPath);
    EXPECT_EQ(reload(u"a"), TKV_Media::kNoSizes);
    EXPECT_EQ(reload(u"C:\\job\\Other.cat"), TKV_Media::kNoSizes);
    // With the size list present the failure moves on from kNoSizes to kNoAttributes, so the size
    // list is looked for first.
    machine.write("C:\\job\\Other.def", CatalogueFile(kSizeLines));
    EXPECT_EQ(reload(u"C:\\job\\Other.cat"), TKV_Media::kNoAttributes);

    machine.write("C:\\job\\Other.cat", CatalogueFile("Other:A3\nA3:3:80:white:plain\n"));
    EXPECT_TRUE(media.loadCatalogue(u"C:\\job\\Other.cat", true));
    // A successful load replaces the media: "Letter" is gone.
    EXPECT_EQ(names(media), "A3 ");
}

TEST(MediaCatalogue, AnswersForAMediumThatItDoesNotHave) {
    CatalogueMachine machine;
    OpenCatalogue media;
    // The catalogue has one medium at index 0, so these are the nearest indexes on either side of
    // it.
    for (LONG index : {-1, 1}) {
        float side = 1;
        DWORD width = 1, height = 2;
        // The name is empty, while colour and type answer with the defaults "white" and "plain".
        EXPECT_EQ(
            utf8(media.getMediumName(index)) + utf8(media.getMediumColour(index)) + utf8(media.getMediumType(index)),
            "whiteplain");
        EXPECT_EQ(media.getMediumSizeIndex(index), -1);
        EXPECT_EQ(media.getMediumSides(index), 2u);
        EXPECT_EQ(media.getMediumPunchable(index), 1u);
        // Dimensions are set to 0 for a missing medium, but the points further down are left
        // alone, so 1 + 2 still makes 3. Callers must therefore initialise the points themselves.
        media.getMediumDimensions(index, side, side);
        EXPECT_EQ(side, 0);
        media.getMediumSizePoints(index, width, height);
        EXPECT_EQ(width + height, 3u);
    }
    EXPECT_FALSE(media.selectMedium(1));
    EXPECT_EQ(media.getStatus(), TKV_Media::kNotFoundOrTaken);
    // Index -1 is accepted and means that no medium is selected.
    EXPECT_TRUE(media.selectMedium(-1));
    EXPECT_EQ(utf8(media.getCurrentMediumName()), "");
}

TEST(MediaCatalogue, IsEditedInMemory) {
    CatalogueMachine machine;
    OpenCatalogue media;
    // "A3" goes to index 1, after the "Letter" of the file, with size index 2.
    EXPECT_TRUE(media.addMedium(u"A3", 2, kWhite));
    EXPECT_FALSE(media.addMedium(u"A3", 2, kWhite));
    EXPECT_EQ(media.getStatus(), TKV_Media::kNotFoundOrTaken);
    EXPECT_FALSE(media.updateMedium(u"A5", 2, kWhite));
    EXPECT_EQ(media.getStatus(), TKV_Media::kNoSuchMedium);
    EXPECT_FALSE(media.addMedium(u"A 5", 2, kWhite));
    EXPECT_EQ(media.getStatus(), TKV_Media::kBadName);
    EXPECT_FALSE(media.addMediumBySize(u"A5", 148, 210, kWhite));
    EXPECT_TRUE(media.addMedium(u"Same", 9, kWhite));  // takes the size of the selected medium
    // There is no size 9, so "Same" gets index 0 from "Letter".
    EXPECT_EQ(media.getMediumSizeIndex(2), 0);

    CatalogueMediumEntry source;
    source.name = u"Tabs";
    source.weight = 160;
    source.precollated = 1;
    source.width = 210, source.height = 297;
    using Take = std::array<bool, TKV_Media::kRenameFields>;
    // The flags choose which fields are taken over. The size is found from 210 by 297 and goes
    // from index 2 to 1, the weight from 80 to 160, and precollated from 0 to 1.
    EXPECT_TRUE(media.renameMedium(u"A3", source, Take{true, true, true, true}));
    EXPECT_EQ(describe(media, 1), "Tabs 1 160 white/0 plain/0 2 1 1");
    // The medium is called "Tabs" by now, so its old name is no longer found.
    EXPECT_FALSE(media.renameMedium(u"A3", source, Take{true}));

    // The target is the index before which the medium is put, counted before the move. Moving 2 to
    // 1 puts "Same" before "Tabs"; moving 0 to 1 leaves "Letter" where it is.
    EXPECT_TRUE(media.moveMedium(2, 1));
    EXPECT_TRUE(media.moveMedium(0, 1));
    EXPECT_EQ(names(media), "Letter Same Tabs ");
    EXPECT_EQ(media.findNearestMedium(source), 2);

    // Media refer to sizes by index, so a deletion must adjust them: "Letter" loses its size and
    // gets -1, and "Tabs" goes from 1 to 0.
    EXPECT_TRUE(media.deleteSize(0));
    EXPECT_EQ(media.getMediumSizeIndex(0), -1);
    EXPECT_EQ(media.getMediumSizeIndex(2), 0);
    EXPECT_TRUE(media.deleteMedium(0));
    // Two media are left, so 2 is one past the end.
    EXPECT_FALSE(media.deleteMedium(2));
}

TEST(MediaCatalogue, TakesBackMediaThatASettingsFileHas) {
    CatalogueMachine machine;
    OpenCatalogue media;
    MediaRecord kraft, damaged;
    kraft.name = u"Kraft";
    kraft.widthPoints = 500;
    damaged.name = u"Damaged";
    // The largest DWORD stands for a damaged record. The medium is still added, with its width
    // limited to 1000000 points.
    damaged.widthPoints = 0xFFFFFFFF;
    media.addMissingMedia({kraft, damaged});
    DWORD width = 0, height = 0;
    media.getMediumSizePoints(media.findMedium(u"Kraft"), width, height);
    EXPECT_EQ(width, 500u);
    media.getMediumSizePoints(media.findMedium(u"Damaged"), width, height);
    EXPECT_EQ(width, 1000000u);
}

TEST(MediaCatalogue, SetsMediaAsideAndPutsThemBackInTheirPlaces) {
    CatalogueMachine machine(
        "Office:A\nTab1:1:80:white:plain:1\nA:1:80:white:plain:2\nTab2:1:80:white:plain:1\nB:1:80:white:plain:2\n");
    OpenCatalogue media;
    // Media with one side leave the list but keep their order among themselves, so "Tab2" is
    // number 1 of those set aside.
    media.setAsideMediaBySides(1);
    EXPECT_EQ(names(media), "A B ");
    EXPECT_EQ(media.findSetAsideMedium(u"Tab2"), 1);
    // Positions count in the original order, with the media set aside included: Tab1 is 0, A is 1
    // and Tab2 is 2.
    EXPECT_EQ(utf8(media.getMediumNameByPosition(2)), "Tab2");
    media.restoreMediaBySides(1);
    EXPECT_EQ(names(media), "Tab1 A Tab2 B ");
}

TEST(MediaCatalogue, LocksItsFilesWhileItReadsThem) {
    CatalogueMachine machine;
    // The temporary catalogue ends with this statement, before the next one opens the same files.
    EXPECT_EQ(OpenCatalogue(true).getStatus(), TKV_Media::kLocked);  // the attribute file is missing
    machine.write("C:\\job\\Media.cat.atr", CatalogueFile("[PaperWeights]\n60\n"));
    EXPECT_EQ(OpenCatalogue(true).getStatus(), 0);

    const std::string before = machine.read("C:\\job\\Media.cat");
    OpenCatalogue media;
    // The refused save leaves status 0, so a caller has to look at the returned value. Neither a
    // changed catalogue nor a temporary file may remain.
    EXPECT_FALSE(media.saveFiles(u"C:\\job\\Media.cat"));
    EXPECT_EQ(media.getStatus(), 0);
    EXPECT_EQ(machine.read("C:\\job\\Media.cat"), before);
    EXPECT_FALSE(machine.has("C:\\job\\Media.cat.tmp"));
}

TEST(SizeList, SkipsALineThatLacksANumber) {
    // The first line has three fields and is skipped, and the empty line is passed over. The last
    // line has no name and is still accepted, which makes two sizes.
    CatalogueMachine machine("Office:A4\nA4:2:80:white:plain\n",
                             "8.5:11:612\n\n210,5:-297:595:842:1:A4: long\n1:2:3:4:0\n");
    OpenCatalogue media;
    EXPECT_EQ(media.getStatus(), TKV_Media::kBadSizeList);  // and the catalogue itself is not read
    EXPECT_EQ(names(media), "Letter ");

    CatalogueListEntry size;
    ASSERT_TRUE(media.getSizeEntryInfo(0, size));
    // A comma is read as a decimal point and the minus sign is dropped from the number, while the
    // texts keep both as written. The name is the rest of the line, further colons included.
    EXPECT_EQ(size.width, 210.5f);
    EXPECT_EQ(size.height, 297);
    EXPECT_EQ(utf8(size.name) + '|' + utf8(size.widthText) + '|' + utf8(size.heightText), "A4: long|210,5|-297");
    EXPECT_EQ(media.getSizeUnit(0), TKV_Media::kMillimetres);
    EXPECT_EQ(media.getSizeCount(), 2);
    EXPECT_FALSE(media.getSizeEntryInfo(2, size));
}

TEST(SizeList, TakesNewSizes) {
    TKV_Media media;  // snaps to the standard sizes
    CatalogueListEntry size;
    // 210 mm are 595.28 points and snap to 594; 297 mm are 841.89 points and become 842. The new
    // size is at index 1 because the list starts with one size even without a file.
    EXPECT_TRUE(media.addSize(210, 297, 1, u"A4"));
    ASSERT_TRUE(media.getSizeEntry(1, size));
    EXPECT_EQ(size.widthPoints, 594);
    EXPECT_EQ(size.heightPoints, 842);

    media.setSnapToStandardSizes(false);
    // Without snapping the width stays at 595.28. An empty name is replaced by one made from the
    // dimensions and the unit.
    EXPECT_TRUE(media.addSize(210, 297, 1, {}));
    ASSERT_TRUE(media.getSizeEntry(2, size));
    EXPECT_NEAR(size.widthPoints, 595.28, 0.01);
    EXPECT_EQ(utf8(size.name), "(210.00 x 297.00)MM");

    media.setDecimalSeparator(',');
    // The separator applies to names made after it was set, and this call writes them without
    // brackets.
    EXPECT_TRUE(media.addSizeFromValues(8.5f, 11, 612, 792, 0, {}));
    ASSERT_TRUE(media.getSizeEntry(3, size));
    EXPECT_EQ(utf8(size.name), "8,50 x 11,00 IN");
    EXPECT_FALSE(media.addSize(1, 1, 0, u"a\\b"));
    EXPECT_EQ(media.getStatus(), TKV_Media::kBadName);
}

TEST(SizeList, IsFoundBesideItsCatalogue) {
    // The dot in the folder name must not be taken for the start of the extension.
    EXPECT_EQ(utf8(TKV_Media::makeSizesPath(u"C:\\job.1\\Media.cat")), "C:\\job.1\\Media.def");
    EXPECT_EQ(utf8(TKV_Media::makeDefinitionPath(u"C:\\Media.cat")), "C:\\Media.DEF");
    EXPECT_EQ(utf8(TKV_Media::makeDefinitionPath(u"C:\\Media")), "C:\\Media.DEF");
    // An extension of three letters is replaced; a longer one stays and ".DEF" is added after it.
    EXPECT_EQ(utf8(TKV_Media::makeDefinitionPath(u"C:\\Media.list")), "C:\\Media.list.DEF");
}

TEST(SizeList, ReadsNumbersFromText) {
    // Both start without a value, so the call has to write both.
    float width, height;
    TKV_Media::parseDecimals(u"210,5 x 297 mm", width, height);
    EXPECT_EQ(width, 210.5f);
    EXPECT_EQ(height, 297);
}

TEST(SizeList, SnapsToTheFirstStandardSizeInReach) {
    // Distance alone does not decide: 1294 goes up by 2 to 1296, whereas 1296.5 stays as it is.
    const struct {
        float points, snapped;
    } rows[] = {{576, 576}, {577.5f, 576}, {595.3f, 594}, {600.5f, 600}, {865, 864}, {1294, 1296}, {1296.5f, 1296.5f}};
    for (const auto& row : rows)
        EXPECT_EQ(TKV_Media::snapToStandardSize(row.points), row.snapped) << row.points;
}

TEST(PaperAttributes, ComeFromTheirSections) {
    platform::Machine machine;
    // Lines before the first section and in unknown sections are ignored, so neither 90 nor 80 is
    // a weight. A line counts up to its colon, and the single digit 9 is left out.
    machine.write("C:\\job\\a.cat.atr",
                  CatalogueFile("90\n[PaperWeights]\n60\n75:office\n9\n[Other]\n80\n[PaperColors]\nwhite\n"));
    TKV_Media media;
    EXPECT_TRUE(media.reloadAttributes(u"C:\\job\\a.cat"));
    EXPECT_EQ(media.getAttributeList(TKV_Media::kPaperWeights), (TKV_Media::TextList{u"60", u"75"}));
    EXPECT_EQ(media.getAttributeList(TKV_Media::kPaperTypes).size(), 0u);
    EXPECT_TRUE(media.addAttributeText(TKV_Media::kPaperTypes, u"plain"));
    EXPECT_TRUE(media.removeAttributeText(TKV_Media::kPaperColours, u"white"));
    // There is no list with the number 4.
    EXPECT_FALSE(media.removeAttributeText(4, u"plain"));

    std::u16string_view text;
    // The result is the index itself when the entry exists and -1 when it does not; "white" was
    // removed above, so the colours are empty.
    EXPECT_EQ(media.getPaperType(0, text), 0);
    EXPECT_EQ(utf8(text), "plain");
    EXPECT_EQ(media.getPaperColour(0, text), -1);
}

/*
 * Exercises a preference store against a simulated Windows machine, so that settings are set,
 * saved, damaged and loaded without touching a real disk. Most tests go round the same way: fill a
 * Store, save it to the path in kSettings, then compare the bytes on the machine or load them into
 * a second Store. The builders in the unnamed namespaces supply one fixed set of values, which
 * setEverything writes and expectEverything looks for, so the two must change together. Binary
 * files of the older formats are put together by hand from words, text and flags. The machine has
 * to exist before the stores that use it.
 */
#include "engine/preferences/TKV_Preference.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <fstream>

#include "engine/media/catalogue_files.h"

using platform::Machine;
using platform::utf8;

namespace {

constexpr char kSettings[] = "C:\\job\\settings.dsf";

// A store that saves to the settings file and loads from it.
class Store : public TKV_Preference {
  public:
    // Both paths name the same file, so a test has only one file to look at unless it calls
    // setPath or hands load another path.
    explicit Store(std::u16string_view language = u"English") : TKV_Preference(u"TKVPref", language) {
        const std::u16string path = platform::wide(kSettings);
        setPath(path, path.size());
        setAltPath(path, path.size());
    }
};

// A saved file with its zero bytes shown as full stops.
std::string readable(std::string file) {
    std::ranges::replace(file, '\0', '.');
    return file;
}

// What a person has set for a run of booklets.
JobSettingsRecord bookletJob() {
    JobSettingsRecord job;
    job.mode = 3;
    job.sidesCode = 6;
    job.destination = 4;
    job.staple = 5;
    job.mirrorAxis = 2;
    job.rotation = 3;
    job.copies = 99999;
    job.firstPage = 3;
    job.lastPage = kLastPageOfDocument;
    job.proofSet = job.collate = job.jog = job.trim = job.bodyFlag = true;
    job.proofSetKind = 4;
    job.proofSetCount = 60;
    job.bodyMedia = u"Letter";
    job.secondMedia = u"用紙";
    job.frontCoverKind = 2;
    job.frontCoverPunch = true;
    job.frontCoverMedia = u"Cover";
    job.backCoverKind = 3;
    job.backCoverMedia = u"Back";
    job.errorPageKind = 4;
    job.errorPageMedia = u"Error";
    job.separator = job.separatorPunch = true;
    job.separatorMedia = u"Tabs";
    job.userName = std::u16string(254, u'é');
    job.chargeNumber = u"4711";
    job.operatorMessage = u"Fold before noon";
    job.routing = u"3rd floor";
    job.email = u"press@example.com";
    job.store = true;
    job.storedJobName = u"Catalogue";
    job.printerRequired = true;
    job.requiredPrinter = u"Press 7";
    job.ripDestination = true;
    job.ripPath = u"spool/a";
    job.bookletSize = 20;
    job.punch = 3;
    job.gret = job.imageAlignment = job.edgeErase = job.spool = true;
    job.sameOnBack = job.edgeEraseSameOnBack = false;
    job.placementMode = job.edgeEraseMode = 2;
    // A measure goes into the file as two numbers. -0.5 is the hard case, as its whole part is
    // zero and can't carry the sign; 2.3 has no exact binary form and must still compare equal
    // after loading.
    job.alignment = {-36.5f, -0.5f, 1000.25f, 2.3f};
    job.edgeEraseWidths = {1, 2, 3, 4, 5.5f, 6.75f, 7, 8};
    return job;
}

// Mixes pairs that are set with one that isn't: rotate holds 4 although its flag is false, so a
// round trip that drops the values of unset pairs fails.
ExceptionRecord lastPagesOnBlue() {
    ExceptionRecord record;
    record.firstPage = 5;
    record.lastPage = kLastPageOfDocument;
    record.useBodyMedia = false;
    record.text = u"Blue";
    record.plex = {true, 2};
    record.rotate = {false, 4};
    record.shiftSet = true;
    record.shift = {0.25f, -1200, -3.75f, 4};
    record.side = {true, 1};
    record.chapterStart = record.subset = true;
    record.finishing.staple = {true, 5};
    record.finishing.trim = {true, 10};
    record.pageCopies = 12000;
    record.reserved = 7;
    return record;
}

}  // namespace

TEST(Preferences, StartWithTheChoicesOfTheUsersLanguage) {
    const struct {
        LANGID language;
        DWORD unit;
    } rows[] = {{0x409, 0}, {0x407, 1}, {0x807, 1}, {0x804, 0}, {0x41D, 0}};
    for (const auto& row : rows) {
        Machine machine;
        machine.setLanguage(row.language);
        EXPECT_EQ(Store().getFrontShiftOption(), row.unit) << row.language;
        EXPECT_EQ(Store().getBackShiftOption(), row.unit) << row.language;
    }

    Machine machine;
    // The name of the language is compared with regard to case: "english" isn't "English" and gets
    // A4.
    EXPECT_EQ(utf8(Store(u"English").getJobMediumName()), "Letter");
    EXPECT_EQ(utf8(Store(u"english").getJobMediumName()), "A4");
    CatalogueMachine withCatalogue;
    OpenCatalogue media;
    Store store(u"Deutsch");
    // Once a catalogue is set, the default body medium is Letter in a store that isn't English
    // too.
    store.setMedia(&media);
    EXPECT_EQ(utf8(store.getDefaultJobSettings().bodyMedia), "Letter");
}

TEST(Preferences, KeepTheRulesOfTheirSettings) {
    Machine machine;
    Store store;
    JobSettingsRecord job = bookletJob();
    store.setJobSettings(job);
    // An empty body medium is not taken over: the old name and bodyFlag stay, although the flag is
    // false in the new record. The second medium may be empty and is cleared. The defaults are
    // kept apart from the current settings, so their copies remain 1 after 99999 was set.
    job.bodyMedia.clear();
    job.secondMedia.clear();
    job.bodyFlag = false;
    store.setJobSettings(job);
    EXPECT_EQ(utf8(store.getJobSettings().bodyMedia), "Letter");
    EXPECT_TRUE(store.getJobSettings().bodyFlag);
    EXPECT_TRUE(store.getJobSettings().secondMedia.empty());
    EXPECT_EQ(store.getDefaultJobSettings().copies, 1u);

    // Neither 2 for the narrow books nor 4 for the sheet order is accepted; the store still
    // answers 0 and 1.
    store.setOutputOrder(2, 4);
    EXPECT_EQ(store.getNarrowBooks(), 0u);
    EXPECT_EQ(store.getSheetOrder(), 1u);
    // These two settings only go up here: a later false doesn't take back true, and option 1
    // doesn't replace option 2. A test that needs the lower value must start from a new store.
    store.setLastSheetFirst(true);
    store.setLastSheetFirst(false);
    EXPECT_TRUE(store.isLastSheetFirst());
    store.setPdfOption(2);
    store.setPdfOption(1);
    EXPECT_EQ(store.getPdfOption(), 2u);

    ExceptionRecord record;
    store.addExceptionTemplate(lastPagesOnBlue());
    // With one template the only good index is 0, so -1 and 1 lie just outside on either side. The
    // error is both returned and kept as the status.
    for (LONG index : {-1, 1}) {
        EXPECT_EQ(store.getExceptionTemplate(index, record), TKV_Preference::kBadIndex);
        EXPECT_EQ(store.getStatus(), TKV_Preference::kBadIndex);
    }
    EXPECT_EQ(store.getExceptionTemplate(0, record), 0);
    EXPECT_EQ(record, lastPagesOnBlue());
}

TEST(PreferencesFile, HasTheFormatThatOlderDriversRead) {
    CatalogueMachine machine;
    // Declared before the store, which is given its address, so that the catalogue is destroyed
    // after the store.
    OpenCatalogue media;
    Store store;
    store.setMedia(&media);
    store.save();
    // Numbers are decimal digits filled up with zero bytes to four: "10240...100." is 1024, 0 and
    // 100. A flag is a single digit without filling. A text follows its length, which counts the
    // closing zero, so Letter has 7 and an empty wide text is "1.....". The text of the custom
    // insertion has one byte a character, hence its shorter "1....".
    EXPECT_EQ(readable(machine.read(kSettings)),
              "WN648172."
              "1...1...1...1...1...1...1...0...0...00...5...1000"  // mode to body flag
              "7...L.e.t.t.e.r...1.....1...01.....1...01.....1...01.....001....."
              "1.....1.....1.....1.....1....."  // user name to e-mail
              "101.....01.....01....."          // where the job goes
              "1...88..22..45..106.0..."
              "0011...0...0...0...0...0...0...0...0..."                                  // image alignment
              "011...0...0...0...0...0...0...0...0...0...0...0...0...0...0...0...0...0"  // edge erase
              "0111100"                                                                  // check boxes
              "0...1...7...u.s.e.p.d.l...0...0...00"
              "1...7...O.f.f.i.c.e...7...L.e.t.t.e.r..."
              "7...L.e.t.t.e.r...6...w.h.i.t.e...6...p.l.a.i.n..."
              "8...50..11..0...612.792.75..2...0...0...110..."
              "01...2...1...1....1....."  // custom insertion
              "0..."                      // templates
              "10240...100.0...0...0...");
}

// No two numbers or texts are the same. Flags can only differ from their neighbours in one file, so there are several.
TEST(PreferencesFile, HasEachFieldInItsPlace) {
    // The fields are numbered in the order in which they're handed to set, and the same pass
    // builds the bytes expected in the file. A new field must therefore be added to the lists
    // below at its place in the file.
    JobSettingsRecord job;
    ExceptionRecord pages;
    FinishingPairs& finishing = pages.finishing;
    PdfSettingsBlock pdf;
    CustomInsertionBlock insertion;
    std::string expected;
    int count = 0, flagCount = 0, bit = 0;
    // Right for up to four digits: 7 gives "7...", 123 gives "123.". A longer number would be cut.
    const auto padded = [](int number) { return (std::to_string(number) + "...").substr(0, 4); };
    // Flag number n takes bit number "bit" of n. Flags 5 and 6, binary 101 and 110, are 1 and 0 in
    // the first file, 0 and 1 in the second, so swapping them shows. Six files tell apart the
    // flags numbered up to 63. Numbers and texts share one counter; a text is that counter plus
    // 100, three digits and thus length 4 with its closing zero. A float adds a second number, 0,
    // for its fraction.
    const auto set = [&]<typename Field>(Field& field) {
        if constexpr (std::is_same_v<Field, bool>) {
            field = (++flagCount >> bit) & 1;
            expected += field ? "1" : "0";
        } else if constexpr (std::is_same_v<Field, WideField>) {
            const std::string digits = std::to_string(++count + 100);
            field = platform::wide(digits);
            expected += padded(4) + digits[0] + "." + digits[1] + "." + digits[2] + "...";
        } else {
            field = static_cast<Field>(++count);
            expected += padded(count) + (std::is_same_v<Field, float> ? padded(0) : "");
        }
    };
    // The comma fold runs from left to right, so the order of the arguments is the order of the
    // numbering.
    const auto fields = [&](auto&... field) { (set(field), ...); };

    Machine machine;
    machine.write("C:\\job\\x", "");
    for (; bit < 6; ++bit) {
        std::vector<std::string> sections;
        // Takes the collected bytes away and leaves expected empty for the next section.
        const auto endSection = [&] { sections.push_back(std::exchange(expected, {})); };
        // The counters start again for each file, so a field has the same number in all six and
        // only the flags change.
        count = flagCount = 0;
        fields(job.mode, job.sidesCode, job.destination, job.staple, job.mirrorAxis, job.rotation, job.copies,
               job.firstPage, job.lastPage, job.proofSet, job.proofSetKind, job.proofSetCount, job.collate, job.jog,
               job.trim, job.bodyFlag, job.bodyMedia, job.secondMedia, job.frontCoverKind, job.frontCoverPunch,
               job.frontCoverMedia, job.backCoverKind, job.backCoverPunch, job.backCoverMedia, job.errorPageKind,
               job.errorPagePunch, job.errorPageMedia, job.separator, job.separatorPunch, job.separatorMedia,
               job.userName, job.chargeNumber, job.operatorMessage, job.routing, job.email, job.print, job.store,
               job.storedJobName, job.printerRequired, job.requiredPrinter, job.ripDestination, job.ripPath,
               job.reserved, job.bookletSize, job.jobOption202, job.jobOption229, job.jobOption230, job.punch, job.gret,
               job.imageAlignment, job.sameOnBack, job.placementMode);
        std::apply(fields, job.alignment);
        fields(job.edgeErase, job.edgeEraseSameOnBack, job.edgeEraseMode);
        std::apply(fields, job.edgeEraseWidths);
        fields(job.spool);
        endSection();
        fields(pdf.version, pdf.useOpp, pdf.option, pdf.pageLoop, pdf.lastSheetFirst);
        endSection();
        fields(insertion.enabled, insertion.kind, insertion.place, insertion.extra);
        endSection();
        fields(pages.featureId, pages.value, pages.firstPage, pages.lastPage, pages.useBodyMedia, pages.punch,
               pages.text, pages.extra.set, pages.extra.value, pages.extraFlags[0], pages.extraFlags[1], pages.plex.set,
               pages.plex.value, pages.rotate.set, pages.rotate.value, pages.shiftSet);
        std::apply(fields, pages.shift);
        fields(pages.side.set, pages.side.value, pages.chapterStart, pages.subset);
        for (OptionPair* pair :
             {&finishing.fold, &finishing.jog, &finishing.spare, &finishing.staple, &finishing.output, &finishing.trim})
            fields(pair->set, pair->value);
        fields(pages.pageCopies, pages.reserved);
        endSection();

        // A new store for each file, because templates are added to those already there and some
        // settings can't be turned back.
        Store store;
        store.setJobSettings(job);
        store.setPdfSettings(pdf);
        store.setCustomInsertion(insertion);
        store.addExceptionTemplate(pages);
        // Exactly one of the six flags is true in each file. The two units are always 0 and 1 in
        // turn, so that exchanging them is noticed.
        store.setOptions({.edgeToEdge = bit == 0,
                          .passThrough = bit == 1,
                          .imageCompression = bit == 2,
                          .postScriptErrors = bit == 3,
                          .controlDBefore = bit == 4,
                          .controlDAfter = bit == 5,
                          .paperSource = 901,
                          .centerScaledPage = 902,
                          .scalePercent = 303,
                          .alignmentUnit = DWORD(bit % 2),
                          .edgeEraseUnit = DWORD(1 - bit % 2),
                          .rotate180 = 904});
        // The check boxes follow directly on the spool flag that ends the job section. The second
        // of the seven is 1 in every row: setOptions has no field for it here.
        sections[0] += std::array{"1100000", "0110000", "0101000", "0100100", "0100010", "0100001"}[bit];
        // The numbers of the options stand right behind the last template, which is why they
        // belong to the last section.
        sections.back() += "901.902.303." + padded(bit % 2) + padded(1 - bit % 2) + "904.";
        store.save();
        const std::string file = readable(machine.read(kSettings));
        // Each section is searched for on its own, since fields that this test doesn't set, such
        // as the media, stand between them.
        for (const std::string& section : sections)
            EXPECT_NE(file.find(section), file.npos) << section << "\nin " << file;
    }
}

// Every field has been set.
namespace {

// The two media differ in every column but "plain", so values taken from the wrong line are
// noticed in Tabs, the second one.
constexpr char kPressRoomMedia[] = "Press room:Letter\nLetter:1:75:white:plain:2:0:1\nTabs:2:160:blue:plain:1:1:0\n";

// 254 characters and a closing zero come to 255 bytes, the size of the block that legacyFile
// writes for this text.
CustomInsertionBlock setupFile() {
    CustomInsertionBlock insertion;
    insertion.enabled = true;
    insertion.kind = 3;
    insertion.text = std::string(254, 't');
    insertion.filePath = u"C:\\job\\insert.ps";
    return insertion;
}

PdfSettingsBlock pdfSettings() {
    PdfSettingsBlock pdf;
    pdf.version = u"1.7";
    pdf.useOpp = 1;
    pdf.option = 3;
    pdf.pageLoop = pdf.lastSheetFirst = true;
    return pdf;
}

// The last value wraps round to 4294954951, so the file must carry numbers beyond the signed
// range. Fields not named keep their default values.
PreferenceOptions allOptions() {
    return {.edgeToEdge = true,
            .controlDBefore = true,
            .paperSource = 65535,
            .centerScaledPage = 12345,
            .scalePercent = 400,
            .rotate180 = static_cast<DWORD>(-12345)};
}

// The second template is an empty record, so that the file also holds one with nothing but default
// values behind the filled one.
void setEverything(Store& store) {
    store.setJobSettings(bookletJob());
    store.addExceptionTemplate(lastPagesOnBlue());
    store.addExceptionTemplate(ExceptionRecord{});
    store.setCustomInsertion(setupFile());
    store.setPdfSettings(pdfSettings());
    store.setNarrowBooks(1);
    store.setOptions(allOptions());
}

// Expects a store that has loaded its settings and hasn't been given a job by setJobSettings, as
// four PDF flags come from its memory. A failed ASSERT leaves only this function; the calling test
// goes on.
void expectEverything(Store& loaded) {
    EXPECT_EQ(loaded.getStatus(), 0);
    EXPECT_EQ(loaded.getJobSettings(), [] {
        JobSettingsRecord job = bookletJob();
        job.pdfAutoCenter = job.pdfFitToPage = job.pdfPrintAnnotations = job.pdfPrinterHalftone = false;
        return job;  // the PDF options are not in the file: they stay as they were in memory
    }());
    ASSERT_EQ(loaded.getExceptionTemplateCount(), 2);
    ExceptionRecord record;
    loaded.getExceptionTemplate(0, record);
    EXPECT_EQ(record, lastPagesOnBlue());
    EXPECT_EQ(loaded.getCustomInsertion(), setupFile());
    EXPECT_EQ(loaded.getPdfSettings(), pdfSettings());
    EXPECT_EQ(loaded.getNarrowBooks(), 1u);
    EXPECT_TRUE(loaded.isLastSheetFirst());  // as the PDF settings say
    EXPECT_EQ(loaded.getOptions(), allOptions());

    ASSERT_EQ(loaded.getUserMediaCount(), 2);
    MediaRecord medium;
    loaded.getUserMedium(1, medium);
    EXPECT_EQ(utf8(medium.name), "Tabs");
    EXPECT_EQ(medium.width, 210);
    EXPECT_EQ(medium.heightPoints, 842u);
    EXPECT_EQ(medium.precollated, 1u);
    EXPECT_FALSE(medium.punchable);
}

}  // namespace

TEST(PreferencesFile, BringsBackEverythingThatTheUserHasSet) {
    CatalogueMachine machine(kPressRoomMedia);
    OpenCatalogue media;
    Store saved;
    saved.setMedia(&media);
    setEverything(saved);
    saved.save();

    // This store gets no catalogue, so the user media it lists can only come from the file.
    Store loaded;
    loaded.load({});
    expectEverything(loaded);

    // Goes the other way round too: a store that already holds settings takes over those of the
    // file when it loads.
    loaded.setSheetOrder(2);
    loaded.save();
    saved.load({});
    EXPECT_EQ(saved.getSheetOrder(), 2u);
}

// users_settings.dsf was saved in December 2026 and stands for every file that users have. Never save it anew: when
// this test fails, a field has been moved, removed or put into the middle, and users would lose their settings.
TEST(PreferencesFile, IsReadAsItWasSavedYearsAgo) {
    CatalogueMachine machine(kPressRoomMedia);
    // Binary mode keeps line ends and zero bytes as they are. If the file can't be opened, bytes
    // is empty; expectEverything then fails, while the comparison at the end would pass, as every
    // text starts with an empty one.
    std::ifstream stored(USERS_SETTINGS, std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(stored), {});
    machine.write(kSettings, bytes);
    Store loaded;
    loaded.load({});
    expectEverything(loaded);

    // What is saved today begins with the same bytes, so that older drivers can read it.
    OpenCatalogue media;
    Store saved;
    saved.setMedia(&media);
    setEverything(saved);
    saved.save();
    // Only the beginning has to agree, which leaves room for new fields at the end of the file.
    EXPECT_TRUE(machine.read(kSettings).starts_with(bytes));
}

TEST(PreferencesFile, IsLoadedAsFarAsItIsSound) {
    CatalogueMachine machine;
    Store store;
    store.addExceptionTemplate(lastPagesOnBlue());
    store.save();
    const std::string whole = machine.read(kSettings);

    // Steps of three against numbers of four bytes put the cuts at every offset within a number:
    // 0, 3, 6 and 9 leave 0, 3, 2 and 1 bytes over. A template that is cut off must not be
    // counted; one that is counted must be complete. The scaling stays at 100 throughout.
    for (size_t size = 0; size < whole.size(); size += 3) {
        machine.write(kSettings, whole.substr(0, size));
        Store cut;
        cut.load({});
        EXPECT_EQ(cut.getStatus(), 0);
        EXPECT_LE(cut.getExceptionTemplateCount(), 1) << size;
        if (cut.getExceptionTemplateCount() == 1) {
            ExceptionRecord record;
            cut.getExceptionTemplate(0, record);
            EXPECT_EQ(record, lastPagesOnBlue()) << size;
        }
        EXPECT_EQ(cut.getScalingPercent(), 100u);
    }

    // Counts far beyond the file, and a text longer than its field, behind which the next field still stands.
    const size_t body = whole.find(std::string("7\0\0\0L", 5));
    std::string wrong = whole;
    // With a length of 9999 the text runs past the end of the file, so the templates are never
    // reached, and the one that the store held before is gone as well.
    wrong.replace(body, 4, "9999");
    machine.write(kSettings, wrong);
    store.load({});
    EXPECT_EQ(store.getExceptionTemplateCount(), 0);
    // The 18 bytes are the length and seven wide characters. In their place come a length of 50
    // and 100 bytes, which is 50 characters. Only 30 are kept, but all 50 must be skipped, or the
    // booklet size and the template count would be read from the wrong place.
    wrong.replace(body, 18, std::string("50\0\0", 4) + std::string(100, 'a'));
    machine.write(kSettings, wrong);
    store.load({});
    EXPECT_EQ(store.getJobSettings().bodyMedia.length(), 30u);
    EXPECT_EQ(store.getJobSettings().bookletSize, 88u);
    EXPECT_EQ(store.getExceptionTemplateCount(), 1);
}

TEST(PreferencesFile, IsAlsoToBeHadAsABlock) {
    Machine machine;
    machine.write("C:\\job\\x", "");
    Store store;
    // The question marks show which bytes were written. Five bytes would hold "WN648", yet a block
    // smaller than the file is left untouched rather than filled in part.
    std::string block(store.saveWithSize(), '?');
    store.readSavedFile(block.data(), 5);
    EXPECT_EQ(block.find_first_not_of('?'), std::string::npos);
    store.readSavedFile(block.data(), static_cast<DWORD>(block.size()));
    EXPECT_EQ(block, machine.read(kSettings));
    EXPECT_TRUE(block.starts_with("WN648"));
}

TEST(PreferencesFile, SaysWhenItCouldNotBeWrittenOrReadWhole) {
    Machine machine;
    Store store;
    machine.write("C:\\job\\x", "").leaveDiskSpace(100);
    store.save();
    EXPECT_EQ(store.getStatus(), TKV_Preference::kIncompleteFile);
    // The status belongs to the last call: a save that succeeds sets it back to 0.
    machine.failNothing();
    store.save();
    EXPECT_EQ(store.getStatus(), 0);
    machine.fail("ReadFile", ERROR_ACCESS_DENIED);
    store.load({});
    EXPECT_EQ(store.getStatus(), TKV_Preference::kIncompleteFile);
}

TEST(PreferencesFile, OutlivesAFailedCall) {
    Machine machine;
    machine.write("C:\\job\\x", "");
    Store mine;
    mine.setNarrowBooks(1);
    mine.save();
    const std::string file = machine.read(kSettings);
    for (const char* call : {"CreateFileW", "ReadFile"}) {
        Store store;
        // GetFileAttributesW fails too, so that the store can't mistake the locked file for a
        // missing one. After such a load it holds only defaults, and save must refuse to put them
        // over the user's settings until a load has succeeded.
        machine.fail(call, ERROR_SHARING_VIOLATION).fail("GetFileAttributesW", ERROR_SHARING_VIOLATION);
        store.load({});
        machine.failNothing();
        store.save();
        EXPECT_EQ(store.getStatus(), TKV_Preference::kIncompleteFile) << call;
        EXPECT_TRUE(machine.read(kSettings) == file) << call;
        store.load({});
        // Loading and saving again must give the same bytes, since the next round compares with
        // the file as it was at the start.
        store.save();
        EXPECT_EQ(store.getStatus(), 0) << call;
    }

    // The template makes the new file longer than the old one. Whether the disk is full or writing
    // fails, the old contents must still be there afterwards.
    mine.addExceptionTemplate(lastPagesOnBlue());
    machine.leaveDiskSpace(10);
    mine.save();
    machine.failNothing().fail("WriteFile", ERROR_SHARING_VIOLATION);
    mine.save();
    EXPECT_TRUE(machine.read(kSettings) == file);
    machine.failNothing();
    mine.save();
    mine.clearExceptionTemplates();
    mine.save();
    EXPECT_TRUE(machine.read(kSettings) == file) << "nothing of the longer one is left";
}

TEST(PreferencesFile, ComesFromTheSecondPathWhenTheFirstCannotBeOpened) {
    Machine machine;
    machine.write("C:\\job\\x", "");
    Store store;
    // 16 is the number of characters in the path, without a closing zero.
    store.setPath(u"C:\\job\\other.dsf", 16);
    store.setNarrowBooks(1);
    store.save();

    Store loaded;
    loaded.load(u"C:\\job\\other.dsf");  // without the first file the second is not looked at
    EXPECT_EQ(loaded.getNarrowBooks(), 0u);
    // Now the first file exists but can't be opened; the failure is limited to its name, so the
    // second can still be read.
    machine.write(kSettings, "WN648").fail("CreateFileW", ERROR_ACCESS_DENIED, "settings.dsf");
    loaded.load(u"C:\\job\\other.dsf");
    EXPECT_EQ(loaded.getNarrowBooks(), 1u);
}

// Older files: 32-bit words, flags of one byte, texts behind their number of characters.
namespace {

// Copies the values as they lie in memory, four bytes each with the lowest first on Windows.
std::string words(std::initializer_list<DWORD> values) {
    return {reinterpret_cast<const char*>(values.begin()), values.size() * sizeof(DWORD)};
}

// The length counts the closing zero: A4 becomes the word 3 and six bytes, ten in all.
std::string text(std::u16string_view text) {
    return words({static_cast<DWORD>(text.size() + 1)}) +
           std::string(reinterpret_cast<const char*>(text.data()), text.size() * 2) + std::string(2, '\0');
}

std::string flags(std::initializer_list<char> values) { return {values.begin(), values.size()}; }

// The caller's templates must begin with their count, words({0}) if there are none. An absent text
// is the bare length 0, without a closing zero. Only format 0x30000 has the two words for narrow
// books and sheet order; the PDF settings are there from 0x20001 on. Every variant ends with the
// extra data behind its size.
std::string legacyFile(DWORD format, const std::string& templates, const std::string& extra = {}) {
    const std::string none = words({0});
    std::string file = words({0, format, 0, 1, 1, 2, 3, 1, 1, 1, 2, 0, 0}) + flags({0}) + words({0, 5}) +
                       flags({1, 0, 0, 0}) + text(u"A4") + none;
    for (int sheet = 0; sheet < 3; ++sheet)
        file += words({1}) + flags({0}) + none;
    file += flags({0, 0}) + none + flags({1}) + none + text(u"4711") + none + none + none;
    file += flags({1, 0}) + none + flags({0}) + none + flags({0}) + none + words({1, 88, 22, 45, 106, 0});
    // Measures are pairs of words here: 8 and 50 give 8.5, while -1 and -50 are expected as -1.0.
    file += flags({0, 1, 1}) + words({1, 8, 50, static_cast<DWORD>(-1), static_cast<DWORD>(-50), 0, 0, 0, 0});
    file += flags({0, 1}) + words({1}) + std::string(64, '\0') + flags({0, 0, 1, 0, 1, 0, 0});
    if (format == 0x30000) file += words({1, 2});
    if (format >= 0x20001) file += text(u"1.4") + words({1, 2}) + flags({1, 0});
    file += words({1}) + text(u"Office") + none;
    file += text(u"Blue") + text(u"blue") + text(u"plain") + words({210, 0, 297, 0, 595, 842, 80, 2, 0, 0}) +
            flags({1, 1}) + none;
    file += flags({1}) + words({3, 2, 1}) + "% text" + std::string(249, '\0') + text(u"C:\\a.ps");
    return file + templates + words({static_cast<DWORD>(extra.size())}) + extra;
}

// A template behind its feature: value, pages, flags, medium, then the pairs up to the finishing ones.
std::string legacyTemplate(DWORD fold, DWORD plex) {
    const std::string unset = words({255});
    return words({255, 3, 5}) + flags({0, 1}) + text(u"Blue") + flags({1}) + unset + flags({0, 0}) + flags({1}) +
           words({plex}) + flags({1}) + unset + flags({0}) + std::string(32, '\0') + flags({1}) + unset +
           flags({0, 1}) + flags({1}) + words({fold}) + flags({1}) + unset + flags({0}) + unset + flags({0}) + unset +
           flags({1}) + unset + flags({0}) + unset;
}

}  // namespace

TEST(LegacyPreferencesFile, IsReadInEachOfItsFormats) {
    const struct {
        DWORD format, narrowBooks, sheetOrder;
        // What a format lacks gets a fixed value: the PDF version becomes usepdl, and the sheet
        // order 3, not the 1 of a new store.
        const char* pdfVersion;
    } rows[] = {{0x10000, 0, 3, "usepdl"}, {0x20001, 0, 3, "1.4"}, {0x30000, 1, 2, "1.4"}};
    for (const auto& row : rows) {
        Machine machine;
        machine.write(kSettings, legacyFile(row.format, words({0}), "extra"));
        Store store;
        store.load({});
        const JobSettingsRecord& job = store.getJobSettings();
        EXPECT_EQ(job.sidesCode, 2u);
        EXPECT_EQ(job.copies, 2u);
        EXPECT_EQ(utf8(job.bodyMedia) + ' ' + utf8(job.chargeNumber), "A4 4711");
        EXPECT_TRUE(job.chapters && job.pdfBinaryOk && !job.pdfFitToPage && job.pdfMediaMatchAll);
        EXPECT_EQ(job.alignment, (std::array{8.5f, -1.0f, 0.0f, 0.0f}));
        EXPECT_EQ(store.getNarrowBooks(), row.narrowBooks);
        EXPECT_EQ(store.getSheetOrder(), row.sheetOrder);
        EXPECT_EQ(utf8(store.getPdfVersion()), row.pdfVersion);
        EXPECT_EQ(store.getUserMediaCount(), 1);
        EXPECT_EQ(store.getCustomInsertion().text, "% text");
        EXPECT_EQ(utf8(store.getCustomInsertion().filePath), "C:\\a.ps");
        EXPECT_EQ(store.getExtraData(), "extra");
    }
}

TEST(LegacyPreferencesFile, BringsItsTemplatesUnderTodaysNumbers) {
    const struct {
        std::string head, tail;
        // All rows share fold 1 and plex 3. Under 0x10000 these become 8 and 2, and feature 5
        // becomes 233, while 99 has no new number and stays. From 0x20001 on the numbers are kept.
        // The second row has a longer head beginning with a marker word, and only there does a
        // number of copies follow the template.
        DWORD format, featureId, fold, plex, pageCopies;
    } rows[] = {
        {words({232}), "", 0x20001, 232, 1, 3, 1},
        {words({0xFACEF00D, 1, 233}), words({4}), 0x20001, 233, 1, 3, 4},
        {words({5}), "", 0x10000, 233, 8, 2, 1},
        {words({99}), "", 0x10000, 99, 8, 2, 1},
    };
    for (const auto& row : rows) {
        Machine machine;
        machine.write(kSettings, legacyFile(row.format, words({1}) + row.head + legacyTemplate(1, 3) + row.tail));
        Store store;
        store.load({});
        ExceptionRecord record;
        ASSERT_EQ(store.getExceptionTemplate(0, record), 0);
        EXPECT_EQ(record.featureId, row.featureId);
        EXPECT_EQ(record.lastPage, 5);
        EXPECT_EQ(utf8(record.text), "Blue");
        EXPECT_EQ(record.finishing.fold.value, row.fold);
        EXPECT_EQ(record.plex.value, row.plex);
        EXPECT_EQ(record.pageCopies, row.pageCopies);
    }
}

TEST(LegacyPreferencesFile, IsNotTakenForOneWhenItIsSomethingElse) {
    Machine machine;
    Store untouched;
    for (const char* content : {"", "WN6", "[Settings]\r\nCopies=2\r\n", "%!PS-Adobe-3.0\n"}) {
        machine.write(kSettings, content);
        Store store;
        store.load({});
        // Foreign or broken contents leave a store as if it had never loaded. The sheet order of 1
        // shows that the text wasn't taken for an old file, which would have given 3.
        EXPECT_EQ(store.getJobSettings(), untouched.getJobSettings()) << content;
        EXPECT_EQ(store.getSheetOrder(), 1u);
    }
    // The count claims over four thousand million templates and none follow, so reading must stop
    // at the end of the file.
    machine.write(kSettings, legacyFile(0x10000, words({0xFFFFFFFF})));
    Store store;
    store.load({});
    EXPECT_EQ(store.getExceptionTemplateCount(), 0);
}

TEST(TicketFiles, GoWhenTheirJobsAreLongOver) {
    using namespace std::chrono_literals;
    using std::chrono::sys_days;
    const auto march5 = sys_days(std::chrono::year(2024) / 3 / 5);
    const auto february1 = sys_days(std::chrono::year(2024) / 2 / 1);
    const struct {
        platform::Time now;
        DWORD minutes;
        const char* ticket;
        // The names carry month, day, hour and minute but no year. A ticket one minute ahead of
        // the clock stays, even across New Year; one that is 24 hours and one minute ahead,
        // 3_6_10_0 at 9:59 on 5 March, counts as a year old. The word zuticket may stand inside a
        // longer name, but "ticket" alone isn't enough.
        bool stays;
    } rows[] = {
        {march5 + 7 * 24h, 5, "zuticket_3_5_0_0_12_7", false},
        {march5 + 7 * 24h - 1min, 5, "zuticket_3_5_0_0_12_7", true},  // somebody may still print its document
        {march5 - 1min, 5, "zuticket_3_5_0_0_12_7", true},            // the clock has been set back
        {sys_days(std::chrono::year(2025) / 1 / 1) - 1min, 0, "zuticket_1_1_0_0_12_7", true},
        {march5 + 9h + 59min, 5, "zuticket_3_6_10_0_12_7", false},  // of last year
        {february1 + 10h + 30min, 0, "zuticket_12_31_23_25_12_7", true},
        {february1 + 10h + 30min, 5, "zuticket_12_31_23_25_12_7", false},
        {february1 + 10h + 30min, 6, "zuticket_12_31_23_25_12_7", true},
        {february1 + 10h + 30min, 61, "zuticket_12_31_23_25_12_7", true},
        {march5 + 10h, 0, "my_zuticket_3_5_10_0", false},
        {march5 + 10h, 0, "ticket_3_4_9_0", true},
    };
    for (const auto& row : rows) {
        Machine machine;
        machine.setClock(row.now);
        WCHAR folder[MAX_PATH];
        GetTempPathW(MAX_PATH, folder);
        // GetTempPathW ends the folder with a backslash, so the names can be added directly. The
        // subfolder is named like a ticket and must survive with its file.
        const std::string ticket = utf8(folder) + row.ticket, subfolder = utf8(folder) + "zuticket_1_1_1_1\\file";
        machine.write(ticket, "WN648").write(subfolder, "");
        TKV_Preference::deleteStaleTicketFiles(row.minutes);
        EXPECT_EQ(machine.has(ticket), row.stays) << row.ticket << ' ' << row.minutes;
        EXPECT_TRUE(machine.has(subfolder));

        if (row.minutes != 0) continue;
        // Written again because the first cleaning may have removed it. Load is expected to clean
        // up as the call with 0 minutes does.
        machine.write(ticket, "WN648");
        Store().load({});  // finds no file, and cleans up instead
        EXPECT_EQ(machine.has(ticket), row.stays) << row.ticket;
    }
}

TEST(RememberedCatalogue, ComesBackUnderItsOutputLanguage) {
    Machine machine;
    machine.write("C:\\job\\x", "");
    Store store;
    WideText path;
    EXPECT_FALSE(store.readRememberedCataloguePath(path, 1024));
    // The flag picks the file: false stands for PSUserDefinedPath, true for PCLUserDefinedPath.
    // Choosing a name doesn't create the file, so reading still fails until a path has been
    // written.
    store.setRememberedCatalogueFile(u"C:\\job\\", false);
    EXPECT_FALSE(store.readRememberedCataloguePath(path, 1024));
    store.writeRememberedCataloguePath(u"C:\\a.cat");
    EXPECT_EQ(readable(machine.read("C:\\job\\PSUserDefinedPath")), "9...C.:.\\.a...c.a.t...");
    EXPECT_TRUE(store.readRememberedCataloguePath(path, 1024));
    EXPECT_EQ(utf8(path), "C:\\a.cat");
    // The path takes 18 bytes, nine wide characters with the closing zero, and a limit of exactly
    // 18 is refused.
    EXPECT_FALSE(store.readRememberedCataloguePath(path, 18));

    store.setRememberedCatalogueFile(u"C:\\job\\", true);
    store.writeRememberedCataloguePath(std::u16string(600, u'a'));  // only its length is kept
    EXPECT_EQ(machine.read("C:\\job\\PCLUserDefinedPath"), std::string("601\0", 4));
    EXPECT_TRUE(store.readRememberedCataloguePath(path, 1024));
    EXPECT_EQ(utf8(path), "");
    // A single digit is less than the four bytes of a length, so nothing can be read.
    machine.write("C:\\job\\PCLUserDefinedPath", "9");
    EXPECT_FALSE(store.readRememberedCataloguePath(path, 1024));
}

/*
 * Checks the answers that MxdcGetPDEVAdjustment writes into a collection of named properties. Each
 * test builds a list of questions, hands it over with a settings record through one helper, and
 * reads the answers from the same list, because the entries are filled in place. The tests cover
 * plain answers, entries that cannot hold one, and settings that are too short or damaged.
 */
#include "entry/installed_driver.h"

namespace {

// What the XPS document converter asks for, and what it gets.
struct XpsAdjustment : InstalledDriverTest {
    struct Area {
        DWORD left, top, right, bottom;
        bool operator==(const Area&) const = default;
    };

    // The value starts at 0, so a question that got no answer still reads 0 afterwards.
    static PrintNamedProperty number(const WCHAR* name, EPrintPropertyType type = kPropertyTypeInt32) {
        return {const_cast<WCHAR*>(name), {type, {.propertyInt32 = 0}}};
    }
    // The property only points to the place, which must outlive the call.
    static PrintNamedProperty buffer(const WCHAR* name, void* place, DWORD size) {
        return {const_cast<WCHAR*>(name), {kPropertyTypeBuffer, {.propertyBlob = {size, place}}}};
    }

    // The collection points into the vector, so answers land in the caller's questions. The size
    // is separate from the record, so that a test can declare it too short.
    HRESULT ask(const DriverDevmode& settings, std::vector<PrintNamedProperty>& questions,
                DWORD size = sizeof(DriverDevmode)) {
        PrintPropertiesCollection all = {static_cast<ULONG>(questions.size()), questions.data()};
        return CALL(MxdcGetPDEVAdjustment)(printer, size, &settings.pub, 0, nullptr, &all);
    }
    Area areaOf(const DriverDevmode& settings) {
        Area area = {};
        std::vector questions = {buffer(u"MxdcImageableArea", &area, sizeof area)};
        EXPECT_EQ(ask(settings, questions), S_OK);
        return area;
    }
    static LONG answer(const PrintNamedProperty& property) { return property.propertyValue.value.propertyInt32; }
};

}  // namespace

TEST_F(XpsAdjustment, AnswersWhatTheConverterCannotReadFromTheSettings) {
    DriverDevmode settings = defaultSettings();
    settings.pub.dmPaperSize = DMPAPER_A4;
    // In thousandths of a millimetre, with 4200 off each edge: A4 is 210 by 297 mm, so 210000 -
    // 4200 = 205800 and 297000 - 4200 = 292800.
    EXPECT_EQ(areaOf(settings), (Area{4200, 4200, 205800, 292800}));
    settings.pub.dmPaperSize = DMPAPER_USER;
    settings.pub.dmPaperWidth = 1000;
    settings.pub.dmPaperLength = 2000;
    // The devmode counts tenths of a millimetre: 1000 becomes 100000, less 4200 is 95800, and 2000
    // gives 195800 in the same way.
    EXPECT_EQ(areaOf(settings), (Area{4200, 4200, 95800, 195800}));

    settings.priv.extension.sImageType = 2;
    std::vector questions = {number(u"MxdcLandscapeRotation"), number(u"SomethingNew"),
                             number(u"MxdcImageCompressionType"), number(u"MxdcDotsPerInch")};
    EXPECT_EQ(ask(settings, questions), S_OK);
    EXPECT_EQ(answer(questions[0]), 90);
    // An unknown name keeps its 0 and does not end the walk: the two questions behind it are
    // answered.
    EXPECT_EQ(answer(questions[1]), 0);
    EXPECT_EQ(answer(questions[2]), 2);
    EXPECT_EQ(answer(questions[3]), 600);
}

TEST_F(XpsAdjustment, StopsAtAPropertyThatHasNoRoomForTheAnswer) {
    const DriverDevmode settings = defaultSettings();
    Area area;
    // In order: a wrong type, no name, a number where the area needs a buffer, a buffer one byte
    // short of the four DWORDs, and one of the right size without a place.
    const PrintNamedProperty misfits[] = {
        number(u"MxdcDotsPerInch", kPropertyTypeString),
        number(nullptr),
        number(u"MxdcImageableArea"),
        buffer(u"MxdcImageableArea", &area, 15),
        buffer(u"MxdcImageableArea", nullptr, 16),
    };
    for (const PrintNamedProperty& misfit : misfits) {
        std::vector questions = {misfit, number(u"MxdcLandscapeRotation")};
        // With the misfit in front nothing is answered, and the good question behind it keeps its
        // 0.
        EXPECT_EQ(ask(settings, questions), E_NOTIMPL);
        EXPECT_EQ(answer(questions[1]), 0);
        std::swap(questions[0], questions[1]);
        // With the misfit behind, the answer already given stands and the call succeeds.
        EXPECT_EQ(ask(settings, questions), S_OK);
        EXPECT_EQ(answer(questions[0]), 90);
    }
    std::vector questions = {number(u"MxdcLandscapeRotation")};
    EXPECT_EQ(ask(settings, questions, sizeof(DriverDevmode) - 1), E_NOTIMPL);
}

TEST_F(XpsAdjustment, TakesThePrintersDefaultForDamagedSettings) {
    DriverDevmode settings = defaultSettings();
    const Area expected = areaOf(settings);
    settings.pub.dmPaperSize = DMPAPER_A3;
    // Version 0 marks the record as damaged, so the A3 set above must not show in the area.
    settings.priv.ulVersion = 0;
    const DriverDevmode before = settings;
    EXPECT_EQ(areaOf(settings), expected);
    // The default stands in during the call only; the caller's record keeps its bytes.
    EXPECT_EQ(std::memcmp(&settings, &before, sizeof settings), 0);
}

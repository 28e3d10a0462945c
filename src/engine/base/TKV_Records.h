// The records in which the job-ticket engine, the settings controller and the comment writer exchange job settings,
// media and page exceptions. A new record holds the defaults; a copied one keeps the limits of its texts.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/TKV_Settings.h"
#include "engine/base/TKV_WinEncoding.h"
#include "pal/text.h"

inline constexpr DWORD kNoFeature = 232;  // the same as PageFeature::medium
inline constexpr DWORD kNoMode = 232;     // of a job that has none; the number is in users' files
inline constexpr DWORD kUnset = 255;      // in a value of a page exception
inline constexpr LONG kLastPageOfDocument = 99999;

// A text that ends within `capacity` units, its terminator included, and at its first zero. What does not fit is cut.
template <typename Unit>
class TextField {
  public:
    using View = std::basic_string_view<Unit>;

    explicit TextField(size_t capacity, View text = {}) : _capacity(capacity) { *this = text; }
    TextField(const TextField&) = default;
    TextField& operator=(const TextField& other) {
        *this = View(other);
        return *this;
    }
    TextField& operator=(View text) {
        text = text.substr(0, text.find(Unit{}));
        if constexpr (std::is_same_v<Unit, WCHAR>)
            _text = text.substr(0, FittingLength(text, _capacity - 1));
        else
            _text = text.substr(0, _capacity - 1);
        return *this;
    }

    operator View() const { return _text; }
    const Unit* c_str() const { return _text.c_str(); }
    bool empty() const { return _text.empty(); }
    size_t length() const { return _text.size(); }
    size_t capacity() const { return _capacity; }
    void clear() { _text.clear(); }

    friend bool operator==(const TextField& left, const TextField& right) { return left._text == right._text; }
    friend auto operator<=>(const TextField& left, const TextField& right) { return left._text <=> right._text; }
    friend bool operator==(const TextField& left, View right) { return left._text == right; }

  private:
    size_t _capacity;
    std::basic_string<Unit> _text;
};
using WideField = TextField<WCHAR>;
using NarrowField = TextField<char>;

// The settings of one job. TKV_Settings.h has the identifiers under which the pages know them.
struct JobSettingsRecord {
    DWORD mode = kNoMode;    // OutputMode
    DWORD outputFormat = 1;  // 1: the job-ticket comment block

    DWORD sidesCode = Sides::oneSided;
    DWORD destination = Destination::top;
    DWORD staple = Staple::none;
    DWORD mirrorAxis = MirrorAxis::x;
    DWORD rotation = Rotation::none;
    DWORD copies = 1;
    DWORD firstPage = 0;
    DWORD lastPage = 0;
    bool proofSet = false;
    DWORD proofSetKind = 1;   // 2 to 4: what follows the proof
    DWORD proofSetCount = 5;  // 1 to 60
    bool collate = false;
    bool jog = false;
    bool trim = false;

    bool bodyFlag = false;
    WideField bodyMedia{31};
    WideField secondMedia{31};  // takes the place of the body media between transparencies

    DWORD frontCoverKind = Cover::none;
    bool frontCoverPunch = false;
    WideField frontCoverMedia{31};
    DWORD backCoverKind = Cover::none;
    bool backCoverPunch = false;
    WideField backCoverMedia{31};
    DWORD errorPageKind = ErrorPage::none;
    bool errorPagePunch = false;
    WideField errorPageMedia{31};
    bool separator = false;
    bool separatorPunch = false;
    WideField separatorMedia{31};

    bool chapters = false;
    NarrowField chaptersText{1024};

    WideField userName{255};
    WideField chargeNumber{31};
    WideField operatorMessage{127};
    WideField routing{63};
    WideField email{255};

    bool print = false;
    bool store = false;
    WideField storedJobName{64};
    bool printerRequired = false;
    WideField requiredPrinter{31};
    bool ripDestination = false;
    WideField ripPath{255};

    DWORD reserved = 1;
    DWORD bookletSize = kUsualBookletSize;
    DWORD jobOption202 = 22;  // stored and passed on
    DWORD jobOption229 = 45;
    DWORD jobOption230 = 90;
    DWORD punch = 0;

    bool gret = false;
    bool imageAlignment = false;
    bool sameOnBack = true;  // the back side's alignment follows the front's
    DWORD placementMode = PlacementMode::portrait;
    std::array<float, 4> alignment{};  // points: front X and Y, back X and Y
    bool edgeErase = false;
    bool edgeEraseSameOnBack = true;
    DWORD edgeEraseMode = PlacementMode::portrait;
    std::array<float, 8> edgeEraseWidths{};  // points: four borders of the front, four of the back
    bool spool = false;

    bool pdfAutoCenter = true;
    bool pdfBinaryOk = true;
    bool pdfFitToPage = true;
    bool pdfMediaMatchAll = true;
    bool pdfPrintAnnotations = true;
    bool pdfPrinterHalftone = true;  // the opposite of its setting

    bool operator==(const JobSettingsRecord&) const = default;
};

// A value that takes part only when it is set; 255 leaves the choice to the job.
struct OptionPair {
    bool set = true;
    DWORD value = kUnset;

    auto operator<=>(const OptionPair&) const = default;
};

// How a subset of pages is finished by itself.
struct FinishingPairs {
    OptionPair fold;
    OptionPair jog;
    OptionPair spare;  // set by nobody
    OptionPair staple;
    OptionPair output;
    OptionPair trim;

    auto operator<=>(const FinishingPairs&) const = default;
};

// What a page exception says.
struct ExceptionSettings {
    DWORD featureId = kNoFeature;
    DWORD value = kUnset;
    LONG firstPage = 0;
    LONG lastPage = 0;
    bool useBodyMedia = true;  // false when the range names a medium of its own
    bool punch = true;
    OptionPair extra;
    std::array<bool, 2> extraFlags{};
    OptionPair plex;
    OptionPair rotate;
    bool shiftSet = false;
    std::array<float, 4> shift{};  // points: front X and Y, back X and Y
    OptionPair side;               // SheetSide
    bool chapterStart = false;
    bool subset = false;  // the range has its own finishing
    FinishingPairs finishing{{false}, {true}, {false}, {false}, {true}, {false}};
    DWORD pageCopies = 1;
    DWORD reserved = 0;  // in settings files: remarks on an image shift

    auto operator<=>(const ExceptionSettings&) const = default;
};

// One page exception as the ticket, the preferences, the validator and the controller keep it.
struct ExceptionRecord : ExceptionSettings {
    WideField text{31};  // the medium's name

    auto operator<=>(const ExceptionRecord&) const = default;
};

// The same as the comment writer keeps it. What is not set stays as the job has it.
struct ExceptionTextRecord : ExceptionSettings {
    ExceptionTextRecord() {
        punch = false;
        plex = rotate = side = {false, 0};
        finishing = {{false, 0}, {false, 0}, {false, 0}, {false, 1}, {false, 1}, {false, 1}};
    }

    TKV_WinEncoding<1> text;  // the medium's name in the form for the printer

    bool operator==(const ExceptionTextRecord&) const = default;
};

// One medium as the preferences remember it.
struct MediaRecord {
    WideField name{31};
    WideField colour{19};
    WideField type{19};
    float width = 8.5f;  // in the unit of the catalogue's size list
    float height = 11.0f;
    DWORD widthPoints = 612;
    DWORD heightPoints = 792;
    DWORD weight = 75;  // grams per square metre
    DWORD sides = 0;
    DWORD reserved1 = 0;
    bool printable = true;
    bool punchable = true;
    DWORD precollated = 1;
    DWORD reserved2 = 0;

    bool operator==(const MediaRecord&) const = default;
};

struct JobSettingsBundle {
    JobSettingsRecord settings;
    std::vector<MediaRecord> media;
    std::vector<ExceptionRecord> exceptions;
};

// What the user has inserted into the comment block: a text, or the content of a file.
struct CustomInsertionBlock {
    bool enabled = false;
    DWORD kind = InsertionKind::none;
    DWORD place = InsertionPlace::start;  // any value but this one is the end
    DWORD extra = 1;
    NarrowField text{255};
    WideField filePath{255};

    bool operator==(const CustomInsertionBlock&) const = default;
};

struct PdfSettingsBlock {
    WideField version{16, TEXT("usepdl")};
    DWORD useOpp = 0;
    DWORD option = 0;  // the user's choice of punch
    bool pageLoop = false;
    bool lastSheetFirst = false;

    bool operator==(const PdfSettingsBlock&) const = default;
};

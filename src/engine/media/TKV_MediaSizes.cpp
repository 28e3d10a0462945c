// Paper sizes and attribute lists of the media catalogue, units and numbers.
#include <algorithm>
#include <charconv>

#include "engine/base/TKV_SharedFile.h"
#include "engine/media/TKV_CharCheck.h"
#include "engine/media/TKV_Media.h"
#include "engine/media/TKV_MediaLines.h"

namespace {

// By list number, from 1.
constexpr WideView kSections[] = {TEXT("[PaperWeights]"), TEXT("[PaperTypes]"), TEXT("[PaperColors]")};
constexpr size_t kLongestText = 255;

constexpr float kLargestNumber = 1e6f;  // lengths of paper stay far below

const WCHAR* UnitName(DWORD unit) { return unit == TKV_Media::kMillimetres ? TEXT("MM") : TEXT("IN"); }

}  // namespace

// Size list: width:height:width in points:height in points:unit:name

bool TKV_Media::_readSizes(WideView path, SizeList& sizes) {
    _status = 0;
    if (path.empty()) return _fail(kNoSizes);
    const FileHandle file = OpenSharedFile(path);
    if (!file) return false;
    std::string bytes;
    if (!ReadAll(file, bytes)) return _fail(kShortRead);
    if (bytes.empty()) return _fail(kBadSizeList);

    TKV_MediaLines lines(bytes);
    WideView line;
    while (lines.next(line)) {
        std::array<WideView, 5> fields;
        for (WideView& field : fields) {
            field = copyFieldBeforeSeparator(line, ':');
            line.remove_prefix(std::min(field.size() + 1, line.size()));
        }
        if (fields[0].empty()) continue;
        if (std::ranges::any_of(fields, &WideView::empty)) {
            _fail(kBadSizeList);
            continue;
        }
        CatalogueListEntry size{
            .width = parseDecimal(fields[0]),
            .height = parseDecimal(fields[1]),
            .widthPoints = parseDecimal(fields[2]),
            .heightPoints = parseDecimal(fields[3]),
            .number = static_cast<LONG>(sizes.size()),
            .unit = parseUnsigned(fields[4]),
        };
        size.name = line;
        size.widthText = fields[0];
        size.heightText = fields[1];
        sizes.push_back(size);
    }
    return true;
}

bool TKV_Media::loadSizes(WideView path) {
    _sizes.clear();
    _readSizes(path, _sizes);
    return _status == 0;
}

bool TKV_Media::loadSizesForCatalogue(WideView cataloguePath) { return loadSizes(makeSizesPath(cataloguePath)); }

bool TKV_Media::getSizeEntry(LONG index, CatalogueListEntry& entry) const {
    if (_hasSize(index)) entry = _sizes[index];
    return _hasSize(index);
}

LONG TKV_Media::getSizeUnit(LONG index) const { return _hasSize(index) ? static_cast<LONG>(_sizes[index].unit) : -1; }

LONG TKV_Media::getSizeDimensions(LONG index, float& width, float& height) const {
    if (!_hasSize(index)) return -1;
    width = _sizes[index].width;
    height = _sizes[index].height;
    return 0;
}

LONG TKV_Media::getSizeTexts(LONG index, WideView& width, WideView& height) const {
    if (!_hasSize(index)) return -1;
    width = _sizes[index].widthText;
    height = _sizes[index].heightText;
    return 0;
}

LONG TKV_Media::getSizeTextsAndName(LONG index, WideView& width, WideView& height, bool& millimetres,
                                    WideView& name) const {
    if (getSizeTexts(index, width, height) != 0) return -1;
    millimetres = _sizes[index].unit == kMillimetres;
    name = _sizes[index].name;
    return 0;
}

bool TKV_Media::addSizeFromValues(float width, float height, float widthPoints, float heightPoints, DWORD unit,
                                  WideView name) {
    _status = 0;
    const WideText unnamed = _sizeText(width, height) + TEXT(" ") + UnitName(unit);
    if (name.empty()) name = unnamed;
    if (!CheckTicketTextChars(name)) return _fail(kBadName);

    CatalogueListEntry size{
        .width = width,
        .height = height,
        .widthPoints = widthPoints,
        .heightPoints = heightPoints,
        .number = getSizeCount(),
        .unit = unit,
    };
    size.name = name;
    size.widthText = formatNumber(width, 2);
    size.heightText = formatNumber(height, 2);
    _sizes.push_back(size);
    return true;
}

WideText TKV_Media::_sizeText(float width, float height) const {
    return formatNumber(width, 2) + TEXT(" x ") + formatNumber(height, 2);
}

// Attribute file: a line for each entry below "[PaperWeights]", "[PaperTypes]" or "[PaperColors]". What follows a colon
// is a remark.

bool TKV_Media::loadAttributes(WideView path) {
    constexpr size_t kLongestPath = 511;
    _status = 0;
    if (path.empty()) return _fail(kNoSizes);
    FileHandle file = OpenSharedFile(path);
    const WideText besides = WideText(path) + TEXT(".atr");
    if (!file && besides.size() <= kLongestPath) file = OpenSharedFile(besides);
    std::string bytes;
    if (!file || !ReadAll(file, bytes) || bytes.empty()) return false;

    TextList* section = nullptr;
    TKV_MediaLines lines(bytes);
    WideView line;
    while (lines.next(line)) {
        const WideView text = copyFieldBeforeSeparator(line, ':').substr(0, kLongestText);
        if (text.starts_with('[')) {
            const auto found = std::ranges::find(kSections, text);
            section = found == std::end(kSections) ? nullptr : &_attributes[found - kSections];
        } else if (section && text.size() >= 2) {
            section->emplace_back(text);
        }
    }
    return true;
}

bool TKV_Media::reloadAttributes(WideView path) {
    _attributes = {};
    loadAttributes(path);
    return _status == 0;
}

// Units and numbers.

std::string TKV_Media::formatNumberAnsi(double value, int decimals) const {
    char digits[400];
    const auto result = std::to_chars(digits, std::end(digits), value, std::chars_format::fixed, decimals);
    if (result.ec != std::errc()) return {};
    std::replace(digits, result.ptr, '.', _decimalSeparator);
    return {digits, result.ptr};
}

WideText TKV_Media::formatNumber(double value, int decimals) const {
    return FromAnsi(formatNumberAnsi(value, decimals));
}

DWORD TKV_Media::parseUnsigned(WideView text, size_t* count) {
    const auto first = std::ranges::find_if(text, IsDigit);
    const auto end = std::find_if_not(first, text.end(), IsDigit);
    if (count) *count = end - text.begin();
    return ParseUnsigned({first, end});
}

float TKV_Media::parseDecimal(WideView text, size_t* count) {
    const auto isPoint = [](WCHAR unit) { return unit == '.' || unit == ','; };
    auto unit = std::ranges::find_if(text, [=](WCHAR each) { return IsDigit(each) || isPoint(each); });
    float value = 0;
    for (; unit != text.end() && IsDigit(*unit); ++unit)
        value = std::min(value * 10 + (*unit - '0'), kLargestNumber);
    if (unit != text.end() && isPoint(*unit)) {
        float place = 1;
        for (++unit; unit != text.end() && IsDigit(*unit); ++unit)
            value += (*unit - '0') / (place *= 10);
    }
    if (count) *count = unit - text.begin();
    return value;
}

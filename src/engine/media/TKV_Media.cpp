/*
 * Loads a catalogue of print media from text files and answers questions about each medium by its
 * index. Sizes, colours and types have to be there first, because every medium line is resolved
 * against them as it is read. The first line gives the title and default medium, the others one
 * medium each, with names unescaped and then checked. Problems are recorded in a shared status,
 * and a bad line is skipped without ending the load. Loading or saving under locks holds the
 * catalogue, size list and attribute file together.
 */
#include "engine/media/TKV_Media.h"

#include <algorithm>
#include <optional>

#include "engine/base/TKV_SharedFile.h"
#include "engine/media/TKV_CharCheck.h"
#include "engine/media/TKV_MediaLines.h"
#include "engine/media/TKV_WinFileLock.h"
#include "pal/containers.h"

namespace {

constexpr size_t kLongestField = 511;

// The catalogue, its size list and its attribute file, locked together.
class CatalogueLocks {
  public:
    // Stops at the first file that cannot be locked, and the caller must then touch none of them.
    // For "media.cat" the others are "media.def" and "media.cat.atr": the size list replaces the
    // extension, the attribute file adds to it.
    bool open(WideView cataloguePath, TKV_FileLock::Access access) {
        return _lock(_catalogue, cataloguePath, access) &&
               _lock(_sizes, TKV_Media::makeSizesPath(cataloguePath), access) &&
               _lock(_attributes, WideText(cataloguePath) + TEXT(".atr"), access);
    }
    void commit() {
        _attributes.commit();
        _sizes.commit();
        _catalogue.commit();
    }

  private:
    static bool _lock(TKV_FileLock& lock, WideView path, TKV_FileLock::Access access) {
        return lock.open(path, access) == TKV_FileLock::kLocked;
    }

    TKV_WinFileLock _catalogue, _sizes, _attributes;
};

}  // namespace

TKV_Media::TKV_Media(WideView title, WideView cataloguePath, WideView sizesPath, WideView colours, WideView types,
                     WCHAR separator, bool locked) {
    _title = title;
    _cataloguePath = cataloguePath;
    _sizesPath = sizesPath;
    constexpr size_t kNames = 18;
    splitIntoList(colours.substr(0, kNames), separator, _colours);
    splitIntoList(types.substr(0, kNames), separator, _types);

    // The result of loading is not passed on; a caller learns of a failure from the status.
    // Without locks, attributes and catalogue are read only if the sizes could be, since the media
    // refer to them.
    if (locked) {
        loadFiles(cataloguePath);
    } else if (loadSizes(sizesPath)) {
        loadAttributes(cataloguePath);
        loadCatalogue(cataloguePath, false);
    }
    // Whatever went wrong, one default medium remains, so index 0 exists.
    if (_catalogue.empty()) _catalogue.emplace_back();
}

TKV_Media::TKV_Media(DWORD option)
    : _catalogue(1),
      _colours{TEXT("white")},
      _types{TEXT("plain")},
      _attributes{TextList{TEXT("75")}, TextList{TEXT("plain")}, TextList{TEXT("white")}},
      _option(option),
      _snap(true) {
    _title = TEXT("English");
    // A point is 1/72 inch: 8.5 times 72 is 612, and 11 times 72 is 792. The texts below must
    // agree with these numbers.
    CatalogueListEntry letter{.width = 8.5f, .height = 11, .widthPoints = 612, .heightPoints = 792};
    letter.name = TEXT("Letter");
    letter.widthText = TEXT("612");
    letter.heightText = TEXT("792");
    _sizes.push_back(letter);
}

// Returns false so that a caller can record the status and leave in one statement. Good lines that
// follow do not clear it.
bool TKV_Media::_fail(Status status) {
    _status = status;
    return false;
}

// 0 also for a name that is left open.
LONG TKV_Media::_indexOfName(const TextList& names, WideView name) {
    if (name == TEXT("*")) return 0;
    return IndexOf(names, name);
}

// Files.

WideText TKV_Media::makeSizesPath(WideView cataloguePath) {
    constexpr size_t kExtension = 3;
    // Cuts the last three characters, whatever they are. The minimum keeps the subtraction from
    // wrapping for a shorter path, which becomes just "def".
    const size_t stem = cataloguePath.size() - std::min(cataloguePath.size(), kExtension);
    return WideText(cataloguePath.substr(0, stem)) + TEXT("def");
}

bool TKV_Media::loadCatalogue(WideView path, bool reloadSizes) {
    _status = 0;
    if (path.empty()) return _fail(kNoPath);
    if (reloadSizes) {
        // Read into a local list and moved over only when the attributes have loaded as well, so a
        // failure up to here leaves the old sizes and media in place.
        SizeList sizes;
        if (!_readSizes(makeSizesPath(path), sizes)) return _fail(kNoSizes);
        if (!loadAttributes(path)) return _fail(kNoAttributes);
        _sizes = std::move(sizes);
        _status = 0;
    }

    // From here on the old media are gone, even if the file then cannot be opened or read.
    _catalogue.clear();
    const FileHandle file = OpenSharedFile(path);
    if (!file) return _fail(kCannotOpen);
    std::string bytes;
    if (!ReadAll(file, bytes)) return _fail(kShortRead);

    TKV_MediaLines lines(bytes);
    WideView line;
    if (lines.next(line)) _readTitle(line);
    while (lines.next(line, false))
        _readMedium(line);
    // True means that the file was read, not that each line was good; the status tells of refused
    // lines.
    return true;
}

bool TKV_Media::loadFiles(WideView cataloguePath) {
    CatalogueLocks locks;
    // The locks last until the return, which covers all three loads. Sizes come before the
    // catalogue, whose lines refer to them by number, and the first failure ends the chain.
    if (!locks.open(cataloguePath, TKV_FileLock::Access::read)) return _fail(kLocked);
    return loadSizesForCatalogue(cataloguePath) && loadCatalogue(cataloguePath, false) &&
           reloadAttributes(cataloguePath);
}

// The first line: title:default medium.
void TKV_Media::_readTitle(WideView line) {
    // The search starts at the second character, so a colon at the very start belongs to the
    // title.
    const size_t separator = line.find(':', 1);
    _title = line.substr(0, separator);
    if (separator == line.npos) return;
    _defaultMedium = line.substr(separator + 1);
    if (_defaultMedium.length() < 2 || !CheckMediaNameChars(_defaultMedium)) _fail(kBadName);
}

// Any other line: name:size:weight:colour:type:sides:precollated:punchable, the last three on request.
void TKV_Media::_readMedium(WideView line) {
    enum { kName, kSize, kWeight, kColour, kType, kSides, kPrecollated, kPunchable, kFields };
    std::array<WideView, kFields> fields;
    // "Letter:1:75:white:plain:2:0:1" is the first size, weight 75, two-sided, not precollated and
    // punchable. Fields missing at the end of a line come out empty.
    for (WideView& field : fields) {
        field = copyFieldBeforeSeparator(line, ':');
        // One more than the field skips the colon, and the minimum covers the last field, which
        // has none. This comes before the field is shortened, so an overlong rest is dropped and
        // not taken for the next field.
        line.remove_prefix(std::min(field.size() + 1, line.size()));
        field = field.substr(0, kLongestField);
    }
    if (fields[kName].empty()) return;

    CatalogueMediumEntry medium;
    if (!_readName(fields[kName], medium.name)) return;
    if (fields[kSize].empty() || fields[kWeight].empty()) {
        _fail(kLineIncomplete);
        return;
    }
    if (!_readName(fields[kColour], medium.colour) || !_readName(fields[kType], medium.type)) return;

    medium.sizeNumber = -1;
    const DWORD size = parseUnsigned(fields[kSize]);
    // The file counts sizes from 1, the list from 0. With 0 or a number past the list, the medium
    // is kept with size number -1 and its default dimensions.
    if (size >= 1 && size <= _sizes.size()) {
        medium.sizeNumber = static_cast<LONG>(size - 1);
        medium.width = _sizes[size - 1].width;
        medium.height = _sizes[size - 1].height;
    }
    medium.weight = parseUnsigned(fields[kWeight]);
    medium.colourIndex = _indexOfName(_colours, medium.colour);
    medium.typeIndex = _indexOfName(_types, medium.type);
    // An empty field keeps the default of the entry, and counts above 2 are taken as 2.
    if (!fields[kSides].empty()) medium.sides = std::min<DWORD>(parseUnsigned(fields[kSides]), 2);
    medium.precollated = parseUnsigned(fields[kPrecollated]) != 0;
    if (!fields[kPunchable].empty()) medium.punchable = parseUnsigned(fields[kPunchable]) == 1;

    // Must come before the push_back, so that the position is the index the medium is about to
    // get.
    medium.position = getMediaCount();
    if (medium.name == _defaultMedium) _current = medium.position;
    _catalogue.push_back(medium);
}

bool TKV_Media::_readName(WideView field, WideField& name) {
    if (field.empty()) return _fail(kLineIncomplete);
    // Unescaped before the check, so that an escape cannot bring in a character the printer
    // refuses. On failure the name is left untouched.
    const WideText text = unescapeText(field);
    if (!CheckMediaNameChars(text)) return _fail(kBadName);
    name = text;
    return true;
}

void TKV_Media::splitIntoList(WideView text, WCHAR separator, TextList& list) {
    constexpr size_t kLongest = 255;
    _status = 0;
    // Adds to the list without clearing it. With a comma as separator, "a,,b" gives an empty
    // middle part, while "a," gives no empty part at the end.
    while (!text.empty()) {
        const WideView part = copyFieldBeforeSeparator(text, separator);
        list.emplace_back(part.substr(0, kLongest));
        text.remove_prefix(std::min(part.size() + 1, text.size()));
    }
}

// \xHH and up to three octal digits stand for a character; any other escape ends the text with the character it names.
WideText TKV_Media::unescapeText(WideView text) {
    // Takes digits only as far as they are valid in the base and reports nothing if there were
    // none, leaving the text as it was. Both \101 and \x41 give 65, the letter A.
    const auto readCode = [&text](DWORD base, size_t longest) {
        WCHAR code = 0;
        size_t count = 0;
        for (; count < std::min(longest, text.size()) && DigitValue(text[count]) < base; ++count)
            code = static_cast<WCHAR>(code * base + DigitValue(text[count]));
        text.remove_prefix(count);
        return count > 0 ? std::optional(code) : std::nullopt;
    };

    WideText plain;
    while (!text.empty()) {
        const WCHAR unit = text.front();
        text.remove_prefix(1);
        if (unit != '\\') {
            plain += unit;
        } else if (const auto octal = readCode(8, 3)) {
            plain += *octal;
        } else if (text.starts_with('x')) {
            text.remove_prefix(1);
            // Without a hexadecimal digit after it, the x stands for itself.
            plain += readCode(16, 2).value_or('x');
        } else {
            return plain.append(text.substr(0, 1));
        }
    }
    return plain;
}

// Media by index.

// What the queries return for a medium that is not in the catalogue.
const CatalogueMediumEntry& TKV_Media::_medium(LONG index) const {
    // Built once and kept for the whole run, so returning a reference to it is sound. A reference
    // to a real medium lasts only until the catalogue changes.
    static const CatalogueMediumEntry unknown = [] {
        CatalogueMediumEntry entry{
            .sizeNumber = -1, .width = 0, .height = 0, .weight = 0, .colourIndex = -1, .typeIndex = -1};
        entry.name.clear();
        return entry;
    }();
    return _has(index) ? _catalogue[index] : unknown;
}

// For an unknown index the caller's entry is left as it was.
bool TKV_Media::getMediumEntry(LONG index, CatalogueMediumEntry& entry) const {
    if (_has(index)) entry = _catalogue[index];
    return _has(index);
}

MediaRecord TKV_Media::getMediumRecord(LONG index) const {
    const CatalogueMediumEntry& medium = _medium(index);
    MediaRecord record;
    record.name = medium.name;
    record.colour = medium.colour;
    record.type = medium.type;
    record.width = medium.width;
    record.height = medium.height;
    // For an unknown index this sets nothing, so the sizes in points keep the defaults of
    // MediaRecord, while the other values come from the unknown medium.
    getMediumSizePoints(index, record.widthPoints, record.heightPoints);
    record.weight = medium.weight;
    record.sides = medium.sides;
    record.punchable = medium.punchable != 0;
    record.precollated = medium.precollated;
    return record;
}

void TKV_Media::getMediumDimensions(LONG index, float& width, float& height) const {
    width = _medium(index).width;
    height = _medium(index).height;
}

void TKV_Media::getMediumSizePoints(LONG index, DWORD& width, DWORD& height) const {
    if (!_has(index)) return;
    // Letter is the preset in case the lookup leaves the size alone. The casts below drop
    // fractions: 595.3 points become 595.
    CatalogueListEntry size{.widthPoints = 612, .heightPoints = 792};
    getSizeEntry(_catalogue[index].sizeNumber, size);
    width = static_cast<DWORD>(size.widthPoints);
    height = static_cast<DWORD>(size.heightPoints);
}

void TKV_Media::getMediumSizeText(LONG index, WideView& width, WideView& height, bool& millimetres) const {
    WideView name;
    // Cleared first, so both texts are empty and not stale if the lookup finds nothing.
    width = height = {};
    getSizeTextsAndName(_medium(index).sizeNumber, width, height, millimetres, name);
}

// Nothing in the driver calls what follows.

bool TKV_Media::saveFiles(WideView cataloguePath) {
    _status = 0;
    CatalogueLocks locks;
    // Nothing is written unless all three files are locked. The writes then run in turn, the first
    // failure skips the rest, and the result tells whether all of them succeeded.
    if (!locks.open(cataloguePath, TKV_FileLock::Access::write)) return _fail(kLocked);
    const bool written = writeCatalogue(cataloguePath) && writeSizes(cataloguePath) && writeAttributes(cataloguePath);
    locks.commit();
    return written;
}

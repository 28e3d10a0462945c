// Image alignment and edge erase. The user gives them as the page is read; the printer wants them as the sheet runs
// through it, which depends on its size and on the edge around which it is turned.
#include <algorithm>
#include <utility>

#include "controller/TKV_Controller.h"
#include "pal/lengths.h"

namespace {

template <size_t count>
using Lengths = TKV_Controller::Lengths<count>;

// Every option but 0 means millimetres.
PlacementUnit UnitOf(DWORD option) { return option == 0 ? PlacementUnit::inches : PlacementUnit::millimetres; }

double Converted(double length, PlacementUnit from, PlacementUnit to) {
    // Equal units return the length untouched, so a value that is read back in its own unit has no
    // rounding error.
    if (from == to) return length;
    // A negative zero equals 0 as well and comes back as a plain one.
    if (length == 0) return 0;
    // The two factors make 25.4, the millimetres of an inch: 0.5 inches become 12.7.
    return to == PlacementUnit::inches ? length / kMillimetresPerInch : length * 100.0 * 0.254;
}

template <size_t count>
Lengths<count> ToPoints(Lengths<count> lengths, PlacementUnit unit) {
    // By way of inches: 1 inch and 25.4 mm both become 72 points.
    for (double& length : lengths)
        length = (unit == PlacementUnit::inches ? length : length / kMillimetresPerInch) * kPointsPerInch;
    return lengths;
}

// Where the job's record keeps one of the two settings.
template <size_t count>
struct PlacementFields {
    // Pointers to members let one read and one write serve both settings. The two constants below
    // say which fields belong to which.
    bool JobSettingsRecord::*on;
    bool JobSettingsRecord::*sameOnBack;
    DWORD JobSettingsRecord::*mode;
    std::array<float, count> JobSettingsRecord::*points;

    PlacementSetting<count> read(const JobSettingsRecord& job, PlacementUnit unit) const {
        // The record has points only. The unit is passed in, because the engine keeps it as an
        // option of its own.
        return {{job.*on, unit, job.*sameOnBack, job.*mode}, job.*points};
    }
    void write(JobSettingsRecord& job, const PlacementSetting<count>& setting) const {
        job.*on = setting.on;
        job.*sameOnBack = setting.sameOnBack;
        // A setting that is off is stored with portrait mode and all lengths at 0, so the lengths
        // are gone when it is switched on again. Only sameOnBack is kept.
        job.*mode = setting.on ? setting.mode : DWORD{PlacementMode::portrait};
        job.*points = setting.on ? setting.points : std::array<float, count>{};
    }
};
constexpr PlacementFields<4> kAlignment{&JobSettingsRecord::imageAlignment, &JobSettingsRecord::sameOnBack,
                                        &JobSettingsRecord::placementMode, &JobSettingsRecord::alignment};
constexpr PlacementFields<8> kEdgeErase{&JobSettingsRecord::edgeErase, &JobSettingsRecord::edgeEraseSameOnBack,
                                        &JobSettingsRecord::edgeEraseMode, &JobSettingsRecord::edgeEraseWidths};

// The borders of one side come in two orders: A, C, B, D in the job's record, B, A, D, C in the controller's lengths.
struct Borders {
    double b, a, d, c;
};

void SetBorders(ImageShiftSide& side, const Borders& borders) {
    ImageShiftSetEdgeA(side, borders.a);
    ImageShiftSetEdgeB(side, borders.b);
    ImageShiftSetEdgeC(side, borders.c);
    ImageShiftSetEdgeD(side, borders.d);
}

// A shift gives opposite edges the same length: x goes to A and C, y to B and D. With x = 10 and y
// = 20 the sides become A 10, B 20, C 10, D 20.
void SetShift(ImageShiftSide& side, double x, double y) { SetBorders(side, {.b = y, .a = x, .d = y, .c = x}); }

template <typename... Slots>
std::array<float, sizeof...(Slots)> AsFloats(Slots... slots) {
    return {static_cast<float>(slots)...};
}

}  // namespace

// The settings.

void TKV_Controller::setImageAlignment(const ImageAlignment& alignment) {
    _changeJob([&](JobSettingsRecord& job) { kAlignment.write(job, alignment); });
    // The unit goes to the engine, where getImageAlignment finds it through getShiftOptionWord.
    // _align, from which the ticket is made, is not changed here; _loadPlacement fills it from the
    // record.
    _tell(&TKV_Service::setFrontShiftOption, static_cast<DWORD>(alignment.unit));
}

void TKV_Controller::setEdgeErase(const EdgeErase& erase) {
    _changeJob([&](JobSettingsRecord& job) { kEdgeErase.write(job, erase); });
    _tell(&TKV_Service::setBackShiftOption, static_cast<DWORD>(erase.unit));
}

std::optional<ImageAlignment> TKV_Controller::getImageAlignment() {
    if (!_service) return std::nullopt;
    return kAlignment.read(_job(), getShiftOptionWord(Placement::alignment));
}

std::optional<EdgeErase> TKV_Controller::getEdgeErase() {
    if (!_service) return std::nullopt;
    return kEdgeErase.read(_job(), getShiftOptionWord(Placement::edgeErase));
}

// Only the unit to work in changes. _align and _erase remember the unit they were given in, and
// in() converts from it: after 1 inch and a change to millimetres, the ticket's calculation starts
// from 25.4.
void TKV_Controller::setPlacementUnit(PlacementUnit unit, Placement which) {
    const bool alignment = which == Placement::alignment;
    (alignment ? _alignUnit : _eraseUnit) = unit;
    _tell(alignment ? &TKV_Service::setFrontShiftOption : &TKV_Service::setBackShiftOption, static_cast<DWORD>(unit));
}

PlacementUnit TKV_Controller::getShiftOptionWord(Placement which) const {
    if (!_service) return PlacementUnit::inches;
    return UnitOf(which == Placement::alignment ? _service->getFrontShiftOption() : _service->getBackShiftOption());
}

// The lengths for the ticket.

template <size_t count>
Lengths<count> TKV_Controller::GivenLengths<count>::in(PlacementUnit wanted) const {
    Lengths<count> converted;
    std::ranges::transform(lengths, converted.begin(), [&](double length) { return Converted(length, unit, wanted); });
    return converted;
}

Lengths<4> TKV_Controller::getAlignmentValues(PlacementUnit unit) const { return _align.in(unit); }
Lengths<2> TKV_Controller::getAlignmentBackPair(PlacementUnit unit) const { return _alignBack.in(unit); }
Lengths<8> TKV_Controller::getEdgeEraseValues(PlacementUnit unit) const { return _erase.in(unit); }
Lengths<4> TKV_Controller::getEdgeEraseBackValues(PlacementUnit unit) const { return _eraseBack.in(unit); }

void TKV_Controller::setAlignmentValues(bool mirror, PlacementUnit unit, const Lengths<4>& lengths) {
    _alignUnit = unit;
    _align = {unit, lengths};
    // Without mirroring, the back pair keeps its former values, so _resetPlacement has to clear it
    // by itself.
    if (!mirror) return;
    Lengths<2> back{lengths[0], lengths[1]};
    // The back starts as the front, and one of the two lengths changes its sign. From x = 1 and y
    // = 2, the x axis gives -1 and 2, any other axis 1 and -2.
    double& mirrored = back[_job().mirrorAxis == MirrorAxis::x ? 0 : 1];
    mirrored = 0 - mirrored;  // which, unlike a minus sign, leaves a zero positive
    setAlignmentBackPair(unit, back);
}

void TKV_Controller::setEdgeEraseValues(PlacementUnit unit, const Lengths<8>& lengths) {
    _eraseUnit = unit;
    _erase = {unit, lengths};
}

void TKV_Controller::_resetPlacement() {
    const PlacementUnit unit = UnitOf(_placementMetric);
    setAlignmentValues(false, unit, {});
    setAlignmentBackPair(unit, {});
    setEdgeEraseValues(unit, {});
    setEdgeEraseBackValues(unit, {});
}

void TKV_Controller::_loadPlacement() {
    const ImageAlignment alignment = kAlignment.read(_job(), getShiftOptionWord(Placement::alignment));
    // The stored back lengths go along in places 2 and 3, where applyAlignmentPlacement uses them
    // if the sides differ. If they are the same, the mirrored pair made from the front takes their
    // place there.
    const auto [frontX, frontY, backX, backY] = alignment.inUnit();
    setAlignmentValues(alignment.sameOnBack, alignment.unit, {frontX, frontY, backX, backY});

    const EdgeErase erase = kEdgeErase.read(_job(), getShiftOptionWord(Placement::edgeErase));
    // The record's order is turned into that of the controller's lengths: stored widths 1, 2, 3, 4
    // are A, C, B, D and go on as 3, 1, 4, 2.
    const auto [a, c, b, d, backA, backC, backB, backD] = erase.inUnit();
    setEdgeEraseValues(erase.unit, {b, a, d, c, backB, backA, backD, backC});
    // The back's borders are the front's with two exchanged: A and C in portrait mode, B and D
    // otherwise. With A = 1, C = 2, B = 3, D = 4 the back gets 3, 2, 4, 1 or 4, 1, 3, 2, in the
    // order B, A, D, C.
    if (erase.sameOnBack)
        setEdgeEraseBackValues(erase.unit,
                               erase.mode == PlacementMode::portrait ? Lengths<4>{b, c, d, a} : Lengths<4>{d, a, b, c});
}

// Placing them on the sheet. The job's record has the placed points afterwards; the lengths stay as they were given, so
// that a second ticket is like the first.

void TKV_Controller::_prepareSheet(ImageShiftRecord& placement, bool sameOnBack, DWORD mode) const {
    const SheetSize<DWORD> size = getCurrentMediumSizePoints();
    // The placement is a member that serves one ticket after another, so the old offsets go first.
    // Callers set their shifts or borders after this method, never before, or the clearing would
    // take them away.
    ImageShiftClearOffsets(placement);
    placement.sameOnBack = sameOnBack;
    for (ImageShiftSide* side : {&placement.front, &placement.back}) {
        ImageShiftSetPlacementMode(*side, mode == PlacementMode::portrait);
        ImageShiftSetShortEdge(*side, _job().sidesCode == Sides::shortEdge);
        ImageShiftSetPageSize(*side, static_cast<LONG>(size.width), static_cast<LONG>(size.height));
    }
}

void TKV_Controller::applyAlignmentPlacement() {
    if (!_job().imageAlignment) return;
    Lengths<4> lengths = getAlignmentValues(_alignUnit);
    // The back's two places are overwritten with the mirrored pair; otherwise they keep the back's
    // own lengths.
    if (_job().sameOnBack) std::ranges::copy(getAlignmentBackPair(_alignUnit), lengths.begin() + 2);
    const auto [frontX, frontY, backX, backY] = ToPoints(lengths, _alignUnit);

    _prepareSheet(_alignmentPlacement, _job().sameOnBack, _job().placementMode);
    SetShift(_alignmentPlacement.front, frontX, frontY);
    SetShift(_alignmentPlacement.back, backX, backY);
    const auto& front = _alignmentPlacement.front.slots;
    const auto& back = _alignmentPlacement.back.slots;
    // Two slots for each side are enough, since SetShift gave the opposite edges the same lengths.
    _changeJob([&](JobSettingsRecord& job) { job.alignment = AsFloats(front[0], front[1], back[0], back[1]); });
}

void TKV_Controller::applyEdgeErasePlacement() {
    if (!_job().edgeErase) return;
    Lengths<8> lengths = getEdgeEraseValues(_eraseUnit);
    if (_job().edgeEraseSameOnBack) std::ranges::copy(getEdgeEraseBackValues(_eraseUnit), lengths.begin() + 4);
    const auto [b, a, d, c, backB, backA, backD, backC] = ToPoints(lengths, _eraseUnit);

    _prepareSheet(_edgeErasePlacement, _job().edgeEraseSameOnBack, _job().edgeEraseMode);
    SetBorders(_edgeErasePlacement.front, {b, a, d, c});
    SetBorders(_edgeErasePlacement.back, {backB, backA, backD, backC});
    const auto& front = _edgeErasePlacement.front.slots;
    const auto& back = _edgeErasePlacement.back.slots;
    _changeJob([&](JobSettingsRecord& job) {
        // The middle two slots change places, which puts them in the record's order: slots 1, 2,
        // 3, 4 are stored as 1, 3, 2, 4.
        job.edgeEraseWidths = AsFloats(front[0], front[2], front[1], front[3], back[0], back[2], back[1], back[3]);
    });
}

/*
 * Turns lengths for image alignment and edge erase into points and hands them to the settings
 * controller, which holds the state. A setter makes two controller calls, first the scaled lengths
 * with the choice, then the unit. Readers get the controller's record, or a substitute in the
 * caller's unit when there is none. The unit can also be changed alone, which sends no lengths.
 */
#include "controller/facade/image_placement.h"

#include "controller/facade/current_controller.h"

namespace {

template <size_t count>
PlacementSetting<count> InPoints(const PlacementChoice& choice, std::array<float, count> lengths) {
    // The array came by value, so scaling in place leaves the caller's lengths as they were. One
    // inch gives 72 points, and 25.4 mm times 2.8346457 gives about 72 as well.
    for (float& length : lengths)
        length *= choice.unit == PlacementUnit::inches ? 72.0f : 2.8346457f;
    return {choice, lengths};
}

}  // namespace

void UiSetImageAlignment(const PlacementChoice& choice, const std::array<float, 4>& lengths) {
    CallController(&TKV_Controller::setImageAlignment, InPoints(choice, lengths));
    UiSetPlacementUnit(choice.unit, Placement::alignment);
}

void UiSetEdgeErase(const PlacementChoice& choice, const std::array<float, 8>& lengths) {
    CallController(&TKV_Controller::setEdgeErase, InPoints(choice, lengths));
    UiSetPlacementUnit(choice.unit, Placement::edgeErase);
}

ImageAlignment UiGetImageAlignment(PlacementUnit otherwise) {
    // The substitute sets just the unit by name; its other members keep the defaults of the
    // record.
    return CallController(&TKV_Controller::getImageAlignment).value_or(ImageAlignment{{.unit = otherwise}});
}

EdgeErase UiGetEdgeErase(PlacementUnit otherwise) {
    return CallController(&TKV_Controller::getEdgeErase).value_or(EdgeErase{{.unit = otherwise}});
}

void UiSetEdgeEraseBackValues(PlacementUnit unit, const std::array<double, 4>& lengths) {
    // These lengths are not scaled here, unlike those of the two setters above. They go on as
    // doubles together with their unit.
    CallController(&TKV_Controller::setEdgeEraseBackValues, unit, lengths);
}

void UiSetPlacementUnit(PlacementUnit unit, Placement which) {
    CallController(&TKV_Controller::setPlacementUnit, unit, which);
}

// Nothing in the driver calls what follows.
PlacementUnit UiGetAlignmentUnit() { return CallController(&TKV_Controller::getAlignmentUnit); }
PlacementUnit UiGetEdgeEraseUnit() { return CallController(&TKV_Controller::getEdgeEraseUnit); }

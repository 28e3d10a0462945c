// The image-shift panel of the page-exception editor: how far the image of some pages is moved on the front and on the
// back of their sheets. The user types inches or millimetres; the engine gets points.
#pragma once

#include "ui/pageexceptions/pageSetController.h"

class peImageController {
  public:
    // Begins with the unit and the mode of the job's image alignment. The edits notify the page of their first texts.
    peImageController(Dialog page, pageSetController& pageSets);

    void enableControls(bool enabled);
    void clearValues();
    void setBackSameAsFront(bool isSame);

    PlacementUnit unit() const { return _unit; }
    void changeUnit(PlacementUnit unit);  // from the other one

    void apply();

  private:
    void showRangeText();
    void enableBack(bool enabled);
    float readValue(int edit) const;  // in points

    Dialog _page;
    pageSetController& _pageSets;
    PlacementUnit _unit;
};

// The objects of the page exceptions page. They live from its initialisation until its window is destroyed.
#pragma once

#include "ui/pageexceptions/peImageController.h"
#include "ui/pageexceptions/peLayoutController.h"
#include "ui/pageexceptions/peSubsetController.h"
#include "ui/pageexceptions/peSummaryController.h"
#include "ui/pageexceptions/substitutionController.h"

struct PageExceptionEditor {
    explicit PageExceptionEditor(Dialog window);  // every group with its first button selected
    PageExceptionEditor(const PageExceptionEditor&) = delete;
    PageExceptionEditor& operator=(const PageExceptionEditor&) = delete;

    const Dialog page;

    IconRadioGroup panels;
    IconRadioGroup subsetOutput;
    IconRadioGroup subsetStaple;
    std::array<IconRadioGroup, 4> layoutGroups;

    pageSetController pageSets{page};
    substitutionController substitutions{page, pageSets};
    peSummaryController summary{page, pageSets};
    peSubsetController subset{page, pageSets};
    peLayoutController layout{page, pageSets};
    peImageController shift{page, pageSets};

    bool acceptedConflictCheck = true;  // what the check box goes back to when a click on it is refused
};

// The features that the provider converts, in the order in which it writes and reads them.
#pragma once

#include "printticket/document/handler.h"

// A ticket may set a feature for a page, for a document or for the job, under a name for each; a level that the feature
// lacks has none. The writer writes one of them. Every default ticket has that one, so it is the last that the reader
// looks at. The job comes first.
struct PTFeatureRow {
    QName page;
    QName document;
    QName job;
    FeatureWriter* writer;
    FeatureReader* reader;
    QName PTFeatureRow::*written = &PTFeatureRow::document;  // where there are several
};

extern const std::span<const PTFeatureRow> PTFeatureTable;

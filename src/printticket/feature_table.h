// The features that the provider converts, in the order in which it writes and reads them.
#pragma once

#include "printticket/document/handler.h"

// A ticket may set a feature for a page, for a document or for the job, under a name for each; a level that the feature
// lacks has none. The writer writes one of them.
struct PTFeatureRow {
    QName page;
    QName document;
    QName job;
    FeatureWriter* writer;
    FeatureReader* reader;
};

extern const std::span<const PTFeatureRow> PTFeatureTable;

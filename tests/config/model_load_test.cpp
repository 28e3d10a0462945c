/*
 * Installs a sample printer, loads its description from the driver's folder and checks how many
 * features and options the model gets from it.
 */
#include <gtest/gtest.h>

#include "config/model_queries.h"
#include "testing/machine.h"

using namespace platform;

TEST(ModelLoad, ReadsTheSamplePrinter) {
    Machine machine;
    machine.install(samplePrinter("QIR-900"));
    DescriptionModel model;
    ASSERT_TRUE(
        ModelLoad(model, TEXT("C:\\Windows\\System32\\spool\\drivers\\x64\\3\\CFG.XML"), nullptr, ConfigModeSheets));
    EXPECT_EQ(model.features.size(), 6);
    EXPECT_EQ(model.features[2].options.size(), 2);
}

/*
 * Runs the validator on small constraint files made in memory and compares the message ids that it
 * answers, with 0 for no conflict. A machine object provides the printer's files and has to exist
 * before the validator that reads them is opened. The selections of the groups are shared state: a
 * check through the helper selects a value that passes and keeps the former one when it refuses,
 * so the order of checks within a test counts.
 */
#include "engine/validation/validator_testing.h"

namespace {

// The high end of a range that starts at 0, used where the selection of the other group shall not
// limit the rule.
constexpr SHORT kAny = -2;

// A rule that looks at the selection of one group, or at the checked value in a group that works by value.
ConstraintEntry rule(WORD key, LONG group, SHORT low, SHORT high, SHORT kind, SHORT operation, SHORT message) {
    // A rule stores the group number plus one, because 0 means that it names no group. Group 3 is
    // therefore written as 4.
    return {key, static_cast<WORD>(group + 1), low, high, 0, 0, 0, 0, {}, kind, operation, message};
}

// Places the rules in the group with this number. The groups before it are needed because position
// is what numbers them, and they stay empty.
std::vector<FileGroup> groupsWith(LONG group, FileGroup rules) {
    std::vector<FileGroup> groups(group + 1);
    groups[group] = std::move(rules);
    return groups;
}

}  // namespace

TEST(ConstraintFile, LiesBesideTheCatalogue) {
    // Group 0 is empty and group 1 starts with selection 3. The load sets the present selection
    // and the one before it alike, so both read 3 below.
    ValidatorMachine machine({{}, {2, 3, {}}});
    OpenValidator validator;
    EXPECT_EQ(platform::utf8(validator->getConstraintFilePath()), "C:\\job\\Media.dat");
    EXPECT_EQ(validator->getGroupValue(1, true), 3);
    EXPECT_EQ(validator->getGroupValue(1, false), 3);
    EXPECT_EQ(validator->getBuiltInRuleCount(), 40u);
    EXPECT_EQ(platform::utf8(validator->getJobFeatures().mediumName), "");
}

// A missing file doesn't count as an error when the validator is opened, and each check then
// passes. An explicit reload does report it, and from then on the built-in rules are there.
TEST(ConstraintFile, WithoutItEverythingIsAllowed) {
    CatalogueMachine machine;
    OpenValidator validator;
    EXPECT_EQ(validator->getLastStatus(), 0);
    EXPECT_EQ(validator->getBuiltInRuleCount(), 0u);
    // An odd start value, to show that a check without a conflict leaves the caller's variable
    // alone.
    LONG conflictGroup = 7;
    EXPECT_EQ(validator->checkValue(1, 4, conflictGroup, true), 0);
    EXPECT_EQ(conflictGroup, 7);
    EXPECT_EQ(validator->getGroupValue(1, true), 0);
    EXPECT_EQ(validator->getCurrentChecked(1), TKV_Validation::kNoGroup);

    EXPECT_FALSE(validator->reload());
    EXPECT_EQ(validator->getLastStatus(), TKV_Validation::kCannotOpen);
    EXPECT_EQ(validator->getBuiltInRuleCount(), 40u);
    machine.write("C:\\other.dat", ConstraintFile({}));
    validator->setConstraintFilePath(u"C:\\other.dat");
    // The second call doesn't take the path away again: the reload finds C:\other.dat, whereas the
    // file beside the catalogue is still missing.
    validator->setConstraintFilePath(u"");
    EXPECT_TRUE(validator->reload());

    // Two validators made by hand. The first has the media and gets the built-in rules at once,
    // the other has none and can't load anything.
    TKV_Validation skipped(&validator.media, true), alone(nullptr);
    EXPECT_EQ(skipped.getBuiltInRuleCount(), 40u);
    EXPECT_EQ(alone.getBuiltInRuleCount(), 0u);
    EXPECT_FALSE(alone.reload());
    EXPECT_EQ(alone.getLastStatus(), TKV_Validation::kNoMedia);
    alone.setPreference(nullptr);
    EXPECT_EQ(alone.getLastStatus(), TKV_Validation::kNoPreference);
}

// A damaged file counts up to the point where it stops making sense. What was read before stays in
// force even though the load reports -4.
TEST(ConstraintFile, IsReadAsFarAsItIsSound) {
    const std::string whole =
        ConstraintFile({{0, 5, {}}, {2, 6, {rule(1, 0, 0, kAny, 15, 1, 16004), rule(2, 0, 0, kAny, 15, 1, 16006)}}});
    // Overwrites a count inside the file. Offset 0 is the number of groups. Offset 24 is the
    // number of rules of the second group: 12 bytes of header, 8 for the empty first group, then 2
    // each for mode and selection.
    const auto withCount = [](std::string file, size_t offset, DWORD count) {
        std::memcpy(&file[offset], &count, sizeof count);
        return file;
    };
    // The file, the status of its load, the selections of the first two groups, what value 1 and 2 of the second
    // answer.
    const struct {
        // The cut at 24 ends right before the rule count of the second group, and without that
        // count its selection is dropped too. A count of 65536 loses the group in the same way,
        // whereas 65535 is accepted and both rules that are present still work.
        std::string file;
        LONG status, first, second, one, two;
    } rows[] = {
        {whole, 0, 5, 6, 16004, 16006},
        {whole.substr(0, whole.size() - 26), -4, 5, 6, 16004, 0},
        {whole.substr(0, whole.size() - 1), -4, 5, 6, 16004, 0},  // no part of a rule counts
        {whole.substr(0, 24), -4, 5, 0, 0, 0},
        {whole.substr(0, 11), -4, 0, 0, 0, 0},
        {"", -4, 0, 0, 0, 0},
        {withCount(whole, 0, 60), -4, 5, 6, 16004, 16006},
        {withCount(whole, 0, 0xFFFFFFFF), 0, 0, 0, 0, 0},
        {withCount(whole, 24, 65536), -4, 5, 0, 0, 0},
        {withCount(whole, 24, 65535), -4, 5, 6, 16004, 16006},
    };
    for (const auto& row : rows) {
        ValidatorMachine machine;
        // Replaces the file that the machine came with. This must happen before the validator is
        // opened.
        machine.write("C:\\job\\Media.dat", row.file);
        OpenValidator validator;
        EXPECT_EQ(validator->getLastStatus(), 0);
        // Opening hides the failure behind status 0. The missing built-in rules are the sign of
        // it, until reload gives the real status.
        EXPECT_EQ(validator->getBuiltInRuleCount(), row.status == 0 ? 40u : 0u);
        validator->reload();
        EXPECT_EQ(validator->getLastStatus(), row.status);
        EXPECT_EQ(validator->getGroupValue(0, true), row.first);
        EXPECT_EQ(validator->getGroupValue(1, true), row.second);
        EXPECT_EQ(validator.check(1, 1), row.one);
        EXPECT_EQ(validator.check(1, 2), row.two);
    }
}

// The checked value is the key, so value 1 has two rules and value 2 has one. The first two differ
// in the range for group 3, which picks the message: selection 1 gives 16001 and selection 2 gives
// 16002.
TEST(Constraints, AKeyedGroupHasRulesForEachValue) {
    ValidatorMachine machine(groupsWith(
        1, {2, 9, {rule(1, 3, 1, 1, 4, 2, 16001), rule(1, 3, 2, 2, 4, 2, 16002), rule(2, 3, 0, kAny, 4, 1, 16003)}}));
    OpenValidator validator;
    const auto checkWith = [&](LONG selection, LONG value) {
        // Sets the other group first, as the rules look at its selection at the time of the check.
        validator->setGroupValue(3, selection, true);
        return validator.check(1, value);
    };
    EXPECT_EQ(checkWith(1, 1), 16001);
    EXPECT_EQ(checkWith(2, 1), 16002);
    EXPECT_EQ(checkWith(0, 1), 0);
    EXPECT_EQ(checkWith(0, 2), 16003);
    // Value 2 was refused, so the group keeps the 1 that passed before it.
    EXPECT_EQ(validator->getGroupValue(1, true), 1);
    EXPECT_EQ(checkWith(0, 3), 0);
    EXPECT_EQ(validator->getGroupValue(1, true), 3);

    LONG conflictGroup = 0;
    EXPECT_EQ(validator->checkValue(1, 2, conflictGroup, false), 16003);
    // The caller gets the plain group number, not the 4 that the rule stores.
    EXPECT_EQ(conflictGroup, 3);
    // No rule has the key -1, so it passes and is even selected. A group that the file doesn't
    // have raises no conflict either.
    EXPECT_EQ(validator.check(1, -1), 0);
    EXPECT_EQ(validator->getGroupValue(1, true), -1);
    EXPECT_EQ(validator.check(55, 1), 0);
}

// Media by their index in the catalogue: 0 Letter, 2 Tabloid, 5 A4.
TEST(Constraints, RulesThatFollowOneAnotherAreJudgedTogether) {
    const auto sizes = [](SHORT operation) {
        // Neither A4 nor 9 x 11 inches nor 225 x 297 mm. The last rule of a group stands alone.
        return groupsWith(0, {1,
                              0,
                              {rule(0, 1, 0, kAny, 8, operation, 16001), rule(0, 1, 0, kAny, 10, operation, 16002),
                               rule(0, 1, 0, kAny, 11, operation, 16003), rule(0, 1, 9, 9, 3, 1, 16004)}});
    };
    {
        // With operation 2 the three rules conflict only together. Tabloid differs from all three
        // sizes and gets the message of the last, 16003. A4 meets the first size, which is enough
        // to let it pass.
        ValidatorMachine machine(sizes(2));
        OpenValidator validator;
        LONG conflictGroup = 7;
        EXPECT_EQ(validator->checkValue(0, 2, conflictGroup, false), 16003);
        EXPECT_EQ(conflictGroup, 1);
        EXPECT_EQ(validator.check(0, 5), 0);
        // Letter is let off by the second rule of the run, which compares the height alone.
        EXPECT_EQ(validator.check(0, 0), 0);  // as high as 9 x 11
    }
    // With operation 1 a single match is a conflict. A4 meets the first rule and gets its message,
    // 16001, at once, and Tabloid meets none of the three.
    ValidatorMachine machine(sizes(1));
    OpenValidator validator;
    LONG conflictGroup = 7;
    EXPECT_EQ(validator->checkValue(0, 5, conflictGroup, false), 16001);
    EXPECT_EQ(conflictGroup, 0);  // a rule that ends its run names no group
    EXPECT_EQ(validator.check(0, 2), 0);
}

TEST(Constraints, ARuleLooksAtOneGroupOrTwo) {
    // Checked in group 1. Group 2 is 6, group 3 is 1, group 4 is 2, group 5 is 7. As media: 9 x 14, Letter, Tabloid, 15
    // x 15.
    const struct {
        const char* what;
        // The group fields hold the number plus one: 4 is group 3 with selection 1, 5 is group 4
        // with selection 2, and 6 is group 5 with selection 7. A range of 5 to 5 on field 5 names
        // the group itself, so the checked value is judged although selection 2 lies outside that
        // range.
        ConstraintEntry rule;
        LONG value, message;
    } rows[] = {
        {"no group", {0, 0, 0, kAny, 0, 0, 0, 0, {}, 4, 2, 16001}, 1, 0},
        {"selection out of range", {0, 4, 2, 3, 0, 0, 0, 0, {}, 4, 2, 16001}, 1, 0},
        {"the first selection", {0, 4, 1, 1, 0, 0, 0, 0, {}, 3, 1, 16001}, 1, 16001},
        {"the second selection", {0, 4, 1, 1, 5, 2, 2, 0, {}, 3, 1, 16001}, 1, 0},
        {"the second out of range", {0, 4, 1, 1, 5, 3, 4, 0, {}, 4, 2, 16001}, 1, 0},
        {"a range that names the group means the value", {0, 4, 1, 1, 5, 5, 5, 0, {}, 3, 1, 16001}, 1, 16001},
        {"the checked group itself", {0, 4, 1, 1, 2, 9, 9, 0, {}, 30, 1, 16001}, 89, 16001},
        {"a third selection", {0, 4, 1, 1, 5, 2, 2, 4, {}, 3, 1, 16001}, 9, 16001},
        {"compared with the third", {0, 4, 1, 1, 5, 2, 2, 6, {}, 15, 3, 16001}, 9, 16001},
        {"media in use", {0, 24, 0, kAny, 0, 0, 0, 0, {}, 4, 2, 16001}, 1, 0},
        {"another size than the third", {0, 4, 1, 1, 5, 2, 2, 6, {}, 12, 2, 16001}, 1, 16001},
        {"another length than the third", {0, 4, 1, 1, 5, 2, 2, 3, {}, 18, 2, 16001}, 1, 16001},
        {"the length of the third", {0, 4, 1, 1, 5, 2, 2, 5, {}, 18, 2, 16001}, 1, 0},
        {"a third too large to measure", {0, 4, 1, 1, 5, 2, 2, 6, {}, 18, 2, 16001}, 1, 0},
        {"sides of the second", {0, 4, 1, 1, 5, 2, 2, 0, {}, 20, 2, 16001}, 1, 16001},
        {"booklet value", {0, 4, 1, 1, 0, 0, 0, 0, {}, 31, 1, 16001}, 1, 16001},
        {"no standard size", {0, 3, 6, 6, 0, 0, 0, 0, {}, 16, 2, 16001}, 1, 16001},
        {"Tabloid, a standard size", {0, 4, 1, 1, 5, 2, 2, 0, {}, 16, 2, 16001}, 1, 0},
    };
    for (const auto& row : rows) {
        std::vector<FileGroup> groups(6);
        // Only group 1 has a rule. The others exist for their selections, which are the same for
        // each row.
        groups[1].rules = {row.rule};
        groups[2].current = 6;
        groups[3].current = 1;
        groups[4].current = 2;
        groups[5].current = 7;
        ValidatorMachine machine(groups);
        OpenValidator validator;
        EXPECT_EQ(validator.check(1, row.value), row.message) << row.what;
    }
}

TEST(Constraints, ANewSettingIsCheckedAgainstThePageExceptions) {
    std::vector<FileGroup> groups(10);
    // These three rules carry message 0, so the ids expected below can't come from the file. They
    // come from comparing the new setting with the exceptions.
    groups[0].rules = {rule(0, 1, 0, kAny, 19, 1, 0)};
    groups[1] = {0, 1, {rule(0, 1, 0, kAny, 28, 1, 0)}};
    groups[9] = {0, 1, {rule(0, 1, 0, kAny, 29, 1, 0)}};
    ValidatorMachine machine(groups);
    OpenValidator validator;
    EXPECT_EQ(validator.check(1, 6), 0);
    // Goes back to 1 after 6 has passed, so the next check of 6 is a real change.
    EXPECT_EQ(validator.check(1, 1), 0);

    // Tabloid on pages 3 to 5 now stands against value 6, which passed without it, and against 4.
    // Value 2 goes with it and becomes the selection.
    validator->insertException(PageException(232, 3, 5, u"Tabloid"));
    EXPECT_EQ(validator.check(1, 6), 16017);
    EXPECT_EQ(validator.check(1, 4), 16009);
    EXPECT_EQ(validator.check(1, 2), 0);
    EXPECT_EQ(validator->getGroupValue(1, true), 2);

    // Only a conflict that it brings refuses it.
    validator->clearExceptions();
    validator->insertException(PageException(232, 3, 5, u"OneSided"));
    // Group 1 still holds the 2 from above while group 9 is checked. Value 3 passes and is
    // selected, and 4 is refused with 16114.
    EXPECT_EQ(validator.check(9, 3), 0);
    EXPECT_EQ(validator.check(9, 4), 16114);
    EXPECT_EQ(validator.check(1, 1), 0);
    EXPECT_EQ(validator.check(1, 3), 16004);
    EXPECT_EQ(validator->getGroupValue(1, true), 1);
    EXPECT_EQ(validator->getGroupValue(9, true), 3);

    // Pages may have sides of their own, whichever was set first.
    ExceptionRecord sides = PageException(235, 3, 5);
    // The pages get one side of their own, on the same range as the medium. Value 3 in group 1 no
    // longer reaches them and passes, but group 9 is judged as before.
    sides.plex.value = 1;
    validator->insertException(sides);
    EXPECT_EQ(validator.check(1, 3), 0);
    EXPECT_EQ(validator.check(9, 4), 16114);

    // Pages without a medium have the body medium.
    validator->clearExceptions();
    validator->insertException(PageException(232, 3, 5));
    EXPECT_EQ(validator.check(1, 2), 0);
    // The pages follow the body, so the one-sided medium 1 would meet the two-sided setting that
    // was just selected. It is refused, and medium 0 stays.
    EXPECT_EQ(validator.check(0, 1), 16004);
    EXPECT_EQ(validator->getGroupValue(0, true), 0);
}

// A group remembers its selection and the one before it. The flag of getGroupValue chooses between
// them, with true for the present one.
TEST(Constraints, KeepSelectionsAndTheOnesBefore) {
    ValidatorMachine machine;
    OpenValidator validator;
    validator->setGroupValue(3, 70000, true);
    // Selections are kept in 16 bits: 70000 - 65536 = 4464.
    EXPECT_EQ(validator->getGroupValue(3, true), 4464);
    validator->selectGroupValue(44, 5);
    EXPECT_EQ(validator->getGroupValue(44, true), 0);

    validator->resetExceptionGroups();
    // The new value moves the old one to second place, where the reset had left 255, and
    // restoreGroup brings it back.
    validator->applyGroupValue(48, 5);
    EXPECT_EQ(validator->getGroupValue(48, true), 5);
    EXPECT_EQ(validator->getGroupValue(48, false), 255);
    validator->restoreGroup(48);
    EXPECT_EQ(validator->getGroupValue(48, true), 255);
    validator->setGroupValue(48, 2, true);
    // Saving keeps the present values aside, so the 2 returns although 3 was set after it.
    validator->saveExceptionGroups();
    validator->setGroupValue(48, 3, true);
    validator->restoreExceptionGroups();
    EXPECT_EQ(validator->getGroupValue(48, true), 2);
}

// Media: 0 Letter, 1 one-sided, 2 Tabloid, 3 without holes, 4 insert, 5 A4, 6 9 x 14, 7 15 x 15, 8 17 x 11, 9 11 x 8.5.
TEST(MediaConditions, LookAtSidesSizesAndHoles) {
    const struct {
        // Operation 2 reverses operation 1, as the pairs for kinds 3, 4, 20 and 51 show. The value
        // 99 is no medium of the catalogue and meets neither kind 1 nor kind 33. Kind 30 answers
        // for numbers that aren't media at all: 89 holds, 88 and -5 don't.
        LONG value, kind, operation, holds;
    } rows[] = {
        {0, 1, 1, 0},   {1, 1, 1, 1},   {1, 2, 1, 1},   {1, 3, 1, 1},   {1, 3, 2, 0},  {1, 3, 3, 0},  {0, 4, 1, 1},
        {0, 4, 2, 0},   {5, 8, 1, 1},   {5, 6, 2, 1},   {0, 6, 1, 1},   {2, 6, 3, 1},  {0, 9, 4, 1},  {0, 10, 2, 0},
        {0, 5, 1, 1},   {0, 15, 1, 0},  {4, 20, 1, 1},  {4, 20, 2, 0},  {6, 25, 1, 0}, {2, 25, 1, 1}, {5, 25, 1, 0},
        {88, 30, 1, 0}, {89, 30, 1, 1}, {-5, 30, 1, 0}, {0, 32, 1, 0},  {9, 32, 1, 0}, {8, 32, 1, 1}, {6, 32, 1, 1},
        {6, 34, 1, 0},  {7, 34, 1, 1},  {3, 33, 1, 1},  {99, 33, 1, 0}, {99, 1, 1, 0}, {2, 51, 1, 1}, {2, 51, 2, 0},
        {1, 43, 1, 0},  {1, 36, 1, 0},  {1, 60, 1, 1},
    };
    ValidatorMachine machine;
    OpenValidator validator;
    for (const auto& row : rows)
        EXPECT_EQ(validator->checkMediumCondition(row.value, row.kind, row.operation), row.holds)
            << row.value << " kind " << row.kind << " operation " << row.operation;

    // Some kinds also look at selections of other groups. Kind 43 failed for medium 1 in the table
    // and holds now, with nothing changed but the sheet order. The table has to run first, since
    // these selections stay set.
    validator->setGroupValue(SettingGroup::sheetOrder, 2, true);
    EXPECT_EQ(validator->checkMediumCondition(1, 43), 1);
    validator->setGroupValue(SettingGroup::frontCoverMedium, -1, true);
    EXPECT_EQ(validator->checkMediumCondition(1, 36), 1);
    validator->setGroupValue(SettingGroup::backCoverMedium, 1, true);
    // The medium of the back cover is the same in both checks. Kind 38 depends on the cover
    // setting as well: 1 is not enough, 2 is.
    validator->setGroupValue(SettingGroup::backCover, 1, true);
    EXPECT_EQ(validator->checkMediumCondition(2, 38), 0);
    validator->setGroupValue(SettingGroup::backCover, 2, true);
    EXPECT_EQ(validator->checkMediumCondition(2, 38), 1);
}

TEST(MediaConditions, CompareTwoMedia) {
    const struct {
        // The result is 1 or 0, or negative where no comparison is possible. The unknown medium 99
        // gives -5 in mode 1 but -1 in mode 3, and 15 x 15 gives -2 there. Letter and 11 x 8.5
        // don't count as different in modes 2 and 3. An unknown operation, such as 9, doesn't hold
        // even for a medium and itself.
        LONG first, second, operation, mode, holds;
    } rows[] = {
        {0, 1, 1, 1, 1}, {0, 5, 2, 1, 1}, {0, 2, 3, 1, 0},  {0, 2, 4, 1, 1},  {0, 99, 1, 1, -5},
        {0, 9, 2, 2, 0}, {0, 9, 2, 3, 0}, {0, 6, 2, 2, 1},  {0, 7, 1, 3, -2}, {0, 99, 1, 3, -1},
        {3, 3, 3, 4, 0}, {3, 3, 3, 2, 1}, {2, 9, 2, 1, 1},  {3, 2, 3, 4, 1},  {3, 2, 4, 4, 0},
        {3, 2, 2, 4, 1}, {3, 2, 2, 5, 0}, {-1, 0, 1, 4, 1}, {0, 0, 9, 1, 0},
    };
    ValidatorMachine machine;
    OpenValidator validator;
    for (const auto& row : rows)
        EXPECT_EQ(validator->compareMediaSizes(row.first, row.second, row.operation, MediaMeasure{row.mode}), row.holds)
            << row.first << ' ' << row.second << ' ' << row.operation << ' ' << row.mode;
}

TEST(BuiltInRules, AnswerAQuery) {
    ValidatorMachine machine;
    OpenValidator validator;
    const struct {
        // The first and third rows differ only in the first field, and that alone decides between
        // 16009 and no rule. The fourth and fifth differ only in the seventh, which changes 16004
        // to 16017.
        BuiltInQuery query;
        LONG message;
    } rows[] = {
        {{255, 6, 6, 2, 9, 0, 0, 7, 7}, 16009}, {{255, 6, 6, 1, 3, 0, 0, 7, 7}, 0},
        {{1, 6, 6, 2, 9, 0, 0, 7, 7}, 0},       {{255, 6, 6, 1, 4, 0, 1, 7, 7}, 16004},
        {{255, 6, 6, 1, 4, 0, 2, 7, 7}, 16017}, {{47, 1, 1, 1, 2, 0, 2, 7, 7}, 16000},
        {{255, 4, 5, 0, 4, 0, 0, 7, 7}, 16120}, {{47, 1, 2, 1, 4, 0, 0, 7, 7}, 0},
    };
    for (const auto& row : rows) {
        // The search writes its answer into the query, so it gets a copy and the row stays as it
        // is.
        BuiltInQuery query = row.query;
        EXPECT_EQ(validator->findBuiltInRule(query), row.message != 0);
        EXPECT_EQ(query.messageId, row.message);
        // A search without a result has to clear the condition as well as the message, so a caller
        // can't take old contents for a rule.
        EXPECT_TRUE(row.message != 0 || query.condition == 0);
    }
}

/*
 * Covers a player's long-term progress: the experience curve, the daily bills, the choice between
 * the two economy variants and the conversion of old saves. Levels start at 1, and the same
 * progress can be held as a total or as a level with the experience gained in it. The migration
 * test runs on a small in-memory store and checks its result against the curve of the fixture's
 * profile. Several cases feed in values from damaged saves, which must give limits and not
 * overflow.
 */
#include "Fixture.h"
#include "economy/BillsV2.h"
#include "economy/EconomyVariants.h"
#include "economy/ProgressionV2.h"
#include "economy/SaveMigrationV2.h"

#include <limits>
#include <map>
#include <string>

using namespace Economy;

using Progress = EconomyTest;

TEST_F(Progress, ExperienceClimbsTheCurve)
{
    profile.xp.levelCurve = {100, 200};
    EXPECT_EQ(ProgressionV2::XpToNext(profile, 0), 100);
    // Past the end of the curve its last entry repeats, so level 5 costs 200 as well. Level 3 is
    // reached at 100 + 200 = 300, and a total of 350 is 50 into it.
    EXPECT_EQ(ProgressionV2::XpToNext(profile, 5), 200);
    EXPECT_EQ(ProgressionV2::TotalAt(profile, 3), 300);
    const LevelProgress progress = ProgressionV2::FromTotal(profile, 350);
    EXPECT_EQ(std::tuple(progress.level, progress.into, progress.need), std::tuple(3, 50, 200));

    int32_t level = 1;
    int32_t xp = 90;
    // 90 + 260 = 350 pays for two levels at once and leaves 50.
    ProgressionV2::AddXp(profile, level, xp, 260);
    EXPECT_EQ(std::pair(level, xp), std::pair(3, 50));
}

TEST_F(Progress, DamagedSavesHoldAnyLevel)
{
    constexpr int32_t highest = std::numeric_limits<int32_t>::max();
    profile.xp.levelCurve = {100, 1};
    // The first step costs 100 and each of the other highest - 2 steps costs 1. The sum exceeds
    // int32_t, hence the 64-bit arithmetic.
    EXPECT_EQ(ProgressionV2::TotalAt(profile, highest), 100 + int64_t{highest} - 2);
    EXPECT_EQ(ProgressionV2::FromTotal(profile, std::numeric_limits<int64_t>::max()).level, highest);
    int32_t level = highest - 5;
    int32_t xp = 0;
    ProgressionV2::AddXp(profile, level, xp, 1000);
    // Five levels at 1 each lead to the highest; the other 995 stay as experience.
    EXPECT_EQ(std::pair(level, xp), std::pair(highest, 995));
    EXPECT_GT(SaveMigrationV2::ConvertLegacyXp(profile, std::numeric_limits<int64_t>::max()), 0);
}

TEST_F(Progress, BillsBeginAfterTheFirstDays)
{
    EXPECT_EQ(BillsV2::Daily(profile, 1, 3, 1025, 1), 0);
    EXPECT_EQ(BillsV2::Daily(profile, 1, 3, 1025, 2), 240 + 3 * 160 + 20);
    EXPECT_EQ(BillsV2::Daily(profile, 9, 0, 0, 2), 1120);
}

TEST(EconomyVariants, TheStoredChoiceHoldsUntilItIsKilled)
{
    struct Case {
        const char* saved;
        bool isFirstStart;
        int32_t build;
        const char* remote;
        bool fromConsole, killSwitch;
        EconomyVariant variant;
        const char* source;
        bool killed;
    };
    using enum EconomyVariant;
    // A stored choice wins over the remote one, whatever its case and surrounding spaces. Without
    // one, an existing player gets V1, then the build must reach 41, and then the remote value
    // counts. The kill switch turns V2 into V1 and sets killed, but a newly assigned source is
    // still reported.
    const Case cases[] = {{" V2 ", false, 50, "v1", true, false, V2, "", false},
                          {"v2", false, 50, "v2", true, true, V1, "", true},
                          {"v1", false, 50, "v2", true, true, V1, "", false},
                          {"", false, 50, "v2", true, false, V1, "existing_save", false},
                          {"", true, 40, "v2", true, false, V1, "min_build", false},
                          {"", true, 41, "v2", true, false, V2, "remote_config", false},
                          {"", true, 41, "v1", false, false, V1, "default", false},
                          {"", true, 41, "v2", true, true, V1, "remote_config", true}};
    for (const Case& c : cases) {
        const EconomyVariants::Decision decision = EconomyVariants::Decide(
            c.saved, c.isFirstStart, c.build, 41, c.remote, c.fromConsole, c.killSwitch);
        EXPECT_EQ(decision.variant, c.variant) << c.saved << c.source;
        EXPECT_EQ(decision.assignedSource, c.source);
        EXPECT_EQ(decision.killed, c.killed) << c.saved << c.source;
    }
}

namespace {

struct Prefs : SaveMigrationV2::IPrefs {
    // The transparent comparison lets find and contains take a string_view without building a
    // string.
    std::map<std::string, int32_t, std::less<>> numbers;

    bool Has(std::string_view key) const override { return numbers.contains(key); }
    int32_t GetInt(std::string_view key, int32_t fallback) const override
    {
        const auto found = numbers.find(key);
        return found == numbers.end() ? fallback : found->second;
    }
    // Texts are not stored: reading one gives the fallback, and writing one has no effect.
    std::string GetString(std::string_view, std::string_view fallback) const override
    {
        return std::string(fallback);
    }
    void SetInt(std::string_view key, int32_t value) override
    {
        numbers.insert_or_assign(std::string(key), value);
    }
    void SetString(std::string_view, std::string_view) override {}
    void Delete(std::string_view key) override { numbers.erase(std::string(key)); }
};

}

TEST_F(Progress, OldSavesKeepTheirLevelOnce)
{
    struct Case {
        int32_t version, before, after, versionAfter;
    };
    // Only versions below 3 in this table have their experience converted. Version 3 just moves up
    // to 5, and 7 is not lowered.
    const Case cases[] = {
        {0, 2500, 608, 5}, {0, 1000, 250, 5}, {-3, 0, 0, 5}, {3, 2500, 2500, 5}, {7, 2500, 2500, 7}};
    for (const Case& c : cases) {
        Prefs prefs;
        prefs.numbers = {{"v2_save_version", c.version}, {"Experience", c.before}};
        EXPECT_EQ(SaveMigrationV2::Run(prefs, profile), c.version);
        // The second pass checks the numbers after another Run, since converting 608 again would
        // take levels away.
        for (int start = 0; start < 2; start++) {
            EXPECT_EQ(prefs.numbers["Experience"], c.after) << c.before;
            EXPECT_EQ(prefs.numbers["v2_save_version"], c.versionAfter);
            SaveMigrationV2::Run(prefs, profile);
        }
    }
    // The first two levels cost 500 together, so 608 is 108 into level 3.
    const LevelProgress progress = ProgressionV2::FromTotal(profile, 608);
    EXPECT_EQ(std::tuple(progress.level, progress.into, progress.need), std::tuple(3, 108, 250));
}

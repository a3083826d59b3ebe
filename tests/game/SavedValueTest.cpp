// Values of the save: their names, and what damaged ones do.
#include "engine/content/Content.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"
#include "player/tasks/Errands.h"
#include "player/tasks/TaskItem.h"
#include "state/cars/CarInfoRandomizer.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <limits>
#include <map>
#include <regex>
#include <set>
#include <sstream>

namespace fs = std::filesystem;

static std::vector<std::smatch> Matches(const std::string& text, const std::regex& pattern)
{
    return {std::sregex_iterator(text.begin(), text.end(), pattern), {}};
}

// Whoever writes a name out anew soon disagrees about what it holds.
TEST(SavedValues, HaveTheirNamesInOneFileEach)
{
    const std::regex named(R"re((?:Prefs::\w+\(|Stored(?:<\w+>|Text) \w+\{)"([^"]+)")re");
    const std::regex constant(R"re((?:string_view|char\*(?: const)?) (\w+) = "([^"]+)")re");
    const std::regex written(R"re("([^"\n]+)"(?!, \w+::))re"); // but not the names of enums
    const std::regex used(R"re(Prefs::\w+\((?:\w+::)*(\w+))re");
    std::map<std::string, std::set<std::string>> files; // by what stands in them
    std::set<std::string> names;
    const fs::path source = fs::path(BM_SOURCE_DIR) / "src";
    for (const auto& entry : fs::recursive_directory_iterator(source)) {
        const std::string file = fs::relative(entry.path(), source);
        if (!entry.is_regular_file() || file.starts_with("economy/") || file.starts_with("engine/prefs/"))
            continue;
        std::ostringstream content;
        content << std::ifstream(entry.path()).rdbuf();
        const std::string text = content.str();
        std::set<std::string> constants;
        for (const std::smatch& match : Matches(text, used))
            constants.insert(match[1]);
        for (const std::smatch& match : Matches(text, constant))
            if (constants.contains(match[1]))
                names.insert(match[2]);
        for (const std::smatch& match : Matches(text, named))
            names.insert(match[1]);
        for (const std::smatch& match : Matches(text, written))
            files[match[1]].insert(file);
    }
    EXPECT_GT(names.size(), 50u);
    for (const std::string& name : names)
        EXPECT_EQ(files[name].size(), 1u)
            << name << " stands in " << *files[name].begin() << " and in " << *files[name].rbegin();
    for (const Hearthforge::TaskItem& errand : Content::Load<Hearthforge::ErrandList>("Errands")->errands)
        EXPECT_TRUE(files.contains(errand.ObjectiveName))
            << "nobody counts the " << errand.ObjectiveName << " of errand " << errand.ID;
}

TEST(SavedValues, HoldNoLevelThatExperienceCantGive)
{
    struct Case {
        const char* economy;
        int32_t saved, level;
    };
    constexpr int32_t Least = std::numeric_limits<int32_t>::min(), Most = std::numeric_limits<int32_t>::max();
    for (const Case& each : {Case{"v1", Least, 0},
                             {"v1", 7, 7},
                             {"v1", 2'000'000'000, 25},
                             {"v1", Most, 25},
                             {"v2", Least, 1},
                             {"v2", Most, 1}}) {
        EXPECT_TRUE(Play::InOwnProcess([&each] {
            Play play("Gameplay",
                      {{"EconomyVariant", each.economy}, {"PlayerLevel", each.saved}, {"tlm_last_level", 0}});
            play.RunFor(0.1f);
            EXPECT_EQ(Hearthforge::GameCanvas::Instance->playerLevel, each.level);

            Prefs::SetInt("PlayerLevel", each.saved);
            const SceneObject* car = Content::Template("car3")->Instantiate(Vec3(0), Quat(1, 0, 0, 0));
            car->Get<Hearthforge::CarInfoRandomizer>()->RandomizeCarInfo();
        })) << each.economy
            << " " << each.saved;
    }
}

// The street, played without a screen.
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "packages/sky/DaySky.h"
#include "play/Play.h"

#include <gtest/gtest.h>

TEST(Street, OpensAndItsHoursPass)
{
    const Log::Capture log;
    Play play("Street", {{"Money", 500}, {"DealershipName", std::string("Brassmeadow Motors")}});
    EXPECT_EQ(Prefs::GetInt("Money"), 500);

    const auto sky = Find::First<DaySky>();
    ASSERT_TRUE(sky);
    sky->hoursPerMinute = 60;
    sky->SetHour(17);
    EXPECT_FALSE(sky->IsNight());
    EXPECT_TRUE(play.WaitUntil([sky] { return sky->IsNight(); }, 5));
    for (const Log::Line& line : log.Lines())
        EXPECT_LE(line.type, Log::Type::Info) << line.message;
}

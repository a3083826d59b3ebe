// The yard's litter: a player clears it away, the man at the fence does so for a share, and it comes back.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Drawable.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"
#include "player/FPSArms.h"
#include "player/HeroPlayerScript.h"
#include "player/homeless/HomelessJob.h"
#include "player/homeless/HomelessNpc.h"
#include "player/items/ItemScript.h"
#include "player/yard/DirtManager.h"
#include "player/yard/TrashBag.h"
#include "player/yard/TrashBin.h"
#include "state/AdvancedGameManager.h"
#include "state/Ground.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>

using namespace Hearthforge;

namespace {

const std::vector<Ref<SceneObject>>& Litter()
{
    return DirtManager::instance->DirtObjects;
}

size_t LyingAbout()
{
    return size_t(std::ranges::count_if(Litter(), [](const auto& piece) { return piece->IsActive(); }));
}

// A tidy player: he walks up to a thing, looks at it and uses it, with the key or with a finger.
class Cleaner {
public:
    Cleaner(Play& newPlay, bool playsByTouch) : play(newPlay), isTouch(playsByTouch) {}

    void GoTo(const Vec3& thing, float away)
    {
        const Vec3 feet = thing - Vec3(0, 0, away);
        HeroPlayerScript::Instance->StandAt(Ground::Below(feet + Vec3(0, 1, 0), 3).value_or(feet), 0);
        play.RunFor(0.2f);
        play.LookAt(thing);
    }

    // Until that has come of it.
    bool Use(const std::function<bool()>& isDone)
    {
        SetUsing(true);
        const bool worked = play.WaitUntil(isDone, 4);
        SetUsing(false);
        play.RunFor(0.6f);
        return worked;
    }
    void UseOnce()
    {
        SetUsing(true);
        play.RunFor(0.1f);
        SetUsing(false);
        play.RunFor(0.2f);
    }

private:
    void SetUsing(bool isUsing)
    {
        if (!isTouch)
            return Input::FeedKey(AdvancedGameManager::Instance->InteractingKey, isUsing);
        const SceneObject& button = *GameCanvas::Instance->Button_Interact;
        const auto corners = button.Get<Rectangle>()->WorldCorners();
        Input::FeedMouse(Canvas::Of(button)->Root().ToScreen((corners[0] + corners[2]) * 0.5f), Vec2(0));
        play.RunFor(Play::Frame);
        Input::FeedKey(Key::MouseLeft, isUsing);
    }

    Play& play;
    bool isTouch;
};

class Yard : public testing::TestWithParam<bool> {};

}

TEST_P(Yard, IsCleanedPieceByPiece)
{
    Play play("Gameplay",
              {{"CarsSold", 1},
               {"Money", 100},
               {"Gems", 0},
               {"YardCleanupPending", 1},
               {"Day", 1},
               {"DayTime", 36000.0f}},
              GetParam());
    play.RunFor(1);
    ASSERT_EQ(LyingAbout(), Litter().size());
    Cleaner cleaner(play, GetParam());
    for (const Ref<SceneObject>& piece : Litter()) {
        SCOPED_TRACE(piece->Name());
        const Vec3 place = piece->Position();
        if (!piece->Get<TrashBag>()) {
            cleaner.GoTo(place + Vec3(0, piece->Name() > "Litter 11" ? 0.7f : 0.1f, 0), 1.1f);
            EXPECT_TRUE(cleaner.Use([&] { return !piece->IsActive(); }));
            continue;
        }
        cleaner.GoTo(place - Vec3(0, 0.25f, 0), 1.1f);
        cleaner.UseOnce();
        EXPECT_TRUE(
            play.WaitUntil([] { return FPSArms::Instance->IsCarrying() && !FPSArms::Instance->Busy(); }, 4));
        cleaner.GoTo(TrashBin::Nearest(place)->Object().Position() + Vec3(0, 0.9f, 0), 1.6f);
        cleaner.UseOnce();
        EXPECT_TRUE(play.WaitUntil([] { return !FPSArms::IsHandsFull(); }, 4));
    }
    EXPECT_EQ(LyingAbout(), 0u);
    EXPECT_EQ(Prefs::GetInt("Money"), 100 + 100 * int32_t(Litter().size()));
    EXPECT_EQ(Prefs::GetInt("Gems"), int32_t(Litter().size()));
    EXPECT_FALSE(Prefs::Has("YardCleanupPending"));

    DayNightManager::Instance->time = 22 * 3600;
    play.RunFor(0.5f);
    DayNightManager::Instance->Sleep();
    play.RunFor(0.5f);
    EXPECT_EQ(LyingAbout(), Litter().size()) << "in the morning it is dirty again";
}

INSTANTIATE_TEST_SUITE_P(ByHand, Yard, testing::Bool(),
                         [](const auto& info) { return info.param ? "Touch" : "Keys"; });

TEST(YardLitter, RestsOnTheGroundOfEachLevel)
{
    Play play("Gameplay", {{"DealershipUpgradeLevel", 3}});
    play.RunFor(0.5f);
    for (const Ref<SceneObject>& piece : Litter()) {
        float bottom = 1000;
        for (const Drawable* part : piece->GetAllBelow<Drawable>())
            bottom = std::min(bottom, part->WorldBounds().min.y);
        const auto ground =
            Ground::Below(piece->Position() + Vec3(0, 1, 0), 4, Ground::Of::Land, piece.Get());
        ASSERT_TRUE(ground);
        EXPECT_NEAR(bottom, ground->y, 0.01f) << piece->Name();
    }
}

// Also while a newcomer still cleans it for the first time: the man he has hired finds work every morning.
TEST(YardLitter, CountsAnewWhenItComesBack)
{
    Play play("Gameplay",
              {{"CarsSold", 1}, {"YardCleanupPending", 1}, {"YardLitter3", 1}, {"DayTime", 36000.0f}});
    const Label& count = *Find::Object("NotificationBand")->FindPath("Slot/Pill/Chip/Text")->Get<Label>();
    const auto says = [&](int32_t cleaned) {
        return play.WaitUntil([&] { return count.Text() == fmt::format("{}/{}", cleaned, Litter().size()); },
                              5);
    };
    EXPECT_TRUE(says(1)) << count.Text();
    DirtManager::instance->ShowAllDirt();
    EXPECT_EQ(LyingAbout(), Litter().size());
    EXPECT_TRUE(says(0)) << count.Text();
}

TEST(YardLitter, StaysOutOfTheSecondEconomy)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"YardLitter3", 1}, {"Homeless_Hired", 1}, {"Day", 3}});
    play.RunFor(0.5f);
    DirtManager::instance->ShowAllDirt();
    EXPECT_EQ(LyingAbout(), 0u);
    EXPECT_FALSE(HomelessNpc::Instance);
}

TEST(HomelessMan, ClearsTheYardForAShareAndSleepsAtNight)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"Money", 1000}, {"Day", 2}, {"DayTime", 36000.0f}});
    play.RunFor(2);
    HomelessNpc& man = *HomelessNpc::Instance;
    const Vec3 corner = man.Object().Position();
    HomelessJob::Hire();
    man.OnHired();
    EXPECT_TRUE(play.WaitUntil([] { return HomelessJob::PiecesSinceReport() == 1; }, 90));
    EXPECT_EQ(LyingAbout(), Litter().size() - 1);
    EXPECT_EQ(Prefs::GetInt("Money"), 1100);
    EXPECT_EQ(HomelessJob::SalaryOwed(), 20);

    // Let go with a bag in his hand, he leaves it where it was.
    const auto isTaken = [](const auto& piece) {
        const TrashBag* bag = piece->template Get<TrashBag>();
        return bag && piece->IsActive() && !bag->IsWaiting();
    };
    EXPECT_TRUE(play.WaitUntil([&] { return std::ranges::any_of(Litter(), isTaken); }, 90));
    HomelessJob::Fire();
    EXPECT_TRUE(play.WaitUntil([&] { return std::ranges::none_of(Litter(), isTaken); }, 20));
    EXPECT_EQ(HomelessJob::PiecesSinceReport(), 1);
    EXPECT_EQ(LyingAbout(), Litter().size() - 1);
    EXPECT_TRUE(play.WaitUntil([&] { return glm::distance(man.Object().Position(), corner) < 0.1f; }, 90));

    DayNightManager::Instance->time = 22 * 3600;
    EXPECT_TRUE(play.WaitUntil([&] { return man.IsAsleep(); }, 20));
    man.Interact();
    EXPECT_EQ(AdvancedGameManager::Instance->CurrentMode, AdvancedGameManager::Mode::Free);
}

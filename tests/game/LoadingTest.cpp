// From one big scene to another, behind the loading screen.
#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Scenes.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"
#include "ui/loading/DPLoadScreen.h"
#include "ui/loading/LoadingBar.h"
#include "ui/panels/PopupQueue.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSounds.h"

#include <gmock/gmock.h>

using Hearthforge::GameCanvas;
using testing::ElementsAre;

namespace {

class Loading : public testing::Test {
protected:
    Loading()
    {
        DPLoadScreen::Trace = [this](const std::string& step) {
            if (step.starts_with("ShaderPrewarm:"))
                return; // its own steps
            steps.push_back(step);
            times.push_back(Clock::UnscaledTime());
        };
    }
    ~Loading() override { DPLoadScreen::Trace = nullptr; }

    bool WaitUntil(const std::function<bool()>& isTrue) { return play.WaitUntil(isTrue, 600); }
    bool WaitFor(std::string_view step)
    {
        return WaitUntil([&] { return !steps.empty() && steps.back().find(step) != step.npos; });
    }
    static bool IsIn(const char* scene) { return Scene::Active()->Name() == scene; }
    static SceneObject* Screen() { return Find::Object("Loading screen"); }

    std::vector<std::string> steps;
    std::vector<double> times;
    Play play{"Boot"};
};

}

TEST_F(Loading, WaitsForTheNewScenesOwnWork)
{
    const ListenerId listener = Scenes::Loaded().Add([](Ref<Scene> scene) {
        if (scene->Name() == "Gameplay")
            DPLoadScreen::BeginHold("test");
    });
    int announcements = 0;
    ASSERT_TRUE(WaitFor("reading Gameplay"));
    const DPLoadScreen& loader = DPLoadScreen::Instance();
    DPLoadScreen::Instance().OnStartWaitingEventToActivateScene.Add([&] { ++announcements; });
    Clock::SetScale(0.000001f); // as if left from a pause
    Audio::SetListenerVolume(0);

    float shown = 0;
    const auto barGrows = [&] {
        const auto bar = Find::First<LoadingBar>();
        const float now = bar ? bar->Get<Slider>()->Value() : 0;
        EXPECT_GE(now, shown);
        EXPECT_TRUE(now < 100 || loader.Progress() == 100);
        shown = now;
        return IsIn("Gameplay");
    };
    ASSERT_TRUE(WaitUntil(barGrows));
    EXPECT_EQ(announcements, 1);
    EXPECT_EQ(Clock::Scale(), 1);
    EXPECT_EQ(Audio::ListenerVolume(), 1);
    ASSERT_TRUE(Screen());
    EXPECT_EQ(&Pointers::TopAt(Canvas::ScreenSize() / 2.0f)->Root(), Screen());

    ASSERT_TRUE(WaitFor("hold - CellStreamer")); // the town is there
    for (const auto& [reported, progress] : {std::pair(0.5f, 90), std::pair(1.7f, 100)}) {
        DPLoadScreen::ReportHold(reported);
        play.RunFor(2);
        EXPECT_EQ(loader.Progress(), progress);
        EXPECT_TRUE(Screen());
    }
    DPLoadScreen::EndHold("test");
    ASSERT_TRUE(WaitFor("gone"));
    EXPECT_FALSE(Screen());
    EXPECT_THAT(
        steps,
        ElementsAre("loading screen up, reading Gameplay", "Gameplay read (90%), waiting for activation",
                    "Gameplay is being activated", "hold + test (1 open)", "hold + ShaderPrewarm (2 open)",
                    "hold + CellStreamer (3 open)", "hold + ShowroomParkingSpots (dealership cars) (4 open)",
                    "hold + UIFontPrewarm (5 open)", "Gameplay activated",
                    "hold - ShowroomParkingSpots (dealership cars) (4 open)", "hold - UIFontPrewarm (3 open)",
                    "hold - CellStreamer (2 open)", "hold - test (1 open)", "hold - ShaderPrewarm (0 open)",
                    "holds released, bar runs to 100%", "loading screen gone"));
    EXPECT_GE(times[3] - times[0], 1.5);
    EXPECT_NEAR(times.back() - times[times.size() - 2], 0.75, 0.1);
    DPLoadScreen::EndHold(""); // one too many
    EXPECT_EQ(DPLoadScreen::Holds(), 0);
    Scenes::Loaded().Remove(listener);
}

TEST_F(Loading, StartsOverWhereverItIs)
{
    for (const char* moment : {"reading Gameplay", "being activated", "bar runs to 100%"}) {
        DPLoadScreen::Instance().LoadLevel("Gameplay", "LoadScreen");
        ASSERT_TRUE(WaitFor(moment));
        steps.clear();
        DPLoadScreen::Instance().LoadLevel("Street", false, "LoadScreen");
        EXPECT_FALSE(Screen() && Screen()->GetScene() == Scene::Kept());
        play.RunFor(0.1f);
        EXPECT_TRUE(IsIn("LoadScreen")) << moment;
        ASSERT_TRUE(WaitFor("gone"));
        EXPECT_TRUE(IsIn("Street")) << moment;
        EXPECT_FALSE(Screen());
    }
}

TEST_F(Loading, GivesUpAHoldThatNobodyReleases)
{
    ASSERT_TRUE(WaitFor("Gameplay activated"));
    const double begin = Clock::UnscaledTime();
    DPLoadScreen::BeginHold("forgotten");
    const Log::Capture log;
    ASSERT_TRUE(WaitFor("gone"));
    EXPECT_NEAR(Clock::UnscaledTime() - begin, 30.8, 0.3);
    EXPECT_TRUE(log.Contains("DPLoadScreen: gave up waiting for 1 hold(s) of Gameplay"));
}

TEST_F(Loading, LeadsSomewhereWhenTheSceneIsMissing)
{
    ASSERT_TRUE(WaitFor("gone"));
    steps.clear();
    const Log::Capture log;
    DPLoadScreen::Instance().LoadLevel("Speedway that never was", "LoadScreen");
    ASSERT_TRUE(WaitFor("gone"));
    EXPECT_TRUE(IsIn("MainMenuScene") || IsIn("Gameplay"));
    EXPECT_FALSE(Screen());
    EXPECT_TRUE(log.Contains("DPLoadScreen: Speedway that never was can't be loaded"));
}

TEST_F(Loading, OpensAGameThatAnswers)
{
    const PanelHandle first = PanelId::DailyRewardPopup, second = PanelId::UpgradeMenu;
    const ListenerId listener = Scenes::Loaded().Add([&](Ref<Scene> scene) {
        if (scene->Name() != "Gameplay")
            return;
        DPLoadScreen::BeginHold("test");
        PopupQueue::Show(first);
        PopupQueue::Show(second);
    });
    ASSERT_TRUE(WaitFor("Gameplay activated"));
    play.RunFor(1);
    GameCanvas::Instance->Show_Warning_Not("Insufficent Money!", false);
    play.RunFor(1);
    const SceneObject* title = Find::Object("NotificationBand")->FindPath("Slot/Pill/Title");
    EXPECT_FALSE(first.activeSelf() || title->IsActive())
        << "behind the loading screen, where nobody sees it";
    DPLoadScreen::EndHold("test");
    ASSERT_TRUE(WaitFor("gone"));
    play.RunFor(0.1f);
    EXPECT_TRUE(title->IsActive());
    EXPECT_EQ(title->Get<Label>()->Text(), "Not enough cash");
    for (const PanelHandle& popup : {first, second}) {
        ASSERT_TRUE(WaitUntil([&] { return popup.activeSelf(); }));
        play.RunFor(0.5f); // it grows as it comes
        EXPECT_TRUE(play.Press("SetActive"));
        EXPECT_FALSE(popup.activeSelf());
    }

    GameAudio::Play(GameAudio::Sounds().moneySpent);
    play.RunFor(0.1f);
    EXPECT_TRUE(Find::Object("GameAudio")->FindChild("UI")->Get<AudioSource>()->IsPlaying());
    Scenes::Loaded().Remove(listener);
}

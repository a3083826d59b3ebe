// From the first scene to the loading screen, whatever the services around the game do.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "packages/cloud/RemoteConfig.h"
#include "packages/device/Device.h"
#include "packages/services/Service.h"
#include "play/Play.h"
#include "startup/FirebaseDispatch.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"
#include "ui/loading/DPLoadScreen.h"

#include <gtest/gtest.h>

#include <fstream>

namespace {

constexpr const char* Services[] = {"cloud.check",     "config.activate", "config.fetch", "config.defaults",
                                    "consent.update",  "adverts.start",   "social.start", "store.start",
                                    "mediation.start", "cloud.token"};

class Startup : public testing::Test {
protected:
    Startup()
    {
        Service::ForgetAnswers();
        FirebaseDispatch::Instance().StartAnew();
        EconomyService::StartAnew();
        Device::Pretend({.country = "US", .memoryMegabytes = 8000});
        DPLoadScreen::Trace = [this](const std::string& step) {
            if (!isLoading)
                loadedAt = Clock::RealTime();
            isLoading = true;
            steps.push_back(step);
        };
    }
    ~Startup() override { DPLoadScreen::Trace = nullptr; }

    static void AnswerAll(const Service::Answer& answer)
    {
        for (const char* service : Services)
            Service::SetAnswer(service, answer);
    }
    static bool AsksForTerms()
    {
        const SceneObject* terms = Find::Object("Terms");
        return terms && terms->IsActive();
    }
    void AcceptTerms(Play& play)
    {
        play.RunFor(0.5f);
        ASSERT_TRUE(AsksForTerms());
        tappedAt = Clock::RealTime();
        play.PressKey(Key::Return);
    }
    bool WaitForLoading(Play& play)
    {
        return play.WaitUntil([this] { return isLoading; }, 60);
    }

    Log::Capture log;
    bool isLoading = false;
    double tappedAt = 0, loadedAt = 0;
    std::vector<std::string> steps;
    const Play::Save newcomer{{"FirstStart", {}}};
};

}

TEST(StoredSettings, ReadAsTheirKindAndWithoutAValueAsTheirDefault)
{
    using namespace QorPlayerPref;
    Prefs::DeleteAll();
    EXPECT_TRUE(IsFirstStart.Get());
    EXPECT_FALSE(IsFirstReopen.Get());
    EXPECT_EQ(DriverName.Get(), "");
    Prefs::SetInt("PostProcessing", 2);
    EXPECT_FALSE(PostProcessing.Get()) << "only 1 is true";
    SetInt(-1, "GameplayType");
    EXPECT_EQ(CurrentGameplayType.Get(), GameplayType::MegaRamp);

    Clock::DriveByHand(639'170'712'000'000'000);
    RememberCreationTime();
    Clock::MoveByHand(60);
    RememberCreationTime();
    EXPECT_EQ(CreationTime(), 639'170'712'000'000'000);
}

TEST_F(Startup, BringsANewcomerInThoughServicesAreSilent)
{
    const std::pair<const char*, int32_t> written[] = {
        {"TrafficEnabled", 1},       {"graphicsQuality", 2}, {"GameFps", 30},
        {"FirstStart", 0},           {"Money", 36000},       {"Gems", 50},
        {"FreeNegociations", 1},     {"FreeTowing", 1},      {"PostProcessing", 1},
        {"YardCleanupPending", 1},   {"Antialising", 0},     {"session_number", 1},
        {"StartingMoneyComplete", 1}};
    for (const bool isCloudThere : {true, false}) {
        SCOPED_TRACE(isCloudThere);
        isLoading = false;
        AnswerAll({.outcome = Service::Outcome::Silence});
        if (isCloudThere)
            Service::SetAnswer("cloud.check", {});
        FirebaseDispatch::Instance().StartAnew();
        Play play("FirstStartScene", newcomer);
        AcceptTerms(play);
        ASSERT_TRUE(WaitForLoading(play));
        EXPECT_LE(loadedAt - tappedAt, 31);
        EXPECT_TRUE(
            log.Contains("QorInit: the ads did not answer in 15 s, starting the game without waiting"));
        for (const auto& [key, value] : written)
            EXPECT_EQ(Prefs::GetInt(key, -1), value) << key;
        EXPECT_EQ(Prefs::GetText("drivername"), "DEALER 26");
        EXPECT_FLOAT_EQ(Prefs::GetFloat("Sensitivity"), 1.6f);
    }
}

TEST_F(Startup, GoesOnPastServicesThatFail)
{
    for (const Service::Answer& answer :
         {Service::Answer{.outcome = Service::Outcome::Throw, .message = "Broken"},
          Service::Answer{
              .outcome = Service::Outcome::Failure, .message = "No network", .isOnWorker = true}}) {
        isLoading = false;
        Service::ForgetAnswers();
        AnswerAll(answer);
        FirebaseDispatch::Instance().StartAnew();
        Play play("FirstStartScene");
        EXPECT_TRUE(WaitForLoading(play)) << answer.message;
        EXPECT_TRUE(log.Contains("The dependency check failed: " + answer.message));
    }
}

TEST_F(Startup, LetsWhoHasPlayedBeforeInAtOnce)
{
    Play play("FirstStartScene", {{"session_number", 4}, {"Money", 77}, {"isMultiplayer", 1}});
    ASSERT_TRUE(WaitForLoading(play));
    EXPECT_LT(loadedAt, 2);
    EXPECT_FALSE(AsksForTerms());
    const std::pair<const char*, int32_t> written[] = {{"session_number", 5},
                                                       {"Money", 77},
                                                       {"isMultiplayer", 0},
                                                       {"FirstReopen", 1},
                                                       {"showStarterPacks", 1}};
    for (const auto& [key, value] : written)
        EXPECT_EQ(Prefs::GetInt(key, -1), value) << key;
}

TEST_F(Startup, GivesANewcomerWhatThePublisherHasSet)
{
    Play play("FirstStartScene", newcomer);
    std::ofstream(Service::Folder() / "remote_console.txt")
        << "StartingMoney 50000\nStartingGems 3000000000\n";
    AcceptTerms(play);
    ASSERT_TRUE(WaitForLoading(play));
    EXPECT_EQ(Prefs::GetInt("Money"), 50000);
    EXPECT_EQ(Prefs::GetInt("Gems"), 50) << "no balance can hold that much";
    EXPECT_TRUE(log.Contains("amount=50000 balance=50000 category=remote_config item=starting_money"));
}

TEST_F(Startup, KeepsWhatCameTooLateForTheNextLaunch)
{
    Service::SetAnswer("config.fetch", {.delay = 5});
    Play play("FirstStartScene");
    std::ofstream(Service::Folder() / "remote_console.txt") << "GemRewardOption 2\n";
    ASSERT_TRUE(WaitForLoading(play));
    EXPECT_TRUE(log.Contains("Fetch still running after 4 s"));
    play.RunFor(3);
    EXPECT_EQ(FirebaseDispatch::Instance().GetGemRewardOption(), 0);
    const Service::Task activation = RemoteConfig::Activate(); // as the next launch does first
    ASSERT_TRUE(play.WaitUntil([&] { return activation.IsDone(); }, 1));
    EXPECT_EQ(FirebaseDispatch::Instance().GetGemRewardOption(), 2);
}

TEST_F(Startup, GivesTheSecondEconomysNewcomerItsOwnStart)
{
    Play play("FirstStartScene", {{"FirstStart", {}}, {"EconomyVariant", "v2"}});
    AcceptTerms(play);
    ASSERT_TRUE(WaitForLoading(play));
    EXPECT_EQ(Prefs::GetInt("PlayerLevel"), 1);
    EXPECT_EQ(Prefs::GetInt("FreeTowing", -1), 0);
    EXPECT_NE(Prefs::GetInt("Money"), 36000);
    EXPECT_EQ(Prefs::GetInt("StartingMoneyComplete"), 1);
}

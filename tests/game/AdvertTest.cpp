// Adverts from the wish to the reward, with networks that answer as a test wants.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "packages/adverts/AdvertBanner.h"
#include "packages/adverts/AdvertScreen.h"
#include "packages/adverts/ConsentForm.h"
#include "packages/adverts/ConsentRegion.h"
#include "packages/adverts/ConsentService.h"
#include "packages/adverts/ImmersiveAdvert.h"
#include "packages/cloud/RemoteConfig.h"
#include "packages/device/Device.h"
#include "packages/services/ServicePanel.h"
#include "play/Play.h"
#include "startup/Ads/AdsManager.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryCore.h"
#include "ui/loading/DPLoadScreen.h"

#include <gtest/gtest.h>

namespace {

class Adverts : public testing::Test {
protected:
    Adverts()
    {
        Device::Pretend({.country = "US"});
        QorSegmentation::StartAnew();
        RemoteConfig::ForgetAll();
    }

    void Start()
    {
        TelemetryCore::FirebaseReady();
        AdsManager::Instance().InitAds();
        play.RunFor(2);
    }
    void AskForReward()
    {
        answers.clear();
        Telemetry::NextRewardedPlacement = "svc_repair";
        AdsManager::Instance().ShowRewarded(AdsManager::RewardAdType::Gameplay,
                                            [this](bool isEarned) { answers.push_back(isEarned); });
        play.RunFor(0.2f);
    }
    std::string Stages() const // of rewarded adverts
    {
        std::string stages;
        for (const Log::Line& line : log.Lines())
            if (const size_t at = line.message.find("rewarded_ad stage="); at != std::string::npos)
                stages += line.message.substr(at + 18, line.message.find(' ', at + 18) - at - 18) + " ";
        return stages;
    }

    Log::Capture log;
    Play play{"Street"};
    std::vector<bool> answers;
};

}

TEST_F(Adverts, PayTheirRewardOnlyToWhoeverWatchesToTheEnd)
{
    AskForReward();
    EXPECT_EQ(answers, std::vector{false}) << "before any network has started";
    Start();

    AskForReward();
    ASSERT_TRUE(AdvertScreen::IsOpen());
    const double gameTime = Clock::GameTime();
    play.RunFor(4);
    EXPECT_EQ(Clock::GameTime(), gameTime) << "the game goes on behind the advert";
    EXPECT_TRUE(play.Press("Close"));
    play.RunFor(2);
    EXPECT_FALSE(AdvertScreen::IsOpen());
    EXPECT_TRUE(answers.empty());
    EXPECT_GT(Clock::GameTime(), gameTime);
    EXPECT_EQ(QorSegmentation::CurrentStatus(), QorSegmentation::Status::Bronze);

    AskForReward();
    play.RunFor(6);
    EXPECT_EQ(answers, std::vector{true});
    EXPECT_TRUE(play.Press("Close"));
    play.RunFor(1);
    EXPECT_EQ(answers, std::vector{true});
    EXPECT_EQ(QorSegmentation::CurrentStatus(), QorSegmentation::Status::Silver);
    EXPECT_EQ(Stages(), "request not_ready request shown closed_no_reward request shown rewarded ");
}

TEST_F(Adverts, TryTheNextFloorAndLaterAllAgain)
{
    Service::SetAnswer("adverts.load/main/high/rewarded", {Service::Outcome::Failure, 3, "No fill"});
    Start();
    EXPECT_TRUE(AdsManager::Instance().CanShowRewardAd());
    EXPECT_TRUE(log.Contains("Request Reward AD with floor medium"));
    EXPECT_FALSE(log.Contains("Request Reward AD with floor low"));

    Service::SetAnswer("adverts.load", {Service::Outcome::Failure, 3, "No fill"});
    Service::SetAnswer("adverts.show", {Service::Outcome::Failure, 1, "Broken"});
    AskForReward();
    EXPECT_TRUE(answers.empty());
    EXPECT_TRUE(log.Contains("rewarded ad retry 1 in 2 seconds."));
    Service::ForgetAnswers();
    play.RunFor(3);
    EXPECT_TRUE(AdsManager::Instance().CanShowRewardAd());
    EXPECT_EQ(Stages(), "request show_failed ");
}

TEST_F(Adverts, ComeAgainAfterANetworkThatThrew)
{
    Start();
    Service::SetAnswer("adverts.load", {.outcome = Service::Outcome::Throw});
    Service::SetAnswer("adverts.show", {.outcome = Service::Outcome::Throw});
    AskForReward();
    AdsManager::Instance().ShowInterstitial([this](bool isShown) { answers.push_back(isShown); });
    play.RunFor(0.2f);
    EXPECT_EQ(answers, std::vector{false}) << "or whoever waits for the end of an advert waits for ever";
    Service::ForgetAnswers();
    play.RunFor(5);
    EXPECT_TRUE(AdsManager::Instance().CanShowRewardAd());
    EXPECT_TRUE(AdsManager::Instance().CanShowInterstitialAd());
}

TEST_F(Adverts, LetThePlayerGoOnOncePastANetworkThatAnswersLateOrNever)
{
    Start();
    for (const Service::Answer& tooLate :
         {Service::Answer{.delay = 8}, Service::Answer{.outcome = Service::Outcome::Silence}}) {
        Service::SetAnswer("adverts.show", tooLate);
        answers.clear();
        AdsManager::Instance().ShowInterstitial([this](bool isShown) { answers.push_back(isShown); });
        play.RunFor(7);
        EXPECT_EQ(answers, std::vector{false});
        play.RunFor(2);
        EXPECT_EQ(play.Press("Close"), tooLate.delay > 0);
        play.RunFor(5);
        EXPECT_EQ(answers, std::vector{false});
    }
}

TEST_F(Adverts, ShareTheScreenWithWhateverElseServicesOpen)
{
    Start();
    Input::SetCursor(CursorMode::Locked);
    ConsentForm::Open({});
    AskForReward();
    play.RunFor(6);
    EXPECT_EQ(answers, std::vector{true}) << "the countdown rests with the game";
    EXPECT_TRUE(play.Press("Close"));
    EXPECT_TRUE(Loop::IsFrozen());
    EXPECT_EQ(Input::Cursor(), CursorMode::Free) << "which the form still needs";
    EXPECT_TRUE(play.Press("Answer"));
    EXPECT_FALSE(Loop::IsFrozen());
    EXPECT_EQ(Input::Cursor(), CursorMode::Locked);
}

TEST_F(Adverts, ComeBetweenTwoThingsOnlyNowAndThenAndNeverForWhoHasPaid)
{
    Start();
    const auto ask = [this] {
        answers.clear();
        QorSegmentation::ShowInterstitialAdIfNeeded([this](bool isShown) { answers.push_back(isShown); },
                                                    "int_pause");
        play.RunFor(0.2f);
        play.Press("Close");
        play.RunFor(1);
        return answers;
    };
    EXPECT_EQ(ask(), std::vector{true});
    EXPECT_EQ(ask(), std::vector{false});
    EXPECT_TRUE(log.Contains("placement=int_pause result=cooldown"));
    play.SetFrame(1);
    play.RunFor(301);
    EXPECT_EQ(ask(), std::vector{true});
    play.RunFor(301);
    QorSegmentation::LogAction(QorSegmentation::UserAction::Purchase);
    EXPECT_EQ(ask(), std::vector{false});
    EXPECT_TRUE(log.Contains("result=blocked_segment"));
    Prefs::SetInt("RemoveAds", 0);
    EXPECT_EQ(ask(), std::vector{false});
    EXPECT_TRUE(log.Contains("result=blocked_removeads"));
}

TEST_F(Adverts, TakeNobodyBackWhoHasLeftWithoutWaitingForThem)
{
    Start();
    Service::SetAnswer("adverts.show", {.outcome = Service::Outcome::Silence});
    DPLoadScreen::Instance().LeaveFor("Speedway");
    play.RunFor(1);
    DPLoadScreen::Instance().LeaveFor("DrivingGround"); // for which there is no advert
    play.RunFor(10);
    EXPECT_EQ(Scene::Active()->Name(), "DrivingGround");
}

// --- consent -----------------------------------------------------------------------------------------------

TEST(Consent, IsNeededWhereAnyCountryOfTheDeviceWantsIt)
{
    const struct {
        std::vector<std::string> countries;
        bool isNeeded, isSurelyOutside;
    } cases[] = {{{"DE", "DE", "US"}, true, false},
                 {{"US"}, false, true},
                 {{"uk"}, true, false},
                 {{}, false, false},
                 {{""}, false, false}};
    for (const auto& each : cases) {
        EXPECT_EQ(ConsentRegion::NeedsConsent(each.countries), each.isNeeded);
        EXPECT_EQ(ConsentRegion::SurelyOutside(each.countries), each.isSurelyOutside);
    }
    EXPECT_EQ(ConsentRegion::Clean(" gb "), "GB");
}

TEST_F(Adverts, WaitForConsentWhereItIsNeeded)
{
    Device::Pretend({.country = "DE"});
    int finished = 0;
    AdsManager::Instance().AddFinishedInit([&finished] { ++finished; });
    Start();
    EXPECT_EQ(finished, 0) << "the form is still open";
    EXPECT_TRUE(play.Press("Answer")); // the first button refuses
    play.RunFor(2);
    EXPECT_EQ(finished, 1);
    EXPECT_TRUE(AdsManager::Instance().CanShowRewardAd());
    EXPECT_TRUE(log.Contains("consent_ads=denied"));
    Device::Pretend({.country = "US"}); // on a journey
    ConsentService::Update([](const Service::Failure*) {});
    play.RunFor(1);
    ConsentService::StartAnew();
    EXPECT_TRUE(ConsentService::CanRequestAds()) << "nobody is asked twice";
    EXPECT_EQ(ConsentService::CurrentStatus(), ConsentService::Status::Refused);
}

TEST_F(Adverts, StartWithoutAnAnswerOnlyWhereNoConsentIsNeeded)
{
    Service::SetAnswer("consent.update",
                       {.outcome = Service::Outcome::Failure, .message = "No network", .isOnWorker = true});
    Start();
    EXPECT_TRUE(AdsManager::Instance().CanShowRewardAd());
    EXPECT_TRUE(log.Contains("consent_ads=fallback_non_eea"));
}

TEST_F(Adverts, DontAskAgainOfThemselvesWhoeverHasRefused)
{
    Device::Pretend({.country = "FR"});
    Service::SetAnswer("consent.update", {.outcome = Service::Outcome::Failure, .message = "No network"});
    Start();
    Service::ForgetAnswers();
    AskForReward(); // before the next try is due
    EXPECT_TRUE(play.Press("Answer"));
    play.RunFor(10);
    EXPECT_FALSE(Find::Object("Consent"));
}

TEST_F(Adverts, AskForConsentAgainWhenThatHasFailed)
{
    Device::Pretend({.country = "FR"});
    Service::SetAnswer("consent.update", {.outcome = Service::Outcome::Failure, .message = "No network"});
    Start();
    EXPECT_TRUE(log.Contains("Consent retry 1 in 5 seconds."));
    play.SetFrame(1);
    play.RunFor(700);
    EXPECT_TRUE(log.Contains("Consent retry 8 in 120 seconds."));
    EXPECT_FALSE(log.Contains("Consent retry 9"));
}

// --- the other network, and the other formats --------------------------------------------------------------

TEST_F(Adverts, ComeFromTheOtherNetworkWhereThePublisherWantsIt)
{
    RemoteConfig::Receive("admob_balancer", "0");
    Service::SetAnswer("mediation.load", {Service::Outcome::Failure, 3, "No fill"});
    Start();
    AskForReward();
    EXPECT_EQ(answers, std::vector{false});
    Service::ForgetAnswers();
    play.RunFor(5); // it tries again by itself
    std::vector<bool> answersToHasty;
    AskForReward();
    AdsManager::Instance().ShowRewarded(AdsManager::RewardAdType::Gameplay, [&answersToHasty](bool isEarned) {
        answersToHasty.push_back(isEarned);
    });
    EXPECT_EQ(answersToHasty, std::vector{false});
    EXPECT_TRUE(AdvertScreen::IsOpen());
    play.RunFor(6);
    EXPECT_EQ(answers, std::vector{true});
    EXPECT_TRUE(play.Press("Close"));
    play.RunFor(2);

    Service::SetAnswer("mediation.show", {Service::Outcome::Failure, 1, "Broken"});
    AskForReward();
    EXPECT_EQ(answers, std::vector{false});
    EXPECT_EQ(Stages(), "request not_ready request shown request not_ready rewarded request show_failed ");
    EXPECT_TRUE(log.Contains("ad_stack=max"));
}

TEST_F(Adverts, HaveABannerFromTheFirstFloorThatHasOne)
{
    Service::SetAnswer("adverts.load/main/high/banner", {Service::Outcome::Failure, 3, "No fill"});
    Start();
    std::vector<bool> seen;
    QorSegmentation::ApplyIfNeeded(QorSegmentation::SgmAction::ShowBannerAd, {},
                                   [&seen](bool isShown) { seen.push_back(isShown); });
    play.RunFor(2);
    EXPECT_EQ(seen, std::vector{true});
    EXPECT_EQ(Find::All<AdvertBanner>().size(), 1u);

    AdsManager::Instance().ShowAppOpenAdIfAvailable();
    play.RunFor(0.5f);
    EXPECT_FALSE(AdvertScreen::IsOpen()) << "over the banner";
    EXPECT_TRUE(log.Contains("Not showing App Open.FalseTrueFalseFalse"));
    AdsManager::Instance().DestroyBannerTop();
    AdsManager::Instance().DestroyBannerTop();
    EXPECT_TRUE(Find::All<AdvertBanner>().empty());
    for (int i = 0; i < 2; ++i) {
        AdsManager::Instance().ShowAppOpenAdConditionally();
        play.RunFor(0.5f);
        EXPECT_TRUE(AdvertScreen::IsOpen());
        EXPECT_TRUE(play.Press("Close"));
        play.RunFor(1);
    }
}

TEST_F(Adverts, InTownAreLoadedAnewOnceSomebodyHasSeenThem)
{
    const std::string unit = "adverts.load/main/automatic/board/garage";
    Service::SetAnswer(unit, {.outcome = Service::Outcome::Failure, .message = "No fill"});
    Start();
    play.RunFor(4);
    for (const char* wait : {"in 1 second.", "in 2 seconds.", "in 4 seconds."})
        EXPECT_TRUE(log.Contains(wait)) << wait;
    Service::SetAnswer(unit, {.delay = 1});
    const auto find = [] { return AdsManager::Instance().GetImmersiveInGameAd(IIGAdPlacement::Garage); };
    play.RunFor(8);
    ASSERT_TRUE(find());

    ImmersiveAdvert* seen = find();
    const SceneObject& eyes = Camera::Main()->Object();
    seen->Object().SetPosition(eyes.Position() + eyes.Forward() * 5.0f);
    seen->sheets = {SceneObject::Create("Sheet")};
    seen->Click();
    play.RunFor(0.2f);
    EXPECT_TRUE(log.Contains("Immersive in-game ad clicked."));
    EXPECT_TRUE(log.Contains("Immersive in-game ad paid 1000 USD."));
    EXPECT_FALSE(find());
    EXPECT_TRUE(log.Contains("No ad config found for placement: Garage"));
    play.RunFor(1.2f);
    EXPECT_TRUE(find() && find() != seen);
}

// --- what a developer chooses ------------------------------------------------------------------------------

TEST_F(Adverts, AnswerAsADeveloperHasChosenAlsoInTheNextLaunch)
{
    Start();
    AdsManager::OpenAdInspector();
    play.RunFor(0.5f);
    const auto panel = Find::First<ServicePanel>();
    ASSERT_TRUE(panel);
    const auto click = [&panel](std::string_view operation) {
        for (Label* label : panel->Object().GetAllBelow<Label>())
            if (label->Text() == operation)
                label->Object().Parent()->Get<Button>()->Press();
    };
    click("adverts.show"); // late
    click("adverts.show"); // failing
    click("consent.update");
    panel->Close();
    play.RunFor(0.2f);
    AskForReward();
    EXPECT_EQ(Stages(), "request show_failed ");

    Service::ForgetAnswers();
    Service::ReadAnswers();
    EXPECT_EQ(Service::AnswerTo("adverts.show").outcome, Service::Outcome::Failure);
    EXPECT_EQ(Service::AnswerTo("consent.update").delay, 20);
}

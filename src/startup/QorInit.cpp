/*
 * Carries a launch from the first scene to gameplay as a chain in which each stage starts the
 * next: display settings and session count, terms, cloud services, adverts, economy, then the
 * gameplay scene. The advert stage can end by its callback or by its timeout, and setupStarted
 * lets just the first of them through. IsFirstStart picks the branch twice, for the terms and for
 * StartFirst, which clears it; a launch that ends before then is a first one again.
 */
#include "startup/QorInit.h"

#include "economy/EconomyProfileV2.h"
#include "engine/core/Build.h"
#include "engine/core/Clock.h"
#include "engine/core/Dispatcher.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/render/Quality.h"
#include "packages/device/Device.h"
#include "player/yard/YardCleanupObjective.h"
#include "startup/Ads/AdsManager.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/AndroidHelper.h"
#include "startup/FirebaseDispatch.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "store/FreeRewards.h"
#include "ui/loading/DPLoadScreen.h"
#include "ui/panels/Popup_Panel.h"
#include "world/FullScreen.h"
#include "world/GameFrameRate.h"

#include <utility>

KIND(QorInit, Component)
{
    FIELD(Terms_Canvas);
    OPERATION(StartFirst);
}

// A step that fails is told, and the next one follows.
template <class Step>
static void Try(const char* name, Step step)
{
    // Catches what is not a std::exception too, and hands it to the log as an exception_ptr.
    try {
        step();
    } catch (...) {
        Log::Exception(name, std::current_exception());
    }
}

void QorInit::OnStarted()
{
    FullScreen::Restore();
    GameFrameRate::Apply();
    // The stored quality is one above the engine's level: 2 becomes level 1. With nothing stored
    // the level is left alone until StartFirst chooses one.
    if (QorPlayerPref::GraphicsQuality.Exists())
        Quality::SetLevel(QorPlayerPref::GraphicsQuality.Get() - 1);
    // Has to precede CreationTime() below, which on a first launch would find nothing stored and
    // answer with the current time.
    QorPlayerPref::RememberCreationTime();
    QorPlayerPref::SessionNumber.Set(QorPlayerPref::SessionNumber.Get() + 1);
    Telemetry::SessionStarted();
    DisableLogOnRelease();
    FirebaseDispatch& cloud = FirebaseDispatch::Instance();
    Try("QorInit.InitFacebook", [&cloud] { cloud.InitFacebook(); });
    cloud.PrepareApp();
    Log::Info("Creation Time {}", Clock::DateText(QorPlayerPref::CreationTime()));
    // The task may run after this component is gone, so it holds a Ref and tests it first.
    Dispatcher::RunOnMainThread([self = Ref(this)] {
        if (self)
            self->CheckTerms();
    });
}

void QorInit::OnDestroyed()
{
    // Zero means that InitAds was not reached and there is no handler to take back.
    if (adsHandler)
        AdsManager::Instance().RemoveFinishedInit(adsHandler);
}

void QorInit::DisableLogOnRelease()
{
    Log::SetOutput(Build::IsDevelopment);
}

// A returning player, or a scene without the panel, goes straight to the services. Otherwise the
// chain rests here until the tap; this wait has no time limit.
void QorInit::CheckTerms()
{
    if (!QorPlayerPref::IsFirstStart.Get() || !Terms_Canvas) {
        StartRoutine(InitFirebase());
        return;
    }
    Terms_Canvas->onTap = [this] {
        Terms_Canvas->onTap = nullptr; // it can still be tapped while it fades
        Telemetry::OnboardingStep("terms_accepted");
        Terms_Canvas->Hide(true, [this] { StartRoutine(InitFirebase()); });
    };
    Terms_Canvas->Show();
}

// Without a successful initialisation the fetch is skipped, and a fetch that throws a
// std::exception is logged. Both ways lead on to InitAds, and the getters in FirebaseDispatch then
// answer with their fallbacks where no value is there.
Routine QorInit::InitFirebase()
{
    Try("QorInit.RequestNotificationPermission", &AndroidHelper::RequestNotificationPermissionIfNeeded);
    co_await FirebaseDispatch::InitFirebase();
    if (FirebaseDispatch::Instance().IsInitialized()) {
        try {
            co_await FirebaseDispatch::FetchDataAsync();
        } catch (const std::exception& exception) {
            Log::Error("Remote Config fetch failed: {}", exception.what());
        }
    }
    InitAds();
}

// --- adverts -----------------------------------------------------------------------------------------------

void QorInit::InitAds()
{
    AdsManager& ads = AdsManager::Instance();
    // Registered before ads.InitAds() so that a quick answer is not missed. The hop to the main
    // thread makes OnFinishedInitAds run there whichever thread the answer comes on.
    adsHandler = ads.AddFinishedInit([self = Ref(this)] {
        Dispatcher::RunOnMainThread([self] {
            if (self)
                self->OnFinishedInitAds();
        });
    });
    ads.InitAds();
    adsTimeout = StartRoutine(AdsInitTimedOut());
}

Routine QorInit::AdsInitTimedOut()
{
    // Real time, since the game's time scale is not set to 1 until SetupFlow.
    co_await Wait::RealSeconds{AdsInitTimeout};
    Log::Warning("QorInit: the ads did not answer in {} s, starting the game without waiting",
                 AdsInitTimeout);
    OnFinishedInitAds();
}

void QorInit::OnFinishedInitAds()
{
    // exchange gives back the old value: false for the first caller, who goes on, and true for a
    // later one. If the timeout fires at 15 s and the ads answer at 16 s, the second call ends
    // here and the setup is not run twice.
    if (std::exchange(setupStarted, true))
        return;
    adsTimeout.Stop();
    Setup();
}

// --- the player --------------------------------------------------------------------------------------------

void QorInit::Setup()
{
    Try("QorSegmentation.Init", &QorSegmentation::Init);
    SetupFlow();
}

void QorInit::SetupFlow()
{
    Clock::SetScale(1);
    // Must come before StartFirst, which asks IsV2, and while IsFirstStart still tells a new
    // player from a returning one.
    Try("EconomyService.Resolve", [] { EconomyService::Resolve(QorPlayerPref::IsFirstStart.Get()); });
    if (QorPlayerPref::IsFirstStart.Get()) {
        CallLater(&QorInit::StartFirst, 1);
        return;
    }
    QorPlayerPref::IsMultiplayer.Set(false);
    QorPlayerPref::IsFirstReopen.Set(true);
    Progress::AwaitsOffers.Set(1);
    // On later launches this changes a balance just where its done key is missing, as StartFirst
    // sets those keys at its end.
    FirebaseDispatch::Instance().ApplyRemoteStartValues();
    LoadGameplay();
}

// Writes what a new player begins with: the common defaults first, then the V2 profile or the
// remote values over them, so the order of these two parts matters. Everything is saved before the
// gameplay scene is loaded.
void QorInit::StartFirst()
{
    constexpr int32_t MemoryForGoodGraphics = 4100; // megabytes, or more than that
    using namespace QorPlayerPref;
    // The comparison is strict: a device that reports 4096 MB gets stored quality 1 and level 0,
    // one with 6000 MB gets 2 and 1.
    const bool isStrong = Device::Known().memoryMegabytes > MemoryForGoodGraphics;
    TrafficEnabled.Set(true);
    GraphicsQuality.Set(isStrong ? 2 : 1);
    Quality::SetLevel(isStrong ? 1 : 0);
    GameFps.Set(30);
    GameFrameRate::Apply();
    IsFirstStart.Set(false);
    DriverName.Set(Defaults::StartingDriverName);
    Money.Set(Defaults::StartingMoney);
    Gems.Set(Defaults::StartingGems);
    const bool isV2 = EconomyService::IsV2();
    // Under V2 the seed is reported by ApplyV2StartValues with its own amounts; reporting here as
    // well would count it twice.
    if (!isV2) {
        const EconReason seed{.category = "seed"};
        Telemetry::EconomyTxn("coins", "source", Defaults::StartingMoney, Defaults::StartingMoney, seed);
        Telemetry::EconomyTxn("gems", "source", Defaults::StartingGems, Defaults::StartingGems, seed);
    }
    Experience.Set(Defaults::StartingExperience);
    CurrentGameplayType.Set(GameplayType::Dealership);
    if (!isV2)
        YardCleanupObjective::Start();
    for (const auto& pass : {FreeNegociations, FreeInspections, FreeTowing})
        pass.Set(1);
    CurrentSelectedCar.Set(0);
    ControllerType.Set(0);
    Sensitivity.Set(Defaults::StartingSensitivity);
    GradualGas.Set(false);
    PostProcessing.Set(true);
    MotionBlur.Set(true);
    Antialiasing.Set(false);
    IsMultiplayer.Set(false);
    ComesFromMulti.Set(false);
    CountAds.Set(0);

    if (isV2)
        ApplyV2StartValues();
    else
        FirebaseDispatch::Instance().ApplyRemoteStartValues();
    // Closed under both economies, whether or not a remote value came. Otherwise a value fetched
    // on a later launch would overwrite a balance the player has since earned or spent.
    FirebaseDispatch::Instance().CloseRemoteStartValues();
    Prefs::Save();
    LoadGameplay();
}

// Replaces the money, gems and experience that StartFirst has just set, so it has to run after
// them and after EconomyService::Resolve. CelebratedLevel is set to 1, the same as the starting
// level.
void QorInit::ApplyV2StartValues()
{
    const auto& start = EconomyService::Profile().start;
    QorPlayerPref::Money.Set(start.coins);
    QorPlayerPref::Gems.Set(start.gems);
    QorPlayerPref::Experience.Set(0);
    Progress::SetLevel(QorPlayerPref::Defaults::StartingLevel);
    Progress::CelebratedLevel.Set(1);
    Progress::Day.Set(0);
    for (const auto& [name, kind] : EnumNames<FreeKind>::list)
        Prefs::SetInt(FreeRewards::Key(kind), 0);
    const EconReason seed{.category = "seed", .item = "econ_v2"};
    Telemetry::EconomyTxn("coins", "source", start.coins, start.coins, seed);
    Telemetry::EconomyTxn("gems", "source", start.gems, start.gems, seed);
}

void QorInit::LoadGameplay()
{
    Telemetry::GameplayLoadStarted();
    DPLoadScreen::Instance().LoadLevel("Gameplay", false, "LoadScreen");
}

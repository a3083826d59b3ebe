#include "ui/loading/DPLoadScreen.h"

#include "base/Rounding.h"
#include "engine/audio/Audio.h"
#include "engine/content/BackgroundLoad.h"
#include "engine/content/Scenes.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/render/Renderer.h"
#include "engine/render/Uploads.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "startup/Ads/QorSegmentation.h"
#include "ui/loading/LoadingScreenFX.h"

#include <optional>

KIND(DPLoadScreen, Component)
{
    FIELD(MinimumScreenSeconds);
    FIELD(HoldTimeoutSeconds);
}

Ref<DPLoadScreen> DPLoadScreen::instance;
std::function<void(const std::string&)> DPLoadScreen::Trace;
int32_t DPLoadScreen::holds = 0;
float DPLoadScreen::holdProgress = 0;

namespace {

constexpr int AboveAllOthers = 32000;
constexpr float FullBarSeconds = 0.45f;
constexpr float FadeSeconds = 0.3f;

// A scene on its way that can't enter any more once its load was cut short.
struct HeldLoad {
    SceneLoad load;

    explicit HeldLoad(const std::string& name) : load(Scenes::LoadInBackground(name)) { load.HoldBack(); }
    ~HeldLoad() { load.HoldBack(); }
    HeldLoad(const HeldLoad&) = delete;
    HeldLoad& operator=(const HeldLoad&) = delete;
};

template <class... Parts>
void Tell(fmt::format_string<Parts...> format, Parts&&... parts)
{
    if (DPLoadScreen::Trace)
        DPLoadScreen::Trace(fmt::format(format, std::forward<Parts>(parts)...));
}

int32_t Rounded(float value)
{
    return SaturateToInt32(RoundHalfToEven(value));
}

std::string_view NameOr(std::string_view who)
{
    return who.empty() ? "?" : who;
}

}

DPLoadScreen& DPLoadScreen::Instance()
{
    if (!instance) {
        SceneObject* object = SceneObject::Create("_DPLoadScreen");
        object->KeepAcrossScenes();
        instance = object->Add<DPLoadScreen>();
    }
    return *instance;
}

// --- holds -------------------------------------------------------------------------------------------------

void DPLoadScreen::BeginHold(std::string_view who)
{
    ++holds;
    Tell("hold + {} ({} open)", NameOr(who), holds);
}

void DPLoadScreen::EndHold(std::string_view who)
{
    holds = std::max(holds - 1, 0);
    Tell("hold - {} ({} open)", NameOr(who), holds);
}

void DPLoadScreen::ReportHold(float newProgress)
{
    holdProgress = std::clamp(newProgress, 0.0f, 1.0f);
}

// --- loading -----------------------------------------------------------------------------------------------

void DPLoadScreen::LoadLevel(const std::string& levelName, const std::string& customLoadScene)
{
    StopAllRoutines();
    StartRoutine(Load(levelName, customLoadScene));
}

void DPLoadScreen::LoadLevel(const std::string& levelName, bool /*isAsked*/,
                             const std::string& customLoadScene)
{
    LoadLevel(levelName, customLoadScene);
}

// Whoever has found another way out while the advert was awaited isn't called back.
void DPLoadScreen::LeaveFor(const std::string& levelName)
{
    QorSegmentation::ShowInterstitialAdIfNeeded([this, levelName, left = Ref(Scene::Active())](bool) {
        if (left)
            LoadLevel(levelName, "LoadScreen");
    });
}

Routine DPLoadScreen::Load(std::string levelName, std::string loadScene)
{
    isLoading = true;
    progress = 0;
    holds = 0;
    holdProgress = 0;
    OnStartWaitingEventToActivateScene.Clear();
    if (carried)
        carried->Destroy();
    Scenes::Load(loadScene);
    co_await Wait::Frame();
    Uploads::Finish(); // the loading screen comes up whole
    co_await Wait::Frame();

    std::optional<LoadingPriorityRequest> priority(LoadingPriority::High);
    hasEntered = false;
    co_await Read(levelName, loadScene);
    // The loading screen would stay for ever.
    for (const char* instead : {"MainMenuScene", "Gameplay"})
        if (!hasEntered && levelName != instead)
            co_await Read(instead, loadScene);
    co_await Wait::Frame();
    co_await Wait::Frame();

    std::optional<Renderer::Cover> cover;
    if (carried)
        cover.emplace();
    const double begin = Clock::UnscaledTime();
    while (holds > 0 && Clock::UnscaledTime() - begin < HoldTimeoutSeconds) {
        progress = Rounded(SceneShare + (100 - SceneShare) * holdProgress);
        co_await Wait::Frame();
    }
    if (holds > 0)
        Log::Warning("DPLoadScreen: gave up waiting for {} hold(s) of {}", holds, levelName);
    Tell("holds released, bar runs to 100%");
    priority.reset();
    cover.reset(); // the first picture takes longer, and the full bar hides that
    progress = 100;
    co_await Wait::RealSeconds{FullBarSeconds};
    co_await FadeOutCarried(FadeSeconds);
    isLoading = false;
    Tell("loading screen gone");
}

Routine DPLoadScreen::Read(std::string levelName, std::string loadScene)
{
    const double begin = Clock::UnscaledTime();
    Tell("loading screen up, reading {}", levelName);
    HeldLoad scene(levelName);
    while (!scene.load.IsReady() && !scene.load.IsDone()) {
        progress = Rounded(SceneShare * std::clamp(scene.load.Progress() / 0.9f, 0.0f, 1.0f));
        co_await Wait::Frame();
    }
    if (scene.load.IsDone()) {
        Log::Error("DPLoadScreen: {} can't be loaded: {}", levelName, scene.load.Failure());
        co_return;
    }
    progress = Rounded(SceneShare);
    Tell("{} read (90%), waiting for activation", levelName);
    OnStartWaitingEventToActivateScene.Raise();
    while (Clock::UnscaledTime() - begin < MinimumScreenSeconds)
        co_await Wait::Frame();

    CarryCanvas(loadScene);
    Tell("{} is being activated", levelName);
    // It may have been left in a pause.
    Clock::SetScale(1);
    Audio::SetListenerVolume(1);
    scene.load.LetIn();
    co_await Wait::For(scene.load);
    Tell("{} activated", levelName);
    OnStartWaitingEventToActivateScene.Clear();
    hasEntered = true;
}

void DPLoadScreen::CarryCanvas(const std::string& loadScene)
{
    const Scene* scene = Scene::Find(loadScene);
    if (!scene)
        return;
    const auto root = std::ranges::find_if(
        scene->Roots(), [](const SceneObject* each) { return each->Get<Canvas>() != nullptr; });
    if (root == scene->Roots().end())
        return;
    carried = *root;
    const auto canvas = carried->Get<Canvas>();
    canvas->place = CanvasPlace::Screen;
    canvas->order = AboveAllOthers;
    canvas->takesTouches = true;
    if (const auto cover = carried->GetBelow<Graphic>())
        cover->takesTouches = true;
    carried->KeepAcrossScenes();
}

Routine DPLoadScreen::FadeOutCarried(float seconds)
{
    if (!carried)
        co_return;
    const Ref<CanvasGroup> group = carried->GetOrAdd<CanvasGroup>();
    group->blocksTouches = false;
    for (float time = 0; time < seconds && group; time += Clock::UnscaledFrame()) {
        group->SetAlpha(1 - time / seconds);
        co_await Wait::Frame();
    }
    if (carried)
        carried->Destroy();
    LoadingScreenFX::ResetClock();
}

void DPLoadScreen::LoadLevelAddictive(const std::string& name)
{
    StopAllRoutines();
    StartRoutine(LoadBeside(name));
}

Routine DPLoadScreen::LoadBeside(std::string name)
{
    progress = 0;
    OnStartLoadEventAddictive.Raise();
    co_await Wait::Frame();
    const SceneLoad load = Scenes::LoadBeside(name);
    while (!load.IsDone()) {
        progress = Rounded(100 * load.Progress());
        co_await Wait::Frame();
    }
    if (load.Failure().empty())
        OnEndLoadEventAddictive.Raise();
    else
        Log::Error("DPLoadScreen: {} can't be loaded: {}", name, load.Failure());
    OnStartLoadEventAddictive.Clear();
    OnEndLoadEventAddictive.Clear();
}

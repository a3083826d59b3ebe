/*
 * Holds a request for a review until the player has been free for 2.5 seconds and the store is
 * ready, looking four times a second and giving up after 120 seconds. One object, made before the
 * first scene and kept across scenes, carries the state. The store's callback shares ownership of
 * reviewInfo, so it can still write there if the object is gone.
 */
#include "startup/ReviewPrompt.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Startup.h"
#include "hud/GameCanvas.h"
#include "packages/store/ReviewService.h"
#include "packages/vehicle/CarController.h"
#include "ui/panels/PopupQueue.h"

#include <cmath>

KIND(ReviewPrompt, Component) {}

static const StartupHook hook(StartupMoment::BeforeFirstScene, 0, &ReviewPrompt::Init);

static constexpr double FreeSeconds = 2.5;
static constexpr float MaxDrivingSpeed = 5;
static constexpr double GiveUpSeconds = 120;
static constexpr double SecondsBetweenChecks = 0.25;

Ref<ReviewPrompt> ReviewPrompt::instance;

void ReviewPrompt::Init()
{
    SceneObject* object = SceneObject::Create("ReviewPrompt");
    object->KeepAcrossScenes();
    instance = object->Add<ReviewPrompt>();
}

void ReviewPrompt::Request(std::string_view reason)
{
    if (!instance || instance->askedThisSession)
        return;
    Log::Info("ReviewPrompt: requested ({})", reason);
    instance->requested = true;
    // A repeated request starts both the 120 seconds and the free time anew.
    instance->requestedAt = Clock::RealTime();
    instance->freeSince = -1;
    instance->Prepare();
}

void ReviewPrompt::Prepare()
{
    if (*reviewInfo)
        return;
    try {
        ReviewService::RequestFlow([shared = reviewInfo](bool isReady) { *shared = isReady; });
    } catch (const std::exception& exception) {
        Log::Warning("ReviewPrompt: {}", exception.what());
    }
}

bool ReviewPrompt::PlayerIsFree()
{
    const auto& canvas = Hearthforge::GameCanvas::Instance;
    if (!PopupQueue::IsIdle() || !canvas || !canvas->Panel_GameUI || !canvas->Panel_GameUI->IsActive())
        return false;
    const Ref<CarController>& car = CarController::ActivePlayerCar;
    // No car, or one the player does not control, counts as free. Reversing counts as driving: -7
    // has a magnitude above 5.
    return !car || !car->canControl || std::abs(car->Speed()) < MaxDrivingSpeed;
}

void ReviewPrompt::OnFrame()
{
    const double now = Clock::RealTime();
    if (!requested || askedThisSession || now < nextCheck)
        return;
    nextCheck = now + SecondsBetweenChecks;
    if (now - requestedAt > GiveUpSeconds) {
        requested = false;
        return;
    }
    if (!PlayerIsFree()) {
        // One busy check discards the free time gathered so far.
        freeSince = -1;
        return;
    }
    if (freeSince < 0)
        freeSince = now;
    // If the store is late, freeSince stands, and the question comes at the first check after it
    // is ready.
    if (now - freeSince >= FreeSeconds && *reviewInfo)
        Ask();
}

void ReviewPrompt::Ask()
{
    // Set before the launch, so one that throws is not repeated in this session.
    askedThisSession = true;
    requested = false;
    try {
        ReviewService::LaunchFlow();
    } catch (const std::exception& exception) {
        Log::Warning("ReviewPrompt: {}", exception.what());
    }
    *reviewInfo = false;
}

/*
 * Decides from where, how often and with how much hurry the town around the camera is loaded. Each
 * frame looks for a jump of the camera, picks a mode, moves the recorder and the catch-up along,
 * and then, when the timer allows, has LookAround call Evaluate. The result tells whether the area
 * is ready, which ends a teleport and, the first time, the hold on the loading screen. Early
 * focus, distance overrides and the host's hooks are static and so shared by all instances.
 */
#include "world/CellStreamer.h"

#include "engine/core/Allocations.h"
#include "engine/core/Build.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/render/Uploads.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/PlayerCar.h"
#include "player/HeroPlayerScript.h"
#include "ui/loading/DPLoadScreen.h"
#include "world/InstancedTreeRenderer.h"
#include "world/StreamingStats.h"

KIND(Dunmarrow::Streaming::CellStreamer, Component)
{
    FIELD(database);
    FIELD(targetCamera);
    FIELD(treeRenderer);
    FIELD(updateInterval);
    FIELD(maxConcurrentLoads);
    FIELD(fastConcurrentLoads);
    FIELD(waitForPlayerTimeout);
    FIELD(treeDistance);
    FIELD(logEvents);
    FIELD(primers);
    FIELD(catchUpTimeout);
}

namespace Dunmarrow::Streaming {

Ref<CellStreamer> CellStreamer::Active;
Event<Ref<Scene>> CellStreamer::SceneShown;
bool CellStreamer::LegacyLoading = false;
std::function<bool()> CellStreamer::IsCutscenePlaying;
std::function<bool()> CellStreamer::IsLoadingScreenUp;
std::optional<Vec3> CellStreamer::earlyFocus;
float CellStreamer::nearOverride = -1;
float CellStreamer::midOverride = -1;
int CellStreamer::overrideVersion = 0;

namespace {

constexpr float TeleportJump = 60;     // metres in one frame
constexpr double TeleportTimeout = 15; // seconds
// Used by both LookAround and IsReady. With a smaller value in IsReady, a camera that has moved
// too little for a new look would never count as ready.
constexpr float MinMove = 2;
constexpr float NearVehicle = 300, NearPlayer = 100;
constexpr double VehicleSettles = 2; // seconds until the camera is with it, wherever that is
constexpr const char* HoldName = "CellStreamer";

bool Says(const std::function<bool()>& hook)
{
    // Calling an empty std::function throws, so a hook that nobody has set counts as no.
    return hook && hook();
}

}

void CellStreamer::OnCreated()
{
    if (!treeRenderer)
        treeRenderer = Find::First<InstancedTreeRenderer>();
    BuildMaps();
}

void CellStreamer::OnEnabled()
{
    Active = this;
    startTime = Clock::RealTime();
    ResolvePrimer();
    const auto remember = [this](Ref<CarController> car) {
        // Only the first car is kept, so a later one doesn't restart the settling time.
        if (car && !vehicle) {
            vehicle = &car->Object();
            vehicleTime = Clock::RealTime();
        }
    };
    vehicleRegistered = PlayerCar::OnRegistered.Add(remember);
    // A car registered before this streamer was enabled sends no further event, so it is taken up
    // by hand.
    remember(CarController::ActivePlayerCar);
}

void CellStreamer::OnStarted()
{
    // Without a database LookAround never runs, and the hold would last until the streamer is
    // disabled.
    if (database && !firstReady) {
        isHolding = true;
        DPLoadScreen::BeginHold(HoldName);
    }
}

void CellStreamer::OnDisabled()
{
    PlayerCar::OnRegistered.Remove(vehicleRegistered);
    EndHold();
    SetMode(Mode::Normal);
    // Another streamer may have been enabled meanwhile; its place isn't taken away.
    if (Active == this)
        Active = nullptr;
    earlyFocus.reset();
    ForgetLevel();
}

void CellStreamer::EndHold()
{
    // The exchange lets both LookAround and OnDisabled call this, while each hold is ended just
    // once.
    if (std::exchange(isHolding, false))
        DPLoadScreen::EndHold(HoldName);
}

const Camera* CellStreamer::FocusCamera() const
{
    return targetCamera ? targetCamera.Get() : Camera::Main();
}

void CellStreamer::SetNearDistanceOverride(float metres)
{
    nearOverride = metres;
    // A camera that stands still would otherwise not be looked at again; LookAround compares this
    // number with the one it saw last.
    ++overrideVersion;
}

void CellStreamer::SetMidDistanceOverride(float metres)
{
    midOverride = metres;
    ++overrideVersion;
}

// With no camera or database there is nothing to wait for, so the answer is yes. While an early
// focus is set it is no, since the area being loaded isn't the one around the camera.
bool CellStreamer::IsReady() const
{
    const Camera* camera = FocusCamera();
    if (!camera || !database)
        return true;
    return !earlyFocus && evaluated && !lastEvalBusy &&
           glm::distance(camera->Object().Position(), lastEvalPos) < MinMove;
}

float CellStreamer::Progress() const
{
    // With nothing wanted, an evaluation that has run means complete, and one still to come means
    // nothing yet.
    return evalWanted > 0 ? float(evalReady) / float(evalWanted) : evaluated ? 1.0f : 0.0f;
}

void CellStreamer::OnFrame()
{
    if (Build::IsDevelopment)
        PublishStats();
    // Has to come before ChooseMode: a jump found here gives fast loading and a timer at zero in
    // the same frame.
    DetectTeleport();
    SetMode(ChooseMode());
    TickRecorder();
    TickCatchUp();
    timer -= Clock::UnscaledFrame();
    // Only the normal mode keeps to the interval; during a cutscene or in a hurry it looks on
    // every frame. Unscaled time keeps it going while the game is slowed or paused.
    if (timer > 0 && mode == Mode::Normal)
        return;
    timer = updateInterval;
    // The camera is tested first because FocusReady and LookAround use it without asking again.
    if (FocusCamera() && database && FocusReady())
        LookAround();
}

// What can't be read is tried again, but nobody sits before a closed picture for it.
bool CellStreamer::IsAwaited() const
{
    // With 10 wanted, 7 ready and 3 failed, the evaluation is still busy but no longer awaited.
    return lastEvalBusy && evalReady + evalFailed < evalWanted;
}

void CellStreamer::LookAround()
{
    const Vec3 point = EvalPosition();
    // Skipped only when the overrides are unchanged, the last look left nothing to do and the
    // point has moved less than 2 m.
    if (seenOverrides == overrideVersion && !lastEvalBusy && glm::distance(point, lastEvalPos) < MinMove)
        return;
    seenOverrides = overrideVersion;
    lastEvalPos = point;
    loadBudget =
        mode == Mode::Normal ? maxConcurrentLoads : std::max(maxConcurrentLoads, fastConcurrentLoads);
    {
        const StreamingStats::EvaluateMarker marker;
        lastEvalBusy = Evaluate(point);
    }
    evaluated = true;
    if (isHolding)
        DPLoadScreen::ReportHold(Progress());
    if (IsAwaited())
        return;
    if (IsTeleporting()) {
        if (WritesEvents())
            Log::Info("[Streaming] teleport area ready {:.2f} s after the jump",
                      Clock::RealTime() - teleportStart);
        teleportStart = -1;
    }
    if (!firstReady) {
        firstReady = true;
        Uploads::Finish(); // the town comes up whole
        GiveBackFreedMemory();
        EndHold();
        if (WritesEvents())
            Log::Info("[Streaming] area ready {:.2f} s after start ({} scenes and tree tiles{})",
                      Clock::RealTime() - startTime, evalWanted, LegacyLoading ? ", legacy loading" : "");
    }
}

bool CellStreamer::WritesEvents() const
{
#ifdef NDEBUG
    return false;
#else
    return logEvents;
#endif
}

// --- how great the hurry is --------------------------------------------------------------------------------

void CellStreamer::DetectTeleport()
{
    const Camera* camera = FocusCamera();
    if (!camera)
        return;
    const Vec3 position = camera->Object().Position();
    const float jump = lastCameraPos ? glm::distance(position, *lastCameraPos) : 0;
    // Before the first area is ready a jump isn't counted, as the first load has its own hurry.
    if (firstReady && jump > TeleportJump) {
        teleportStart = Clock::RealTime();
        timer = 0;
        // Makes IsReady say no and LookAround look again, even if the camera lands close to the
        // last point looked at.
        lastEvalBusy = true;
        if (WritesEvents())
            Log::Info("[Streaming] teleport of {:.0f} m, fast loading", jump);
    }
    lastCameraPos = position;
    // Gives up the hurry even if the area still isn't there; loading itself goes on.
    if (IsTeleporting() && Clock::RealTime() - teleportStart > TeleportTimeout)
        teleportStart = -1;
}

// Legacy loading outranks everything and stays normal. A catch-up takes away only the hurry of the
// first load: a teleport, a loading screen or FastLoad still makes it fast.
CellStreamer::Mode CellStreamer::ChooseMode() const
{
    if (!LegacyLoading &&
        (FastLoad || IsTeleporting() || Says(IsLoadingScreenUp) || (!firstReady && !catchUp)))
        return Mode::Fast;
    if (LegacyLoading || catchUp)
        return Mode::Normal;
    return Says(IsCutscenePlaying) ? Mode::Cutscene : Mode::Normal;
}

// The priority request lives as long as the mode does: high for fast, normal for a cutscene, and
// none at all in the normal mode.
void CellStreamer::SetMode(Mode wanted)
{
    if (mode == wanted)
        return;
    mode = wanted;
    priority.reset();
    if (mode != Mode::Normal)
        priority.emplace(mode == Mode::Fast ? LoadingPriority::High : LoadingPriority::Normal);
}

// --- where to look around ----------------------------------------------------------------------------------

bool CellStreamer::IsVehicleNear(const Vec3& position) const
{
    // With the camera 500 m away the answer is no after 1 s and yes after 2.5 s, so a camera that
    // stays far off can't block the start.
    return vehicle && (glm::distance(position, vehicle->Position()) < NearVehicle ||
                       Clock::RealTime() - vehicleTime > VehicleSettles);
}

// Null means to wait on. Any reason starts the streaming, so the order of the tests only settles
// which one is logged. There has to be a camera.
const char* CellStreamer::ReasonToBegin() const
{
    const Vec3 position = FocusCamera()->Object().Position();
    const Hearthforge::HeroPlayerScript* hero = Hearthforge::HeroPlayerScript::Instance.Get();
    if (LegacyLoading)
        return "legacy loading";
    if (earlyFocus)
        return "level spawn point (early focus)";
    if (Says(IsCutscenePlaying))
        return "cutscene";
    if (hero && hero->Object().IsActive() && glm::distance(position, hero->Object().Position()) < NearPlayer)
        return "camera at the player";
    if (IsVehicleNear(position))
        return "player spawned";
    if (Clock::RealTime() - startTime > waitForPlayerTimeout)
        return "timeout, no player";
    return nullptr;
}

bool CellStreamer::FocusReady()
{
    // Once begun it stays begun, even if the reason has passed, such as a cutscene that is over.
    if (focusReady)
        return true;
    const char* reason = ReasonToBegin();
    focusReady = reason != nullptr;
    if (focusReady && WritesEvents())
        Log::Info("[Streaming] streaming starts {:.2f} s after start ({})", Clock::RealTime() - startTime,
                  reason);
    return focusReady;
}

Vec3 CellStreamer::EvalPosition()
{
    const Vec3 position = FocusCamera()->Object().Position();
    // Changes state: the first time the vehicle counts as near, the early focus is dropped and the
    // camera leads from then on.
    if (earlyFocus && IsVehicleNear(position))
        earlyFocus.reset();
    return earlyFocus.value_or(position);
}

}

/*
 * Runs as one component that outlives scene changes and feeds the telemetry from the frame loop
 * and the log. Each frame adds to a running total, which is moved into the stored play time every
 * 30 seconds and also when the app pauses or quits. Exceptions heard in the log become
 * client_error events. Create can be called repeatedly, since it stops when a host exists.
 */
#include "startup/Analytics/TelemetryHost.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/Scene.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryCore.h"
#include "startup/Analytics/TelemetryState.h"

#include <algorithm>
#include <utility>

KIND(TelemetryHost, Component) {}

void TelemetryHost::Create()
{
    if (Find::First<TelemetryHost>(true))
        return;
    SceneObject* object = SceneObject::Create("~TelemetryHost");
    object->KeepAcrossScenes();
    object->Add<TelemetryHost>();
}

void TelemetryHost::OnCreated()
{
    // The listener holds a bare pointer to this object, so OnDestroyed has to remove it before the
    // object is gone.
    listener = Log::AddListener([this](const Log::Line& line) { Hear(line); });
}

void TelemetryHost::OnDestroyed()
{
    Log::RemoveListener(listener);
}

// --- time --------------------------------------------------------------------------------------------------

void TelemetryHost::OnFrame()
{
    constexpr float SecondsBetweenSaves = 30;
    const float frame = Clock::UnscaledFrame();
    // A long stall counts as one second at most: a frame of 5 seconds adds 1 to the play time,
    // while FrameTick still gets all 5.
    const float counted = std::min(frame, 1.0f);
    unsaved += counted;
    TelemetryCore::AddPlaySeconds(counted);
    Telemetry::FrameTick(frame);
    if (unsaved >= SecondsBetweenSaves)
        Save();
}

void TelemetryHost::Save()
{
    if (unsaved <= 0)
        return;
    // Reading and clearing in one step keeps a second from being added twice. The milestones come
    // after it because they read the stored total.
    TelemetryState::SetPlaySeconds(TelemetryState::PlaySeconds() + std::exchange(unsaved, 0.0f));
    Telemetry::CheckPlaytimeMilestones();
}

void TelemetryHost::OnAppResumed()
{
    Telemetry::CheckDayMilestones();
}

// --- exceptions --------------------------------------------------------------------------------------------

void TelemetryHost::Hear(const Log::Line& line)
{
    constexpr size_t MaxErrors = 8;
    // The insert stands last, so a line is remembered only once it has passed the other tests.
    // With eight different errors seen, further ones are dropped. inError turns away exceptions
    // that are logged while one is being reported, which would otherwise lead back into here.
    if (line.type != Log::Type::Exception || inError || seenErrors.size() >= MaxErrors ||
        !seenErrors.insert(line.message + '\n' + line.place).second)
        return;
    inError = true;
    try {
        const Scene* scene = Scene::Active();
        TelemetryCore::Event("client_error")
            .Add("msg", TelemetryCore::CutText(line.message))
            .Add("where", TelemetryCore::CutText(line.place))
            .Add("scene", scene ? scene->Name() : "")
            .Send();
    } catch (...) { // nothing that fails here may be reported from here
    }
    inError = false;
}

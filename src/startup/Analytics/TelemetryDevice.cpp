// What the game runs on, how well, and what the publisher has set from afar.
#include "base/NumberText.h"
#include "base/Rounding.h"
#include "base/Unicode.h"
#include "economy/EconomyVariants.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/device/Gl.h"
#include "engine/device/Screen.h"
#include "engine/render/Quality.h"
#include "packages/device/Device.h"
#include "startup/Analytics/FrameWindow.h"
#include "startup/Analytics/Milestones.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryCore.h"
#include "startup/Analytics/TelemetryState.h"
#include "startup/FirebaseDispatch.h"
#include "state/EconomyService.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <iterator>

// Negative until a load has started. Only the first start of a launch is kept.
static double gameplayLoadStartedAt = -1; // in real time
static FrameWindow frames;
static size_t perfSamplesSent = 0;

static const char* RenderTier()
{
    constexpr const char* names[] = {"low", "medium", "high"};
    // Fails the build when a quality level is added without a name, which would otherwise be read
    // past the end of the array.
    static_assert(std::size(names) == Quality::Levels);
    return names[Quality::Level()];
}

// --- the device --------------------------------------------------------------------------------------------

static bool IsWeak(std::string_view gpu)
{
    constexpr int32_t FirstGoodAdreno = 620;
    for (const char* weak : {"Mali-T", "Mali-G5", "Mali-4", "PowerVR"})
        if (gpu.find(weak) != gpu.npos)
            return true;
    const size_t adreno = gpu.find("Adreno");
    if (adreno == gpu.npos)
        return false;
    // Reads the first number after "Adreno": "Adreno (TM) 618" gives 618, which is below 620 and
    // so weak, while 730 isn't. Without a readable number the chip isn't taken for weak.
    std::string_view number = gpu.substr(adreno);
    number.remove_prefix(std::min(number.find_first_of("0123456789"), number.size()));
    const std::optional<int32_t> model =
        TextToInt32(number.substr(0, number.find_first_not_of("0123456789")));
    return model && *model < FirstGoodAdreno;
}

// Memory decides first: up to 4096 MB is "low" whatever the chip, up to 6144 MB is "mid". Above
// that a weak chip still pulls the device down to "mid", so 8192 MB with an Adreno 618 isn't
// "high".
static const char* DeviceTier(int32_t memory, std::string_view gpu)
{
    if (memory < 4097)
        return "low";
    return memory < 6145 || IsWeak(gpu) ? "mid" : "high";
}

static int32_t AndroidApi(std::string_view system)
{
    const size_t found = system.find("API-");
    if (found == system.npos)
        return 0;
    // Takes the digits right after "API-", so "API-33 (x)" gives 33. A description without them
    // gives 0.
    const std::string_view number = system.substr(found + 4);
    return TextToInt32(number.substr(0, number.find_first_not_of("0123456789"))).value_or(0);
}

void Telemetry::GameplayLoadStarted()
{
    if (gameplayLoadStartedAt < 0)
        gameplayLoadStartedAt = Clock::RealTime();
}

void Telemetry::GameplayLoaded()
{
    try {
        const Device::Facts& device = Device::Known();
        const std::string gpu = Gl::DeviceName();
        TelemetryCore::SetUserProperty("render_tier", RenderTier());
        TelemetryCore::SetUserProperty("device_tier", DeviceTier(device.memoryMegabytes, gpu));
        // The two tiers above are set at each load, since the quality may have changed; the
        // profile is sent only when Once allows it.
        if (!TelemetryState::Once("device_profile"))
            return;
        // Read once, so that both durations end at the same moment. With a load started at 4 s and
        // done at 9.5 s, load_ms is 5500 and startup_ms 9500. If no start was noted, the -1 is
        // raised to 0 and both are the same.
        const double now = Clock::RealTime();
        const Screen::Resolution& screen = Screen::Current();
        TelemetryCore::Event("device_profile")
            .Add("ram_mb", device.memoryMegabytes)
            .Add("gpu", gpu)
            .Add("graphics_api", Gl::IsEmbedded() ? "GLES3" : "OpenGL")
            .Add("render_tier", RenderTier())
            .Add("android_api", AndroidApi(device.description))
            .Add("screen_w", screen.width)
            .Add("screen_h", screen.height)
            .Add("load_ms", int64_t((now - std::max(gameplayLoadStartedAt, 0.0)) * 1000))
            .Add("startup_ms", int64_t(now * 1000))
            .Send();
    } catch (const std::exception& exception) {
        Log::Warning("[Telemetry] device_profile: {}", exception.what());
    }
}

// --- frames ------------------------------------------------------------------------------------------------

static int32_t ThermalState()
{
    // Older systems aren't asked at all. They and a failed call both give -1, which MayBeNegative
    // lets through without a warning.
    constexpr int32_t FirstApiThatTells = 29;
    try {
        return Device::AndroidApi() >= FirstApiThatTells ? Device::ThermalState() : -1;
    } catch (const std::exception&) {
        return -1;
    }
}

static int32_t MemoryInUse()
{
    // When the figure in use can't be had, the allocated memory stands in for it, so the sample
    // still goes out.
    try {
        return Device::MemoryInUse();
    } catch (const std::exception&) {
        return Device::MemoryAllocated();
    }
}

static void SendSample()
{
    // With fewer frames the average and the slow rate would say little, so no event is sent.
    constexpr size_t FewestFrames = 30;
    if (frames.Count() < FewestFrames)
        return;
    const FrameWindow::Summary summary = frames.Summarize();
    TelemetryCore::Event("perf_sample")
        .Add("avg_fps", summary.averageRate)
        .Add("p5_fps", summary.slowRate)
        .Add("max_frame_ms", int64_t(summary.longest * 1000))
        .Add("thermal_state", ThermalState())
        .Add("mem_mb", MemoryInUse())
        .Add("render_tier", RenderTier())
        .Add("minute", int32_t(TelemetryCore::SessionPlaySeconds() / 60))
        .Send();
}

void Telemetry::FrameTick(float seconds)
{
    // Both lists need the same length: `schedule` refers to one or the other as an array, and
    // std::size has to know its size.
    constexpr int32_t usual[] = {5, 15}, test[] = {1, 2}; // minutes of this launch
    // Frames without duration and those longer than a second aren't counted, so that a long stall
    // doesn't spoil the rates. They don't trigger a sample either.
    if (seconds <= 0 || seconds > 1)
        return;
    frames.Add(seconds);
    const auto& schedule = Milestones::IsTestMode() ? test : usual;
    // The first test also guards the second, which would otherwise index past the schedule once
    // both samples are through. Usually they fall due at 300 and 900 seconds of play, in the test
    // mode at 60 and 120.
    if (perfSamplesSent == std::size(schedule) ||
        TelemetryCore::SessionPlaySeconds() < float(schedule[perfSamplesSent] * 60))
        return;
    // Moved on before sending, so a sample that throws or has too few frames isn't tried again on
    // every following frame. It therefore counts the dates passed, not the events that went out.
    ++perfSamplesSent;
    try {
        SendSample();
    } catch (const std::exception& exception) {
        Log::Warning("[Telemetry] perf_sample: {}", exception.what());
    }
}

// --- values from afar --------------------------------------------------------------------------------------

void Telemetry::RefreshUserProperties()
{
    // Can be called again whenever values may have changed: SetUserProperty ignores those that are
    // still the same.
    const FirebaseDispatch& remote = FirebaseDispatch::Instance();
    const auto set = [](std::string_view name, std::string_view value) {
        TelemetryCore::SetUserProperty(name, value);
    };
    set("econ_v", TelemetryCore::EconomyVersion());
    set("econ_variant", Economy::EconomyVariants::ToKey(EconomyService::Variant()));
    set("rc_xp_mult", NumberToText(remote.GetXpMultiplier()));
    set("rc_tier_mult", NumberToText(remote.GetTiersMultiplier()));
    set("rc_profit_reg", remote.GetEnableProfitRegression() ? "1" : "0");
    set("rc_gem_opt", std::to_string(remote.GetGemRewardOption()));
    set("rc_all_parking", remote.GetUnlockAllParkings() ? "1" : "0");
    set("rc_inter_cd", std::to_string(SaturateToInt64(remote.GetInterstitialCooldownInSec())));
    RefreshPayerTier();
}

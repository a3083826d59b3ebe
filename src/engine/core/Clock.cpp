/*
 * Advances two clocks frame by frame and reads real time and the date on demand. BeginFrame stores
 * the length of the frame, then adds it to unscaled time and, held and scaled by GameFrame, to
 * game time. Real time and the date come through the functions in source, which DriveByHand
 * exchanges for ones that work from handSeconds and handStartTicks, so the readers stay the same.
 */
#include "engine/core/Clock.h"

#include <algorithm>
#include <chrono>
#include <ctime>

namespace {

// Ticks from 0001-01-01 to 1970-01-01.
constexpr int64_t UnixEpoch = 621'355'968'000'000'000;
constexpr double LongestGameFrame = 1.0 / 3;

double MachineSeconds()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

int64_t MachineUtcTicks()
{
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, Clock::TicksPerSecond>>;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<Ticks>(now).count() + UnixEpoch;
}

int64_t MachineLocalOffset(int64_t utcTicks)
{
    const time_t seconds = (utcTicks - UnixEpoch) / Clock::TicksPerSecond;
    tm local;
    localtime_r(&seconds, &local);
    return local.tm_gmtoff * Clock::TicksPerSecond;
}

struct Source {
    double (*seconds)();
    int64_t (*utcTicks)();
    int64_t (*localOffset)(int64_t utcTicks);
};
Source source{&MachineSeconds, &MachineUtcTicks, &MachineLocalOffset};
double start = MachineSeconds();

double handSeconds = 0, movedAt = 0;
int64_t handStartTicks = 0;

double gameTime = 0;
double unscaledTime = 0;
float unscaledFrame = 0;
float scale = 1;
bool isGameStopped = false;
int64_t frameCount = 0;

}

double Clock::GameTime()
{
    return gameTime;
}

float Clock::GameFrame()
{
    // The hitch is cut before the scale: a frame of 0.5 s at scale 2 gives 1/3 * 2 = 0.67 s of
    // game time, while UnscaledTime still grows by 0.5.
    return isGameStopped ? 0 : std::min(unscaledFrame, float(LongestGameFrame)) * scale;
}

void Clock::SetGameStopped(bool isStopped)
{
    isGameStopped = isStopped;
}

bool Clock::IsGameStopped()
{
    return isGameStopped;
}

float Clock::Scale()
{
    return scale;
}

void Clock::SetScale(float newScale)
{
    scale = std::clamp(newScale, 0.0f, 100.0f);
}

double Clock::UnscaledTime()
{
    return unscaledTime;
}

float Clock::UnscaledFrame()
{
    return unscaledFrame;
}

double Clock::RealTime()
{
    return source.seconds() - start;
}

int64_t Clock::FrameCount()
{
    return frameCount;
}

int64_t Clock::UtcTicks()
{
    return source.utcTicks();
}

int64_t Clock::ToLocal(int64_t utcTicks)
{
    return utcTicks + source.localOffset(utcTicks);
}

std::string Clock::DateText(int64_t utcTicks)
{
    // The local offset is already in these seconds, so gmtime_r has to split them; localtime_r
    // would add it a second time.
    const time_t seconds = (ToLocal(utcTicks) - UnixEpoch) / TicksPerSecond;
    tm date;
    gmtime_r(&seconds, &date);
    char text[32];
    return {text, strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &date)};
}

void Clock::DriveByHand(int64_t startUtcTicks)
{
    handStartTicks = startUtcTicks;
    handSeconds = 0;
    // The hand's seconds begin at 0, so with the machine's start kept RealTime would be off by
    // that much.
    start = 0;
    source = {[] { return handSeconds; },
              [] { return handStartTicks + int64_t(handSeconds * TicksPerSecond); },
              [](int64_t) -> int64_t { return 0; }};
}

void Clock::MoveByHand(double seconds)
{
    handSeconds += seconds;
    movedAt = MachineSeconds();
}

void Clock::RunBetweenMoves()
{
    source.seconds = [] {
        constexpr double Longest = 1.0 / 60; // or time would go back with the next move
        return handSeconds + std::min(MachineSeconds() - movedAt, Longest);
    };
}

void Clock::BeginFrame(double seconds)
{
    // A negative length counts as 0, so neither clock runs backwards.
    unscaledFrame = float(std::max(seconds, 0.0));
    unscaledTime += unscaledFrame;
    // GameFrame reads unscaledFrame, which therefore has to be set first.
    gameTime += GameFrame();
    ++frameCount;
}

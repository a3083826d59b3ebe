// The game's clocks, all advanced from one place, so that tests and tools can drive them.
//
// Game time stands still in a pause: its scale is then 0.000001, so nothing may divide by a game frame.
#pragma once

#include <cstdint>
#include <string>

namespace Clock {

// Game time: scaled.
double GameTime();
float GameFrame(); // length of this frame, held to a third of a second after a hitch
float Scale();
void SetScale(float scale);
void SetGameStopped(bool isStopped); // whatever the scale
bool IsGameStopped();

// The same frames without the scale.
double UnscaledTime();
float UnscaledFrame();

double RealTime(); // seconds since the start, read off the source at this moment
int64_t FrameCount();

inline constexpr float PhysicsStep = 0.02f;

// UTC in ticks of 100 ns since 0001-01-01, and the same for the local calendar.
inline constexpr int64_t TicksPerSecond = 10'000'000;
int64_t UtcTicks();
int64_t ToLocal(int64_t utcTicks);
std::string DateText(int64_t utcTicks); // "2026-06-15 12:00:00", on the local calendar

// For tests and tools: real time and the date stand still until they are moved.
void DriveByHand(int64_t startUtcTicks);
void MoveByHand(double seconds);
void RunBetweenMoves(); // for measures: what may take only so long in a frame has to keep to it

void BeginFrame(double seconds); // called by the frame loop only

}

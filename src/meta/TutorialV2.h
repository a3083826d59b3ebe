// How far the second economy's tutorial has come, and what the rest of the game does differently meanwhile.
//
// The first economy has no tutorial: there, everything stands as after its end.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace TutorialV2 {

inline constexpr int32_t Done = 16;

int32_t Step();
inline bool Active()
{
    return Step() < Done;
}

// Buying and selling
bool ForcesStarter();           // the market offers the first car
int32_t BuySureAfterRefusals(); // so many, and the seller says yes; -1: he needn't
bool FirstCarListed();          // in the step that asks for it
bool HoldsClients();            // nobody comes to buy
bool LaptopOnlyMyCars();        // of its buttons
bool LaptopOnlyBuyCars();
void OpenOfficeOnListing(); // a car was listed while the office is closed

// The day
double ClockHoldHour(); // it gets no later than this; 0: it does
bool DefersNaming();    // of the dealership
bool SkipsFirstNightSummary();

// The way
bool WantsExitHint(); // he has driven far enough to get out
void TrackExitHint(); // each frame while the tutorial runs
bool LocksMinimap();
const std::vector<std::string_view>& MapTargets(); // names of pins
bool WantsTravelTo(int32_t option);                // of the card of destinations

void YardPieceDone();

}

// Things that are reported once for an install: a milestone that a launch couldn't hand over goes out with
// the next one, with what was known when it was reached.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class MilestoneExtra {
public:
    static MilestoneExtra L(std::string_view key, int64_t value);
    static MilestoneExtra D(std::string_view key, double value);
    static MilestoneExtra S(std::string_view key, std::string_view value);

    std::string key;
    char type = 's'; // 'l' whole, 'd' number, 's' text
    std::string value;
};

namespace Milestones {

// Their reports are always named by the first numbers; the second ones are what counts in the test mode.
inline constexpr int32_t SoldThresholds[] = {1, 3, 5, 10, 25, 50};
inline constexpr int32_t SoldTestThresholds[] = {1, 2, 3, 4, 5, 6};
inline constexpr int32_t Sold24hThresholds[] = {5, 10};
inline constexpr int32_t LevelThresholds[] = {3, 4, 5, 8, 10};
inline constexpr int32_t LevelTestThresholds[] = {1, 2, 3, 4, 5};
inline constexpr int32_t PlaytimeThresholds[] = {30, 60, 120}; // minutes
inline constexpr int32_t PlaytimeTestThresholds[] = {1, 2, 3};
inline constexpr int32_t ReturnDays[] = {2, 3, 7};

void TakeBaseline(); // who has played before reports began doesn't pass old milestones again
void Fire(const std::string& key, const std::vector<MilestoneExtra>& extras = {});
void ResendUnsent();

// In development builds the file "tlm_test" beside the save brings the milestones nearer.
void ReadTestMode();
bool IsTestMode();

double HoursSinceInstall();
int32_t DaysSinceInstall();

void StartAnew(); // for tests, as in a new launch

}

// A newcomer's first task: to clean the part of the yard that is marked for it. Once done, it never comes
// back.
#pragma once

#include <cstdint>
#include <string>

namespace YardCleanupObjective {

inline constexpr const char* PENDING_KEY = "YardCleanupPending";

struct Progress {
    int32_t cleaned = 0;
    int32_t total = 0;
};

void Start();
void Refresh(); // after a piece was cleaned, or the yard has changed
Progress Count();
std::string Message(int32_t cleaned, int32_t total);

}

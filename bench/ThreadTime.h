// What the calling thread has worked, whatever else the machine had to do meanwhile.
#pragma once

#include <ctime>

inline double ThreadMilliseconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}

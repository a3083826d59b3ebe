// One frame at 60 a second by a clock that is moved by hand, so that every run plays the same.
#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"

inline void RunFrame()
{
    Clock::MoveByHand(1.0 / 60);
    Loop::RunFrame(1.0 / 60);
}

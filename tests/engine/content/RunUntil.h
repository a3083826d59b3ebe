// Frames for tests that wait for the loader's thread.
#pragma once

#include "engine/core/Loop.h"

#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <thread>

inline void RunUntil(const std::function<bool()>& isMet)
{
    for (int i = 0; i < 5000 && !isMet(); ++i) {
        Loop::RunFrame(0.01);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(isMet());
}

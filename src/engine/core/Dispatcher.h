// The way back to the main thread: actions from any thread run there, in order, once a frame.
#pragma once

#include <functional>

class Dispatcher {
public:
    // An action queued by an action runs in the next frame. The owner may be gone by then: the action asks.
    static void RunOnMainThread(std::function<void()> action);
    static void RunQueued();
};

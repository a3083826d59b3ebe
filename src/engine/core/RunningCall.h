// Which callback runs at this moment, for the report of a crash.
#pragma once

#include <string_view>

class Kind;

class RunningCall {
public:
    RunningCall(const Kind* owner, std::string_view call) : kind(owner), callback(call), outer(innermost)
    {
        innermost = this;
    }
    ~RunningCall() { innermost = outer; }
    RunningCall(const RunningCall&) = delete;
    RunningCall& operator=(const RunningCall&) = delete;

    static const RunningCall* Innermost() { return innermost; } // of this thread; none: nobody is called

    const Kind* const kind; // none where the callback's name tells it
    const std::string_view callback;

private:
    const RunningCall* const outer;
    static inline constinit thread_local const RunningCall* innermost = nullptr;
};

#include "engine/core/Dispatcher.h"

#include "engine/core/Failure.h"
#include "engine/core/Loop.h"

#include <atomic>
#include <mutex>
#include <vector>

namespace {

std::mutex lock;
std::vector<std::function<void()>> backlog;
std::vector<std::function<void()>> work;
std::atomic<bool> isQueued = false;

const Loop::Hook hook(Loop::Moment::Begin, -100, &Dispatcher::RunQueued);

}

void Dispatcher::RunOnMainThread(std::function<void()> action)
{
    if (!action)
        return;
    const std::lock_guard guard(lock);
    backlog.push_back(std::move(action));
    isQueued = true;
}

void Dispatcher::RunQueued()
{
    if (!isQueued)
        return;
    {
        const std::lock_guard guard(lock);
        work.swap(backlog);
        isQueued = false;
    }
    for (const auto& action : work) {
        try {
            action();
        } catch (...) {
            ReportFailure("Dispatcher.Action");
        }
    }
    work.clear();
}

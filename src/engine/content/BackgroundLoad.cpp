#include "engine/content/BackgroundLoad.h"

#include "engine/core/Loop.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace {

std::array<int, 3> priorityRequests{};
constexpr std::array<std::chrono::milliseconds, 3> TimePerFrame{
    std::chrono::milliseconds(1), std::chrono::milliseconds(3), std::chrono::milliseconds(12)};

}

LoadingPriorityRequest::LoadingPriorityRequest(LoadingPriority wanted) : priority(wanted)
{
    ++priorityRequests[size_t(priority)];
}

LoadingPriorityRequest::~LoadingPriorityRequest()
{
    --priorityRequests[size_t(priority)];
}

LoadingPriority LoadingPriorityRequest::InForce()
{
    size_t highest = priorityRequests.size() - 1;
    while (highest > 0 && priorityRequests[highest] == 0)
        --highest;
    return LoadingPriority(highest);
}

struct BackgroundLoad::Queue {
    std::vector<std::shared_ptr<BackgroundLoad>> loads; // the main thread's

    std::mutex lock; // guards what follows
    std::condition_variable_any hasWork;
    std::deque<BackgroundLoad*> unread;

    std::jthread thread{[this](std::stop_token stop) {
        std::unique_lock guard(lock);
        while (hasWork.wait(guard, stop, [this] { return !unread.empty(); }) && !stop.stop_requested()) {
            BackgroundLoad* next = unread.front();
            unread.pop_front();
            guard.unlock();
            const bool isDone = !next->ReadOne();
            guard.lock();
            if (!isDone) // after the others, so that small loads don't wait for big ones
                unread.push_back(next);
        }
    }};

    // The thread ends with the process, but the loads are never destroyed: see AssetStore.cpp.
    struct EndOfProcess {
        std::jthread& thread;
        ~EndOfProcess()
        {
            thread.request_stop();
            thread.join();
        }
    };
    static Queue& Get()
    {
        static Queue& queue = *new Queue;
        static const EndOfProcess end{queue.thread};
        return queue;
    }
    static void FinishSome();
};

void BackgroundLoad::Queue::FinishSome()
{
    std::vector<std::shared_ptr<BackgroundLoad>>& loads = Get().loads;
    const auto end =
        std::chrono::steady_clock::now() + TimePerFrame[size_t(LoadingPriorityRequest::InForce())];
    for (size_t i = 0; i < loads.size();) {
        const std::shared_ptr<BackgroundLoad> load = loads[i];
        const bool isWanted = load.use_count() > 2;
        if (!load->isRead)
            ++i;
        else if (!isWanted || !load->FinishOne())
            loads.erase(loads.begin() + ptrdiff_t(i));
        else if (std::chrono::steady_clock::now() > end)
            return;
    }
}

static const Loop::Hook finishHook(Loop::Moment::Begin, -50, &BackgroundLoad::Queue::FinishSome);

std::shared_ptr<BackgroundLoad> BackgroundLoad::Start(const AssetStore::Entry& asset)
{
    Queue& queue = Queue::Get();
    const std::shared_ptr<BackgroundLoad> load(new BackgroundLoad(asset));
    queue.loads.push_back(load);
    const std::lock_guard guard(queue.lock);
    queue.unread.push_back(load.get());
    queue.hasWork.notify_one();
    return load;
}

bool BackgroundLoad::ReadOne()
{
    for (const AssetNeed& need : AssetStore::ReadAhead(*needed[readCount]))
        if (AssetStore::Entry entry = AssetStore::Find(*need.type, need.path))
            if (std::ranges::find(needed, entry) == needed.end())
                needed.push_back(std::move(entry));
    knownCount = needed.size();
    const bool isMoreToRead = ++readCount < needed.size();
    if (!isMoreToRead)
        isRead = true; // and from here on the main thread may destroy it
    return isMoreToRead;
}

bool BackgroundLoad::FinishOne()
{
    // What others need comes first.
    AssetStore::Finish(*needed[needed.size() - ++finishedCount]);
    return finishedCount < needed.size();
}

float BackgroundLoad::Progress() const
{
    const size_t done = readCount + (isRead ? finishedCount : 0);
    progress = std::max(progress, float(done) / float(2 * knownCount));
    return IsDone() ? 1 : progress;
}

#include "engine/content/BackgroundLoad.h"

#include "engine/core/Chores.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <array>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace {

std::array<int, 3> priorityRequests{};
constexpr std::array<double, 3> TimePerFrame{0.001, 0.003, 0.012}; // seconds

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
    std::condition_variable_any hasWork, hasRead;
    std::deque<BackgroundLoad*> unread;
    bool isReading = false, isResting = false;

    std::jthread thread{[this](std::stop_token stop) {
        std::unique_lock guard(lock);
        while (hasWork.wait(guard, stop, [this] { return !isResting && !unread.empty(); }) &&
               !stop.stop_requested()) {
            BackgroundLoad* next = unread.front();
            unread.pop_front();
            isReading = true;
            guard.unlock();
            const bool isDone = !next->ReadOne();
            guard.lock();
            isReading = false;
            if (!isDone) // after the others, so that small loads don't wait for big ones
                unread.push_back(next);
            hasRead.notify_all();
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
    static void Rest();
    void GoOn() // locked
    {
        isResting = false;
        hasWork.notify_one();
    }
};

void BackgroundLoad::Queue::FinishSome()
{
    std::vector<std::shared_ptr<BackgroundLoad>>& loads = Get().loads;
    const bool isInPlay = LoadingPriorityRequest::InForce() == LoadingPriority::Low;
    if (isInPlay && (std::ranges::none_of(loads, [](const auto& load) { return load->isRead.load(); }) ||
                     !Chores::IsNobodyWaiting() || !Chores::Begin()))
        return;
    const double end = Clock::RealTime() + TimePerFrame[size_t(LoadingPriorityRequest::InForce())];
    for (size_t i = 0; i < loads.size();) {
        const std::shared_ptr<BackgroundLoad> load = loads[i];
        const bool isWanted = load.use_count() > 2;
        if (!load->isRead) {
            ++i;
            continue;
        }
        if (!isWanted || !load->FinishOne())
            loads.erase(loads.begin() + ptrdiff_t(i));
        if (Clock::RealTime() > end)
            return;
    }
}

// What it reads with is destroyed with the process, some of it before the thread is told to end.
void BackgroundLoad::Queue::Rest()
{
    Queue& queue = Get();
    std::unique_lock guard(queue.lock);
    queue.isResting = true;
    queue.hasRead.wait(guard, [&queue] { return !queue.isReading; });
}

static const Loop::Hook finishHook(Loop::Moment::Begin, -50, &BackgroundLoad::Queue::FinishSome);
static const Loop::Hook restHook(Loop::Moment::Shutdown, 0, &BackgroundLoad::Queue::Rest);

std::shared_ptr<BackgroundLoad> BackgroundLoad::Start(const AssetStore::Entry& asset)
{
    Queue& queue = Queue::Get();
    const std::shared_ptr<BackgroundLoad> load(new BackgroundLoad(asset));
    queue.loads.push_back(load);
    const std::lock_guard guard(queue.lock);
    queue.unread.push_back(load.get());
    queue.GoOn();
    return load;
}

void BackgroundLoad::FinishReading()
{
    Queue& queue = Queue::Get();
    std::unique_lock guard(queue.lock);
    queue.GoOn();
    queue.hasRead.wait(guard, [&queue] { return queue.unread.empty() && !queue.isReading; });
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

#include "engine/render/Uploads.h"

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace Uploads {

using Reading = std::function<std::shared_ptr<Uploadable>()>;

namespace {

class Loader {
public:
    ~Loader()
    {
        {
            const std::lock_guard lock(mutex);
            isEnding = true;
        }
        wake.notify_all();
        if (thread.joinable())
            thread.join();
    }

    void AddReading(Reading read)
    {
        const std::lock_guard lock(mutex);
        if (!thread.joinable())
            thread = std::thread([this] { Work(); });
        readings.push_back(std::move(read));
        wake.notify_all();
    }

    void AddItem(std::weak_ptr<Uploadable> item)
    {
        const std::lock_guard lock(mutex);
        items.push_back(std::move(item));
    }

    std::shared_ptr<Uploadable> Next()
    {
        const std::lock_guard lock(mutex);
        while (!items.empty()) {
            if (std::shared_ptr<Uploadable> item = items.front().lock())
                return item;
            items.pop_front();
        }
        return nullptr;
    }
    void RemoveFirst()
    {
        const std::lock_guard lock(mutex);
        items.pop_front();
    }

    bool IsEmpty()
    {
        const std::lock_guard lock(mutex);
        return items.empty() && readings.empty() && !isReading;
    }
    void WaitForItem()
    {
        std::unique_lock lock(mutex);
        wake.wait(lock, [this] { return !items.empty() || (readings.empty() && !isReading); });
    }

private:
    void Work()
    {
        std::unique_lock lock(mutex);
        while (true) {
            wake.wait(lock, [this] { return isEnding || !readings.empty(); });
            if (isEnding)
                return;
            const Reading read = std::move(readings.front());
            readings.pop_front();
            isReading = true;
            lock.unlock();
            std::shared_ptr<Uploadable> item = read();
            lock.lock();
            isReading = false;
            if (item)
                items.push_back(item);
            wake.notify_all();
        }
    }

    std::mutex mutex;
    std::condition_variable wake;
    std::deque<Reading> readings;
    std::deque<std::weak_ptr<Uploadable>> items;
    bool isReading = false;
    bool isEnding = false;
    std::thread thread;
};

}

static Loader loader;

void Add(std::weak_ptr<Uploadable> item)
{
    loader.AddItem(std::move(item));
}
void ReadThenAdd(Reading read)
{
    loader.AddReading(std::move(read));
}

void Run(double milliseconds)
{
    using Clock = std::chrono::steady_clock;
    const Clock::time_point end = Clock::now() + std::chrono::duration_cast<Clock::duration>(
                                                     std::chrono::duration<double, std::milli>(milliseconds));
    while (const std::shared_ptr<Uploadable> item = loader.Next()) {
        if (item->UploadSome())
            loader.RemoveFirst();
        if (Clock::now() >= end)
            return;
    }
}

bool Finish()
{
    const bool hadWork = !loader.IsEmpty();
    while (!loader.IsEmpty()) {
        loader.WaitForItem();
        Run(1000);
    }
    return hadWork;
}

}

// Handlers that any thread may add, remove and call, also while they are being called.
#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <utility>
#include <vector>

// Keeps handlers under numbers that Add gives out, beginning at 1, and that Remove takes back; an
// unknown number changes nothing. One lock guards the list and the counter.
class CallbackList {
public:
    using Callback = std::function<void()>;

    uint32_t Add(Callback callback)
    {
        const std::lock_guard guard(lock);
        callbacks.emplace_back(++lastId, std::move(callback));
        return lastId;
    }
    void Remove(uint32_t id)
    {
        const std::lock_guard guard(lock);
        std::erase_if(callbacks, [id](const auto& each) { return each.first == id; });
    }
    void Invoke()
    {
        // Calls run on a copy and without the lock, so a handler may itself add or remove. One
        // removed meanwhile can still be called from this copy, and one added waits for the next
        // Invoke.
        std::vector<std::pair<uint32_t, Callback>> called;
        {
            const std::lock_guard guard(lock);
            called = callbacks;
        }
        for (const auto& [id, callback] : called)
            callback();
    }

private:
    std::mutex lock;
    std::vector<std::pair<uint32_t, Callback>> callbacks;
    uint32_t lastId = 0;
};

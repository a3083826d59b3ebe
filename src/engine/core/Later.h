// A result that arrives later, perhaps from another thread: a value, a failure or a cancellation.
//
//     const Later<std::string> price = shop.AskPrice(car);
//     co_await Wait::For(price);
//     if (price.HasValue())
//         Show(price.Value());
//
// Copies lead to the same result. What comes first counts; everything after it is ignored.
#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>

template <class T>
class Later {
public:
    void Deliver(T value) const
    {
        Settle(Outcome::Value, [&](State& result) { result.value = std::move(value); });
    }
    void Fail(std::string reason) const
    {
        Settle(Outcome::Failure, [&](State& result) { result.failure = std::move(reason); });
    }
    void Cancel() const
    {
        Settle(Outcome::Cancelled, [](State& result) { result.failure = "cancelled"; });
    }

    bool IsDone() const { return state->outcome != Outcome::None; }
    bool HasValue() const { return state->outcome == Outcome::Value; }
    bool IsCancelled() const { return state->outcome == Outcome::Cancelled; }

    const T& Value() const // throws when there is none
    {
        if (!HasValue())
            throw std::runtime_error(IsDone() ? state->failure : "the result isn't there yet");
        return *state->value;
    }
    std::string Failure() const { return IsDone() ? state->failure : std::string(); }

private:
    enum class Outcome { None, Value, Failure, Cancelled };
    struct State {
        std::mutex lock; // between those who deliver
        std::atomic<Outcome> outcome = Outcome::None;
        std::optional<T> value;
        std::string failure;
    };

    template <class Fill>
    void Settle(Outcome outcome, Fill fill) const
    {
        const std::lock_guard guard(state->lock);
        if (IsDone())
            return;
        fill(*state);
        state->outcome = outcome; // last: now others may read
    }

    std::shared_ptr<State> state = std::make_shared<State>();
};

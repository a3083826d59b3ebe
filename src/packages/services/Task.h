// An answer of a service that is still to come; copies wait for the same one:
//
//     const Service::Task fetch = RemoteConfig::Fetch();
//     co_await Wait::For(fetch);
//     if (fetch.Failure()) ...
#pragma once

#include "engine/core/Dispatcher.h"
#include "packages/services/Service.h"

#include <atomic>
#include <memory>
#include <optional>

namespace Service {

struct Task {
    using OnFailure = std::function<void(const struct Failure&)>;

    // Asks the service. What its success brings about happens on the main thread, before anybody hears of it;
    // a failure is told on the thread that answers.
    explicit Task(std::string_view operation, std::function<void()> onSuccess = {}, OnFailure onFailure = {})
    {
        AskFromAnywhere(operation, [shared = state, onSuccess = std::move(onSuccess),
                                    onFailure = std::move(onFailure)](const struct Failure* failure) {
            if (failure) {
                shared->failure = *failure;
                if (onFailure)
                    onFailure(*failure);
                shared->isDone = true;
                return;
            }
            Dispatcher::RunOnMainThread([shared, onSuccess] {
                if (onSuccess)
                    onSuccess();
                shared->isDone = true;
            });
        });
    }

    bool IsDone() const { return state->isDone; }                                   // from any thread
    const std::optional<struct Failure>& Failure() const { return state->failure; } // of one that is done

    struct State {
        std::atomic<bool> isDone = false;
        std::optional<struct Failure> failure;
    };
    std::shared_ptr<State> state = std::make_shared<State>();
};

}

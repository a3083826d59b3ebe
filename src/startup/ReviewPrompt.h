// Asks for a review at a quiet moment after a good one, at most once in each launch.
#pragma once

#include "engine/core/Component.h"

#include <atomic>
#include <memory>
#include <string_view>

class ReviewPrompt final : public Component {
    MEMBERS_BY_NAME

public:
    static void Init();
    static void Request(std::string_view reason); // a good moment was just now
    static bool PlayerIsFree();

protected:
    void OnFrame() override;

private:
    void Prepare();
    void Ask();

    static Ref<ReviewPrompt> instance;

    bool askedThisSession = false;
    bool requested = false;
    double requestedAt = 0; // in real time, as the next two
    double freeSince = -1;  // -1: the player is busy
    double nextCheck = 0;
    // Whether the store is ready, which it says on another thread.
    std::shared_ptr<std::atomic<bool>> reviewInfo = std::make_shared<std::atomic<bool>>(false);
};

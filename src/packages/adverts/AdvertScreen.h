// An advert that fills the screen and says that it is a local test one. It counts down, and may be closed
// before that, without its reward.
#pragma once

#include "engine/core/Component.h"

#include <functional>

class Button;
class Label;
class Picture;

class AdvertScreen final : public Component {
    MEMBERS_BY_NAME

public:
    struct Show {
        bool isRewarded = false;
        std::function<void()> onWatched; // to the end of the countdown
        std::function<void()> onClosed;
    };
    static void Open(Show show);
    static bool IsOpen();

    void Close();

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    void ShowRemaining() const;

    std::vector<Ref<SceneObject>> sheets; // one of them is shown
    Ref<Picture> ring;
    Ref<Label> count;
    Ref<SceneObject> rewardAhead, rewardEarned, closeSymbol;

    Show show;
    float remaining = 0;
    bool isWatched = false;
};

// Hides a control that a newcomer doesn't need yet, or that the second economy never needs.
#pragma once

#include "engine/core/Component.h"

class TutorialHiddenV2 final : public Component {
    MEMBERS_BY_NAME

public:
    static void HideJumpButton(); // until the tutorial is over
    static void HideBackpack();   // for good

protected:
    void OnCreated() override { Set(true); }
    void OnFrame() override;

private:
    void Set(bool hidden);

    double nextCheck = 0;
    bool isForever = false;
};

// The panel of the pause: its pages, and the way back into the game.
#pragma once

#include "engine/core/Component.h"

class Button;

class PausePopup final : public Component {
    MEMBERS_BY_NAME

public:
    enum class Page : int32_t { Controls, Driving, Graphics, Gameplay, Language }; // in the order of the tabs

    Ref<Button> ContinueBtn;

    void Show(Page page);
    void ClosePopup(); // as soon as the button can be pressed

protected:
    void OnEnabled() override { isLeaving = false; }
    void OnFrame() override;

private:
    bool isLeaving = false;
};

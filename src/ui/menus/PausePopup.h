// The panel of the pause: four pages, and the way back into the game.
#pragma once

#include "engine/core/Component.h"

class Button;

class PausePopup final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Button> ContinueBtn;

    void ShowControlsPopup();
    void ShowGraphicsPopup();
    void ShowGameplayPopup();
    void ShowLanguagePopup();
    void ClosePopup(); // as soon as the button can be pressed

protected:
    void OnEnabled() override { isLeaving = false; }
    void OnFrame() override;

private:
    void ShowTab(int index);

    bool isLeaving = false;
};

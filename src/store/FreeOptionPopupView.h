// The column of a service's popup that offers it for free: with a pass, or with the second economy's
// vouchers.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "store/FreeKind.h"

#include <string>

class Button;
class Label;

class FreeOptionPopupView final : public Component {
    MEMBERS_BY_NAME

public:
    FreeKind kind = FreeKind::Inspection;
    Ref<SceneObject> freeColumn;
    Ref<Label> freeCountText, freeAvailableText, infoText;
    std::string infoWithFree = "YOU CAN USE A FREE PASS NOW, WATCH A VIDEO, OR SAVE IT AND PAY.";
    std::string infoWithoutFree = "WATCH A VIDEO OR PAY TO CONTINUE.";
    Event<> onUseFree;
    std::string gameCanvasMethod;      // an operation of the HUD, called by its name
    Ref<Button> routeThroughPayButton; // pressed in place of both

    void Refresh();
    void UseFree();

protected:
    void OnEnabled() override { Refresh(); }

private:
    void RefreshV2();
    void Show(bool isOffered, const std::string& count, const std::string& available, bool isEnough);
};

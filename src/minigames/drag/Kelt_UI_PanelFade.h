// A panel comes up from below, grows and fades in whenever it is shown, also in a pause.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class CanvasGroup;
class Rectangle;

class Kelt_UI_PanelFade final : public Component {
    MEMBERS_BY_NAME

public:
    float fadeDuration = 1; // seconds
    Vec2 anchoredPositionOffset{0, -50};
    Vec3 scaleOffset{0.8f, 0.8f, 1}; // with which it begins

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    void Show(float part);

    Vec2 defaultAnchoredPosition{0};
    Vec3 defaultLocalScale{1};
    float elapsed = 0;
};

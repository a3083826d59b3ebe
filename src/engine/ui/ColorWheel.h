// A disc of all hues, white in its middle, on which one picks a colour with a finger. A slider beside it
// leads from there down to black.
#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Selectable.h"

class Rectangle;
class Slider;

class ColorWheel final : public Selectable {
    MEMBERS_BY_NAME

public:
    Ref<Rectangle> handle; // anchored where the colour is, within the disc
    Ref<Graphic> sample;   // wears it
    Ref<Slider> slider;
    Event<> onColorChanged; // also while one drags

    Color Chosen() const;
    void SetSilently(const Color& color);
    void SetLight(float newLight); // 0 to 1; the slider calls it

protected:
    void OnEnabled() override;
    void OnPressed(const Pointer& pointer) override;
    void OnDragged(const Pointer& pointer) override { Follow(pointer); }
    bool WantsDrags() const override { return true; }

private:
    void Follow(const Pointer& pointer);
    void Show() const;

    Vec2 place{0}; // on the disc, whose edge is 1 away from its middle
    float light = 1;
    bool isLightHis = false; // the player has chosen it
};

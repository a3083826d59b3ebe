// A slider whose knob throws sparkles while it is dragged.
#pragma once

#include "engine/render/Curve.h"
#include "engine/ui/PointerReceiver.h"
#include "engine/ui/Sprite.h"

#include <vector>

class Picture;
class Rectangle;
class Slider;

class SliderSparkles final : public PointerReceiver {
    MEMBERS_BY_NAME

public:
    struct Sparkle {
        Ref<Rectangle> rt;
        Ref<Picture> image;
        Vec2 velocity{0}; // units a second
        float age = 0, life = 0;
        float size = 0;
        float spin = 0; // degrees a second
    };

    Ref<Picture> fill, knobRing, knobGlow;
    Ref<Rectangle> knob, sparkleLayer;
    SpritePtr sparkleSprite;
    Gradient colors;
    int32_t poolSize = 28;
    float sparklesPerPixel = 0.08f;
    float idleSparklesPerSecond = 4;

    void Burst(int32_t count);

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override;
    void OnPressed(const Pointer& pointer) override;
    void OnReleased(const Pointer& pointer) override;

private:
    Vec2 KnobInLayer() const;
    void Spawn(float direction);
    void ShowKnob(float step);
    void ThrowWhileHeld(float step);
    static void Fly(Sparkle& sparkle, float step);

    std::vector<Sparkle> pool;
    Ref<Slider> slider;
    bool held = false;
    float lastKnobX = 0;
    float pending = 0;
    float knobScale = 1;
};

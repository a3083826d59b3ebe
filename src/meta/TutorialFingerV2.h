// A hand over the whole interface that taps what the player should tap, or draws a slider.
//
// What it shows is asked for in each frame.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Picture;
class Rectangle;
class Slider;

class TutorialFingerV2 final : public Component {
    MEMBERS_BY_NAME

public:
    static inline Rectangle* (*Target)() = nullptr; // may be none, like what it gives
    static inline Slider* (*DragSlider)() = nullptr;

    static void Ensure(); // in the scene

protected:
    void OnCreated() override;
    void OnLateFrame() override;
    void OnAppPaused() override;

private:
    Picture* AddPicture(const char* name, float size);
    void Show(bool on) const;
    void Point(Rectangle& at);
    bool Tap(Rectangle* target);
    bool Drag(const Slider* slider);
    Vec2 ToCanvas(const Vec2& screen) const;
    void Pose(const Vec2& tip, float press, float side) const;
    void Ripple(const Vec2& middle, float part) const; // 0 to 1; else there is none

    static Ref<TutorialFingerV2> instance;

    Ref<Picture> hand, shadow, ring;
    Ref<Rectangle> pointed;
    float time = 0;
};

// A sheet of the interface. Elements belong to the nearest canvas at or above them; canvases are drawn, and
// asked for touches, in the order of their numbers.
//
// On the screen a canvas is laid out for 1920 by 1080 units and grows in the direction in which the window
// has more room. In the world it is a rectangle like any other, a unit a metre times its object's scale.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/ValueTypes.h"

#include <vector>

enum class CanvasPlace : uint8_t { Screen, World };
ENUM_NAMES(CanvasPlace, {"Screen", CanvasPlace::Screen}, {"World", CanvasPlace::World});

class Canvas final : public Component {
    MEMBERS_BY_NAME

public:
    CanvasPlace place = CanvasPlace::Screen;
    int order = 0;
    bool hasOwnOrder = false;   // of a canvas inside another one
    Vec2 reference{1920, 1080}; // units for which a screen canvas is laid out
    bool scalesByHeight = false;
    bool takesTouches = true;

    static Canvas* Of(const SceneObject& element); // none outside of any
    bool IsRoot() const { return !Outer(); }
    Canvas& Root();
    // Whether it is drawn, and asked for touches, in its own turn or together with what surrounds it. A
    // canvas that is off is neither, with all that it holds.
    bool IsShownByItself() const;
    bool IsPartOfOuter() const { return IsEnabled() && !hasOwnOrder; }
    // After a change of what is seen of an element: its canvas gathers its corners anew.
    static void NoteChange(const SceneObject& element);
    uint32_t Changes() const { return changes; }

    int EffectiveOrder() const; // that of the canvas around it, unless it has its own

    float Scale() const;                         // pixels a unit
    Vec2 ToScreen(const Vec3& worldPoint) const; // pixels from the lower left corner
    Vec3 FromScreen(const Vec2& pixels) const;   // a point of a screen canvas

    static const Vec2& ScreenSize();
    static void SetScreenSize(const Vec2& pixels);

    // All that are alive, in the order of drawing.
    static const std::vector<Canvas*>& InOrder();

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Canvas* Outer() const; // the nearest around it
    void FitScreen();

    uint32_t changes = 0;

    // Asked for in each frame, of each car's price board too.
    mutable Ref<Canvas> outer;
    mutable uint32_t outerFoundAt = 0; // after so many changes of the tree
};

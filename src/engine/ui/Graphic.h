// The base of interface elements that show something: it keeps its corners until something about it changes,
// so that an interface that stands still costs nothing.
#pragma once

#include "engine/ui/LayoutPart.h"
#include "engine/ui/UiMesh.h"

class Rectangle;

class Graphic : public LayoutPart {
    MEMBERS_BY_NAME

public:
    bool takesTouches = true; // also where it is fully transparent

    // Drawn below it. After a change of these call Mark.
    Color outlineColor{0, 0, 0, 0};
    float outlineWidth = 0; // units
    Color shadowColor{0, 0, 0, 0};
    Vec2 shadowOffset{0, -3};

    const Color& GetColor() const { return color; }
    void SetColor(const Color& newColor);
    void SetAlpha(float alpha);
    void SetTint(const Color& newTint); // a control's state, multiplied with the colour

    Rectangle& Area() const;

    // After a change of what it shows. The canvas asks for new corners before it draws the next time.
    void Mark();

    const UiMesh& Mesh(); // made when something has changed

protected:
    void OnEnabled() override;
    void OnDisabled() override;

    virtual void Arrange() {} // before Build, unless only colours have changed
    virtual void Build(UiMesh& mesh) = 0;

    Color color;

private:
    void MarkColors();

    Color tint;
    UiMesh mesh;
    bool isMarked = true;
    bool isArranged = false;
    Vec2 builtSize{-1}, builtPivot{0};
};

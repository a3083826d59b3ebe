// The base of controls: it shows by colour whether it can be used, is pointed at or is pressed.
#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/ui/PointerReceiver.h"

class Graphic;

struct ColorBlock {
    Color normal{1, 1, 1, 1};
    Color hovered{0.96f, 0.96f, 0.96f, 1};
    Color pressed{0.78f, 0.78f, 0.78f, 1};
    Color disabled{0.78f, 0.78f, 0.78f, 0.5f};
    float fadeSeconds = 0.1f;
};

// Tint multiplies the target's colour, Replace takes its place.
enum class Transition : uint8_t { None, Tint, Replace };
ENUM_NAMES(Transition, {"None", Transition::None}, {"Tint", Transition::Tint},
           {"Replace", Transition::Replace});

class Selectable : public PointerReceiver {
    MEMBERS_BY_NAME

public:
    Transition transition = Transition::Tint;
    Ref<Graphic> target; // that is tinted; none: the one on the same object
    ColorBlock colors;
    std::vector<Ref<SceneObject>> hiddenWhenDisabled;
    std::vector<Ref<SceneObject>> shownWhenDisabled;
    Color ink{0, 0, 0, 0}; // of words and signs that take the other one while the control can't be used
    Color otherInk;

    bool IsInteractable() const; // itself and by the groups around it
    void SetInteractable(bool value);

    enum class State : uint8_t { Normal, Hovered, Pressed, Disabled };
    State GetState() const;

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnPointerEntered(const Pointer& pointer) override;
    void OnPointerLeft(const Pointer& pointer) override;
    void OnPressed(const Pointer& pointer) override;
    void OnReleased(const Pointer& pointer) override;

private:
    void Rewrite(const Color& from, const Color& to);

    bool interactable = true;
    bool isHovered = false;
    bool isPressed = false;
    bool looksDisabled = false;
    Color tint;
};

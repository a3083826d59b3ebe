// Opacity and touch for an element with all below it.
#pragma once

#include "engine/core/Component.h"

class CanvasGroup final : public Component {
    MEMBERS_BY_NAME

public:
    bool interactable = true;  // controls below react
    bool blocksTouches = true; // what lies below is met by touches at all
    bool ignoresGroupsAbove = false;

    float Alpha() const { return alpha; }
    void SetAlpha(float newAlpha);
    void Show(bool isShown); // seen and touched, or neither

    struct Sum {
        float alpha = 1;
        bool interactable = true;
        bool blocksTouches = true;
    };
    static Sum Of(const SceneObject& element); // of all groups at and above it

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    float alpha = 1;
};

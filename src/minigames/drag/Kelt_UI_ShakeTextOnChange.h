// A text trembles and flickers for a moment when it says something new.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/ValueTypes.h"

#include <string>

class Label;

class Kelt_UI_ShakeTextOnChange final : public Component {
    MEMBERS_BY_NAME

public:
    float shakeDuration = 0.5f; // seconds
    float shakeMagnitude = 5;   // units
    float colorVariation = 0.05f;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    void Shake();
    void Rest();

    Ref<Label> textMesh;
    std::string oldText;
    Color originalColor;
    Vec2 rest{0};
    float elapsed = 0;
    bool inActionNow = false;
};

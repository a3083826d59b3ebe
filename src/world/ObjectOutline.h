// A line around a thing that the player is to notice: the one he aims at, the next one of a lesson.
//
// OutlineRendererFeature draws those that are shown.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <optional>
#include <vector>

class Camera;
class Drawable;

class ObjectOutline final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr float AimWidth = 3;

    Color color{1, 1, 1, 1};
    float intensity = 1;    // of the colour's alpha
    float width = AimWidth; // in pixels of a picture that is 1080 high

    bool Highlighted() const { return highlighted; }
    void SetHighlighted(bool isOn);

    static std::vector<ObjectOutline*> Shown; // in the order in which they came
    static void ResetShown() { Shown.clear(); }

    const std::vector<Ref<Drawable>>& Parts() const { return parts; }
    static bool Drawn(const Drawable* renderer);

    // What it covers of the picture with some room around, from 0 to 1: left, bottom, right, top. None: it
    // isn't in it.
    std::optional<Vec4> ScreenRect(const Camera& camera, const Vec2& margin) const;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void CollectRenderers();
    void UpdateShown();

    bool highlighted = false;
    std::vector<Ref<Drawable>> parts; // found when it is switched on
};

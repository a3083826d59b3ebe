// The second economy's green arrow in the upper half of the screen: it points to where the map's route leads,
// or to what the tutorial is about, and says how far that is. At the wheel it follows the road, on foot it
// leads round walls. The first economy has it for a newcomer's first way home.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/nav/WayOnFoot.h"

#include <optional>

class Camera;
class Label;
class Scene;

class GuideArrowV2 final : public Component {
    MEMBERS_BY_NAME

public:
    static void Init();
    static void Attach(const Scene& scene);

    static bool Blinking(); // his eyes are closed while he is taken elsewhere

protected:
    void OnCreated() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    struct Aim {
        Vec3 point{0};
        float distance = 0; // m
    };

    bool IsBehindWall(const Vec3& player, const SceneObject& mark);
    std::optional<Vec3> Goal(const Vec3& player);
    Aim AimAt(const Vec3& player, const Vec3& goal);
    void Turn(const Vec3& way);
    void Place(const Camera& camera) const;
    void EnsureText();
    void ShowText(const Aim& aim) const;

    Ref<SceneObject> arrow;
    Ref<Label> distanceText;
    Ref<Camera> placeCam;
    WayOnFoot onFoot;
    float alpha = 0;
    float heading = 0; // degrees
    bool hasHeading = false;
};

// The town's lamps at night: how far they burn, and whether traffic drives with its lights on.
//
// All lamps together light the ground through one picture (LampMap). A scene may have real ones besides, of
// which those next to the player shine; the town has none.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>
#include <optional>
#include <vector>

class Light;
class Texture;

class NightStreetLights final : public Component {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<Texture> lightTexture; // in place of the picture that LampMap draws
    Vec4 lightRect{0, 0, 0, 0};
    Vec4 lightHeight{0, 10, 5, 0};
    float intensity = 1;
    float fadeSeconds = 3;
    std::vector<Ref<Light>> lampLights;
    int32_t activeLampLights = 4;
    float lampLightDistance = 70; // m from the player

    static void RequestRescan();           // lamps have come or gone
    static void Rehearse(float forced);    // that level at once, on all of them; -1: as the hour has it
    static std::optional<Vec3> PlayerAt(); // on foot or at the wheel

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    static float Target();
    void Snap();
    void Apply() const;
    void PickLamps();

    static bool rescanRequested;
    static float forcedLevel;

    float level = 0;
    bool hasStarted = false;
    std::vector<float> lampIntensity; // of each lamp when it shines
    double nextLampPick = 0, nextTrafficCheck = 0;
};

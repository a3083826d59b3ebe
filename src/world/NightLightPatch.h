// The lamps of one place, drawn finer than the town's picture has them. Only the one next to the player's
// eyes is shown.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>
#include <vector>

class Texture;

class NightLightPatch final : public Component {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<Texture> lightTexture; // none: LampMap draws one
    Vec4 lightRect{0, 0, 0, 0};            // x and z of its corner, 1 / width and 1 / depth
    Vec4 lightHeight{0, 10, 5, 0};

    static Ref<NightLightPatch> Active;
    static void Clear();
    static void Renew(); // lamps have come or gone

    Vec2 Center() const;

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    static void PickNearest();
    void Draw();
    void Activate();

    bool isDrawn = false;                         // by LampMap
    static std::vector<NightLightPatch*> Enabled; // in the order in which they came
    static double nextPick;
};

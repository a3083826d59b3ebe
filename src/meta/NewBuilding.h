// After the dearest purchase of all: the new building itself, with the sounds of its making, and what it
// brings.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>

class BuildingUpgradeCard;
class Label;
struct GameSound;

class NewBuilding final : public Component {
    MEMBERS_BY_NAME

public:
    static void Present(const BuildingUpgradeCard& built);

    Ref<Label> title;
    Ref<SceneObject> gains, gain; // where they are listed, and the template of one
    std::shared_ptr<GameSound> hammer, applause;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void ListGains(const BuildingUpgradeCard& built) const;
    Routine Celebrate();

    Vec3 eye{0}, seen{0};
    Ref<SceneObject> camera; // in place of the player's eyes
};

// The map of the town, small in the HUD's corner and large on demand.
#pragma once

#include "engine/core/Component.h"

class TownMap;

class WorldMap final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<WorldMap> instance;

    Ref<TownMap> map;
    Ref<SceneObject> initialTarget; // whom it follows from the start

    bool IsFullScreen = false;

    void SetTarget(SceneObject& followed);

protected:
    void OnCreated() override { instance = this; }
    void OnStarted() override;
};

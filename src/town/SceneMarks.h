// Kinds that only mark objects in scenes.
#pragma once

#include "engine/core/Component.h"

class BoxoScript final : public Component {
    MEMBERS_BY_NAME
};

class LevelSetupBuilder final : public Component {
    MEMBERS_BY_NAME
};

// Where somebody's figure appears beside his car, on the map that players share.
class AvatarSpawnLocation final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> activeCarObject;

protected:
    void OnStarted() override;
};

// An arrow that is only seen by whoever builds the scene.
class ArrowPointer final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnEnabled() override;
};

// Shows on the map where the player's own cars stand; the one that he drives is he himself there.
#pragma once

#include "engine/core/Component.h"

#include <utility>
#include <vector>

class TownMap;

class OwnedCarsMapDots final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<TownMap> map;
    Ref<SceneObject> dot; // is copied
    Ref<SceneObject> legend;
    float refreshInterval = 1; // seconds

protected:
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    void Refresh();

    std::vector<std::pair<Ref<SceneObject>, Ref<SceneObject>>> dots; // of each car
    double nextRefresh = 0;
};

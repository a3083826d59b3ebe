// The list of all models with gems for whoever has had one. It is long, so it comes a few rows at a time.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class CarBonusPrefab;

class CarBonusContent final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> carBonusPrefab; // a template
    Ref<SceneObject> parent;         // where the rows go

    void MarkSortDirty() { sortDirty = true; }

protected:
    void OnEnabled() override;
    void OnLateFrame() override;

private:
    Routine SpawnAllCars();
    void SortCars();

    std::vector<int32_t> spawnOrder; // of the models
    std::vector<Ref<CarBonusPrefab>> spawnedBonuses;
    bool sortDirty = false;
};

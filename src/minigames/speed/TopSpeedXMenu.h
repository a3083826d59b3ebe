// The best speeds so far, and the cars that the player can take to the speedway.
#pragma once

#include "minigames/CarChoice.h"

class Label;

class TopSpeedXMenu final : public CarChoice {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> TopSpeedCarPrefab; // a row of the results
    Ref<SceneObject> NoResultPrefab;    // shown when there are none
    Ref<SceneObject> ScrollviewContent; // holds the results
    Ref<Label> buyPriceTxt;

    static int32_t Fee();

    void ShowResults();

protected:
    void OnEnabled() override;
    void SetUpRow(SceneObject& row, const std::string& id) override;
};

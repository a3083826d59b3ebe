// Where the player chooses the car that he drifts with.
#pragma once

#include "minigames/CarChoice.h"

class DriftPopup final : public CarChoice {
    MEMBERS_BY_NAME

public:
    std::string MyCarFullIdString;

    void GoToDrift() const;
    static void Begin(const std::string& carString); // stores and reports it

protected:
    void SetUpRow(SceneObject& row, const std::string& id) override;
};

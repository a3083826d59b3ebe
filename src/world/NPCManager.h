// Sends the town's people home in the evening and out again in the morning.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class CivilianController;

class NPCManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<NPCManager> Instance;

    std::vector<Ref<CivilianController>> Civilians;
    bool SendEveryoneToHome = false; // they are at home, or on their way
    float GoingOutHour = 8, GoingHomeHour = 20;

protected:
    void OnCreated() override;

private:
    void FindThemAtHome(); // who comes into town before morning
    void LookAtClock();
};

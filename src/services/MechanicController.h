// The work of a mechanic.
#pragma once

#include "services/ServiceWorker.h"

namespace Hearthforge {

class MechanicController final : public ServiceWorker {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> initialPos;   // his post
    Ref<SceneObject> repairTarget; // under the lift
    float repairSeconds = 120;     // of the job
    Ref<SceneObject> QuestionMark; // over him while he is idle

    float JobTotal() const override { return repairSeconds; }
    void StartRepairAt(); // of the car on his lift
};

}

// The work of the attendant at the automatic wash.
#pragma once

#include "services/ServiceWorker.h"

namespace Hearthforge {

class AutomaticCarWashController final : public ServiceWorker {
    MEMBERS_BY_NAME

public:
    AutomaticCarWashController();

    float washingSeconds = 160;    // of the job
    Ref<SceneObject> QuestionMark; // over her while she is idle

    float JobTotal() const override { return washingSeconds; }
    void StartAutoWash(); // of the car in the bay

protected:
    void OnWorked(float part) override;
    void OnDone(bool isEarly) override;
    void OnFreed(SceneObject* car) override;

private:
    void SetWashing(bool isWashing);

    int32_t tlmWashCost = 0; // for the report of a car that is gone before it is clean
};

}

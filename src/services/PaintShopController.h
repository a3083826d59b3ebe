// The work of the painter.
#pragma once

#include "services/ServiceWorker.h"

namespace Hearthforge {

class PaintShopController final : public ServiceWorker {
    MEMBERS_BY_NAME

public:
    PaintShopController();

    Ref<SceneObject> initialPos;   // his post
    Ref<SceneObject> repairTarget; // where he begins
    float repairSeconds = 120;     // of the job
    Ref<SceneObject> QuestionMark; // over him while he is idle

    float JobTotal() const override { return repairSeconds; }
    void StartPaintAt(); // of the car in the bay

protected:
    void OnWorked(float part) override;
    void OnDone(bool isEarly) override;
    void OnFreed(SceneObject* car) override;
};

}

// The work of the painter: as long as it takes he sprays the car, and the paint follows his gun.
#pragma once

#include "engine/core/Math.h"
#include "services/ServiceWorker.h"

#include <memory>
#include <optional>

struct GameSound;

namespace Hearthforge {

class PaintShopController final : public ServiceWorker {
    MEMBERS_BY_NAME

public:
    PaintShopController();

    Ref<SceneObject> repairTarget; // where he works; without it he does nothing
    float repairSeconds = 120;     // of the job
    Ref<SceneObject> QuestionMark; // over him while he is idle

    std::shared_ptr<GameSound> compressorStops;

    // How he works where he has no CarPainterSprayer.
    std::string repairTriggerParam = "Repair", repairingBoolParam = "IsRepairing";
    bool useRepairTrigger = true, useRepairBool = false;

    std::optional<Color> coatBefore; // what the car wore until it was paid; else what it wears

    float JobTotal() const override { return repairSeconds; }
    void StartPaintAt(); // of the car in the bay

protected:
    void OnWorked(float part) override;
    void OnDone(bool isEarly) override;
    void OnFreed(SceneObject* car) override;

private:
    void StartPaintVisuals(SceneObject& car);
    void StopPaintVisuals();
};

}

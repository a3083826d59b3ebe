// Marks on the rev counter where the engine of the car being driven has had enough.
#pragma once

#include "engine/core/Component.h"

#include <memory>

class CarController;
class Picture;
struct QorRPMGaugeSO;

class QorGaugeRedLine final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Picture> redlineImage;
    std::shared_ptr<QorRPMGaugeSO> rpmGauge;
    Ref<CarController> vehicle;

protected:
    void OnFrame() override;
};

// A gate over the road that pays whoever goes through it fast enough, once a day.
#pragma once

#include "engine/core/Component.h"

class Label;

class SpeedCameraCity final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t SpeedToBeat = 80;         // km/h
    std::vector<Ref<Label>> SpeedTxt; // on both sides

protected:
    void OnStarted() override;
    void OnTriggerEntered(Collider& visitor) override;

private:
    std::string PaidKey() const; // the day of the last pass
};

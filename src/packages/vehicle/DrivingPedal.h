// A button on the screen that drives as long as a finger is on it. The finger may slide on to the next one.
#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/ui/PointerReceiver.h"

#include <algorithm>

enum class PedalType : int32_t { Gas, Brake, Left, Right, Handbrake, Boost };

class DrivingPedal final : public PointerReceiver {
    MEMBERS_BY_NAME

public:
    PedalType type = PedalType::Gas;

protected:
    void OnFrame() override;
    void OnPressed(const Pointer& /*pointer*/) override { ++fingers; }
    void OnReleased(const Pointer& /*pointer*/) override { fingers = std::max(fingers - 1, 0); }
    void OnDisabled() override { fingers = 0; }
    bool TakesSlides() const override { return true; }

private:
    int fingers = 0;
};

ENUM_NAMES(PedalType, {"Gas", PedalType::Gas}, {"Brake", PedalType::Brake}, {"Left", PedalType::Left},
           {"Right", PedalType::Right}, {"Handbrake", PedalType::Handbrake}, {"Boost", PedalType::Boost});

// A piece of furniture: what it is and costs, and how worn it is.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"
#include "engine/ui/Sprite.h"

#include <string>

class ParticleEmitter;

namespace Hearthforge {

enum class EquipmentType : int32_t { Decoration, Poster }; // stands on the floor, or hangs on a wall

class PhysicalEquipmentDetails final : public Component {
    MEMBERS_BY_NAME

public:
    std::string Name; // also where the save has it
    EquipmentType equipmentType = EquipmentType::Decoration;
    int32_t Price = 0; // coins
    int32_t RepairingPrice = 0;
    SpritePtr ImageSprite;
    int32_t TotalHealth = 100;
    int32_t Consumption = 4;            // of its health by each use
    Ref<ParticleEmitter> FaultParticle; // while it is broken

    int32_t equipmentIndex = -1; // of a placed one: its slot in the save
    int32_t Health = 100;

    // As objectives count it.
    const char* TypeName() const { return equipmentType == EquipmentType::Poster ? "Poster" : "Decoration"; }

    void LoadProfile();
    void UseTheEquipment();
    void Fix();

private:
    std::string HealthKey() const;
};

}

ENUM_NAMES(Hearthforge::EquipmentType, {"Decoration", Hearthforge::EquipmentType::Decoration},
           {"Poster", Hearthforge::EquipmentType::Poster});

#include "player/furniture/PhysicalEquipmentDetails.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/ParticleEmitter.h"
#include "player/furniture/InventoryManager.h"

#include <fmt/format.h>

#include <algorithm>

KIND(Hearthforge::PhysicalEquipmentDetails, Component)
{
    FIELD(Name);
    FIELD(equipmentType);
    FIELD(Price);
    FIELD(RepairingPrice);
    FIELD(ImageSprite);
    FIELD(TotalHealth);
    FIELD(Consumption);
    FIELD(FaultParticle);
}

namespace Hearthforge {

std::string PhysicalEquipmentDetails::HealthKey() const
{
    return fmt::format("{}{}_Health", Name, equipmentIndex);
}

void PhysicalEquipmentDetails::LoadProfile()
{
    Health = Prefs::GetInt(HealthKey(), TotalHealth);
    if (!FaultParticle)
        return;
    if (Health <= 0)
        FaultParticle->Play();
    else
        FaultParticle->Stop();
}

void PhysicalEquipmentDetails::UseTheEquipment()
{
    if (Consumption >= Health && FaultParticle && !FaultParticle->IsPlaying())
        FaultParticle->Play();
    Health = std::max(Health - Consumption, 0);
    Prefs::SetInt(HealthKey(), Health);
    Prefs::Save();
}

void PhysicalEquipmentDetails::Fix()
{
    Prefs::SetInt(HealthKey(), TotalHealth);
    Prefs::Save();
    if (InventoryManager::Instance)
        InventoryManager::Instance->ShowWork(Object().Position());
    if (FaultParticle)
        FaultParticle->Stop();
    Health = TotalHealth;
}

}

#include "minigames/drag/Kelt_FinishLineTrigger.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "minigames/drag/Kelt_GameplayManager.h"
#include "minigames/drag/Kelt_Player.h"

KIND(Kelt_FinishLineTrigger, Component) {}

void Kelt_FinishLineTrigger::OnTriggerEntered(Collider& visitor)
{
    Kelt_GameplayManager* race = Kelt_GameplayManager::Instance();
    if (Kelt_Player* car = visitor.Object().GetAbove<Kelt_Player>(); race && car)
        race->OnRaceFinish(*car);
}

#include "world/NPCManager.h"

#include "engine/core/Members.h"
#include "world/CityPointsManager.h"
#include "world/CivilianController.h"
#include "world/DayNightManager.h"

KIND(NPCManager, Component)
{
    FIELD(Civilians);
    FIELD(GoingOutHour);
    FIELD(GoingHomeHour);
    OPERATION(LookAtClock);
    OPERATION(FindThemAtHome);
}

Ref<NPCManager> NPCManager::Instance;

void NPCManager::OnCreated()
{
    Instance = this;
    CallLater("FindThemAtHome", 0); // once the clock has its time
    CallRepeatedly("LookAtClock", 10, 10);
}

void NPCManager::FindThemAtHome()
{
    SendEveryoneToHome = DayNightManager::Instance->time / 3600 < GoingOutHour;
    for (const Ref<CivilianController>& civilian : Civilians)
        if (civilian && SendEveryoneToHome)
            civilian->Object().SetActive(false);
}

void NPCManager::LookAtClock()
{
    const float hour = DayNightManager::Instance->time / 3600;
    const bool isNight = hour > GoingHomeHour || hour < GoingOutHour; // the evening may be over by now
    if (isNight && !SendEveryoneToHome) {
        for (const Ref<CivilianController>& civilian : Civilians)
            if (civilian)
                civilian->GoToHome(*CityPointsManager::Instance->GetRandomDoor());
        SendEveryoneToHome = true;
    } else if (!isNight && SendEveryoneToHome) {
        for (const Ref<CivilianController>& civilian : Civilians)
            if (civilian)
                civilian->OutFromHome();
        SendEveryoneToHome = false;
    }
}

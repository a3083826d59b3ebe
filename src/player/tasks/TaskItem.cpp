#include "player/tasks/TaskItem.h"

#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

RECORD(Hearthforge::TaskItem)
{
    FIELD(ID);
    FIELD(Description);
    FIELD(Icon);
    FIELD(ObjectiveName);
    FIELD(TotalAmount);
    FIELD(CoinAmount);
    FIELD(GivesCar);
    FIELD(NextTaskIDToAssign);
    FIELD(Starting_Object);
    FIELD(Starting_Event_Name);
    FIELD(End_Object);
    FIELD(End_Event_Name);
    FIELD(ShowMarker);
    FIELD(MarkerName);
    FIELD(Place);
    FIELD(ShowNaviPath);
    FIELD(NaviPathObjectName);
    FIELD(Economy);
    FIELD(FromLevel);
    FIELD(FromDay);
    FIELD(Coins);
    FIELD(Gems);
    FIELD(Within);
    FIELD(Needs);
    FIELD(ComesAgainAfter);
    FIELD(IsUrgent);
}

static const RecordAsset<Hearthforge::TaskItem> asset("TaskItem");

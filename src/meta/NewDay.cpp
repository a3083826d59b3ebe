/*
 * Asks for the daily reward's announcement after 5 seconds and then every 15, except while the
 * tutorial is active.
 */
#include "meta/NewDay.h"

#include "engine/core/Members.h"
#include "meta/TutorialV2.h"
#include "store/DailyReward.h"
#include "ui/panels/PanelId.h"

KIND(NewDay, Component) {}

void NewDay::OnStarted()
{
    CallRepeatedly(&NewDay::Greet, 5, 15);
}

void NewDay::Greet()
{
    if (!TutorialV2::Active())
        FreeItemsCounterDailyReward::AnnounceNewDay(PanelId::DailyRewardPopup);
}

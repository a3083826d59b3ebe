#include "meta/RedDot.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "meta/CarBonusPrefab.h"
#include "meta/RedDots.h"
#include "meta/TaskPrefab.h"
#include "meta/TutorialV2.h"

KIND(RedDot, Component)
{
    FIELD(kind);
    FIELD(key);
    FIELD(dot);
}

static constexpr double Pause = 0.5; // seconds between two looks

// The list of all tasks is long, and several dots ask for it: they share what one has found out.
static bool AnyTaskClaimable()
{
    static double askedAt = -Pause;
    static bool answer = false;
    if (Clock::UnscaledTime() - askedAt >= Pause) {
        askedAt = Clock::UnscaledTime();
        answer = RedDots::AnyTaskClaimable();
    }
    return answer;
}

bool RedDot::Evaluate() const
{
    if (TutorialV2::Active()) // which shows one thing at a time
        return false;
    switch (kind) {
    case Kind::Missions:
        return AnyTaskClaimable() || RedDots::AnyCarBonusClaimable();
    case Kind::MissionTasks:
        return AnyTaskClaimable();
    case Kind::MissionCarBonus:
        return RedDots::AnyCarBonusClaimable();
    case Kind::Upgrades:
    case Kind::Skills:
        return RedDots::AnySkillAvailable();
    case Kind::SkillNode:
        return RedDots::SkillAvailable(key);
    case Kind::TaskItem: {
        const TaskPrefab* row = Object().GetAbove<TaskPrefab>();
        return row && row->task.CanClaim();
    }
    case Kind::CarBonusItem: {
        const CarBonusPrefab* row = Object().GetAbove<CarBonusPrefab>();
        return row && RedDots::CarBonusClaimable(row->carNbr);
    }
    }
    return false;
}

void RedDot::OnEnabled()
{
    nextCheck = 0;
    if (dot)
        dot->SetActive(false);
}

void RedDot::OnFrame()
{
    if (!dot || Clock::UnscaledTime() < nextCheck)
        return;
    nextCheck = Clock::UnscaledTime() + Pause;
    dot->SetActive(Evaluate());
}

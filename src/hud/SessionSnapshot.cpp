// How the player stands when he comes into the town: told once a visit.
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "market/MarketServiceV2.h"
#include "meta/RedDotConfig.h"
#include "meta/RedDots.h"
#include "meta/SkillData.h"
#include "meta/SkillsV2.h"
#include "meta/TasksV2.h"
#include "meta/TutorialV2.h"
#include "meta/WorkersV2.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/Bills.h"
#include "state/EconomyService.h"
#include "state/PlayerStats.h"
#include "state/Progress.h"
#include "state/VouchersV2.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/WheelTokensV2.h"
#include "store/FreeRewards.h"
#include "trading/ShowroomParkingSpots.h"

#include <fmt/format.h>

#include <algorithm>

namespace Hearthforge {

// Collects the player's money, progress, parking and claimable counts and sends them as one
// telemetry snapshot. TelemetrySessionSnapshot drives the work and asks EconomyService::IsV2 which
// economy is running. In the second one the voucher total fills the freePasses field, and a
// separate session_v2 event goes out along the way. The skill and mission counters make the same
// choice for themselves, and without V2 they return -1 when the red dot config gives them nothing
// to count from.
static int32_t FreePasses()
{
    int32_t sum = 0;
    // Walks the numeric values from 0 up to and including BusTicket, so a kind numbered after
    // BusTicket would be left out of the sum.
    for (int32_t kind = 0; kind <= int32_t(FreeKind::BusTicket); ++kind)
        sum += FreeRewards::Count(FreeKind(kind));
    return sum;
}

// The second economy's vouchers and all that only it has.
static int32_t TellSessionV2()
{
    using enum VouchersV2::Kind;
    const int32_t repair = VouchersV2::Count(Repair), paint = VouchersV2::Count(Paint),
                  wash = VouchersV2::Count(Wash);
    int32_t hired = 0;
    for (const WorkersV2::WorkerKind& kind : WorkersV2::WorkerKind::All())
        hired += WorkersV2::Hired(kind.worker);
    const std::string detail = fmt::format("repair:{}|paint:{}|wash:{}|tut:{}|day:{}", repair, paint, wash,
                                           int32_t(TutorialV2::Step()), MarketServiceV2::Day());
    Telemetry::EconV2Action("session_v2", {.amount = WheelTokensV2::Count(), .detail = detail, .n = hired});
    // Only the vouchers are returned: with 2 repair, 1 paint and 0 wash the caller gets 3, while
    // wheel tokens and hired workers travel in the event alone.
    return repair + paint + wash;
}

void GameCanvas::TelemetrySessionSnapshot()
{
    const PlayerValues& player = AdvancedGameManager::Instance->playerValues;
    const int32_t dealershipLevel = Progress::DealershipLevel.Get();
    // With V2 this call also sends session_v2, so that event leaves before SetDealerLevel runs
    // below.
    const int32_t free = EconomyService::IsV2() ? TellSessionV2() : FreePasses();
    Telemetry::SetDealerLevel(dealershipLevel);
    Telemetry::SessionSnapshot({.coins = player.Money,
                                .gems = player.Gems,
                                .experience = QorPlayerPref::Experience.Get(),
                                .carsOwned = PlayerStats::CarsInGarage(),
                                .capacity = ShowroomParkingSpots::TelemetryCapacity(),
                                .dealershipLevel = dealershipLevel,
                                .houseLevel = Progress::HouseLevel.Get(),
                                .freePasses = free,
                                .taxDays = Bills::DaysDue(),
                                .skills = TelemetrySkillsUnlocked(),
                                .claimableMissions = TelemetryMissionsClaimable()});
}

static int32_t OwnedSkillsV2()
{
    int32_t count = 0;
    for (int line = 0; line < SkillsV2::Lines; ++line)
        for (int column = 0; column < SkillsV2::Columns; ++column)
            count += SkillsV2::Owned(line, column);
    return count;
}

int32_t GameCanvas::TelemetrySkillsUnlocked()
{
    if (EconomyService::IsV2())
        return OwnedSkillsV2();
    const RedDotConfig* config = RedDotConfig::Instance();
    // -1 means there were no rules to check, which keeps it apart from a real 0 where rules exist
    // but no skill is learnt.
    if (!config || config->skills.empty())
        return -1;
    return int32_t(std::ranges::count_if(config->skills, SkillData::IsLearnt, &RedDotConfig::SkillRule::key));
}

int32_t GameCanvas::TelemetryMissionsClaimable()
{
    // V2 counts the current tasks only; the car bonuses added further down belong to the other
    // economy.
    if (EconomyService::IsV2())
        return int32_t(std::ranges::count_if(TasksV2::Current(), &TaskInfo::CanClaim));
    const RedDotConfig* config = RedDotConfig::Instance();
    if (!config || config->tasks.empty())
        return -1;
    int32_t count = int32_t(std::ranges::count_if(config->tasks, &TaskInfo::CanClaim));
    // Without a CarsInfo instance the number of models is 0, so the loop is skipped and the task
    // count stands alone.
    const size_t models = CarsInfo::instance ? CarsInfo::instance->carinfo.size() : 0;
    for (size_t car = 0; car < models; ++car)
        count += RedDots::CarBonusClaimable(int32_t(car));
    return count;
}

}

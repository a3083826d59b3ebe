#include "meta/WorkersV2.h"

#include "base/NumberText.h"
#include "economy/EconomyProfileV2.h"
#include "engine/content/Scenes.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Startup.h"
#include "market/MarketServiceV2.h"
#include "meta/Deeds.h"
#include "meta/WorkersV2Runner.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "state/Till.h"

#include <algorithm>

namespace WorkersV2 {

static const StartupHook hook(StartupMoment::AfterFirstScene, 0, &Init);

static constexpr StoredText DriverReadyKey{"v2_driver_ready"}; // the game minute from which he is rested

static const Economy::WorkerValues& Values()
{
    return EconomyService::Profile().worker;
}

static double Now()
{
    return MarketServiceV2::GameMinuteNow();
}

static std::string NameOf(Worker worker)
{
    return WorkerKind::Of(worker).name;
}

static std::string Key(Worker worker)
{
    return "v2_worker_" + NameOf(worker);
}

static double HoursUntil(double minute)
{
    return std::clamp((minute - Now()) / 60, 0.0, double(Values().dayHours)); // damaged saves hold any number
}

// --- whom he can hire --------------------------------------------------------------------------------------

bool Unlocked()
{
    return EconomyService::IsV2() && Progress::Level() >= EconomyService::Profile().unlocks.workers;
}

std::string Missing(Worker worker)
{
    return WorkerKind::Of(worker).Missing();
}

int32_t DayGems(Worker worker)
{
    return WorkerKind::Of(worker).DayGems(Values());
}

bool HireForADay(Worker worker)
{
    using namespace Hearthforge;
    if (!Missing(worker).empty() || Hired(worker))
        return false;
    const int32_t price = DayGems(worker);
    return Till::Sell(Gems(price), {"salary", "worker_" + NameOf(worker)}, [&] {
        Prefs::SetText(Key(worker) + "_until", NumberToText(Now() + Values().dayHours * 60));
        Deeds::Count(Deeds::HelpHired);
        Telemetry::EconV2Action("worker_hired_" + NameOf(worker), {.amount = price, .currency = "gems"});
    });
}

void GrantPermanent(Worker worker)
{
    if (!Permanent(worker)) // he may come again with a bundle
        Deeds::Count(Deeds::HelpHired);
    Prefs::SetInt(Key(worker) + "_perm", 1);
    Prefs::Save();
    Telemetry::EconV2Action("worker_permanent_" + NameOf(worker));
}

// --- who is here -------------------------------------------------------------------------------------------

static double Until(Worker worker)
{
    return TextToNumber(Prefs::GetText(Key(worker) + "_until")).value_or(0);
}

bool Permanent(Worker worker)
{
    return Prefs::GetInt(Key(worker) + "_perm") == 1;
}

// A damaged save would keep him for ever. What is left at first may be the whole day and a rounding more.
bool Hired(Worker worker)
{
    const double minutesLeft = Until(worker) - Now();
    return EconomyService::IsV2() &&
           (Permanent(worker) || (minutesLeft > 0 && minutesLeft < Values().dayHours * 60 + 1));
}

double HoursLeft(Worker worker)
{
    return HoursUntil(Until(worker));
}

// --- the driver's rest -------------------------------------------------------------------------------------

static double DriverReadyAt()
{
    return TextToNumber(DriverReadyKey.Get()).value_or(0);
}

bool DriverReady()
{
    const double rest = DriverReadyAt() - Now(); // minutes; a damaged save would let him rest for ever
    return Hired(Worker::Driver) && Missing(Worker::Driver).empty() &&
           (rest <= 0 || rest > Values().dayHours * 60);
}

double DriverRestHoursLeft()
{
    return HoursUntil(DriverReadyAt());
}

void UseDriver()
{
    const Economy::DriverWorkerValues& driver = Values().driver;
    const double hours = Permanent(Worker::Driver) ? driver.premiumCooldownH : driver.cooldownH;
    DriverReadyKey.Set(NumberToText(Now() + hours * 60));
    Prefs::Save();
    Telemetry::EconV2Action("driver_used");
}

// --- the scene ---------------------------------------------------------------------------------------------

void Init()
{
    Scenes::Loaded().Add([](Ref<Scene> scene) { Attach(*scene); });
    Attach(*Scene::Active());
}

void Attach(const Scene& scene)
{
    if (EconomyService::IsV2() && scene.Name() == "Gameplay" && !Find::First<WorkersV2Runner>(true))
        SceneObject::Create("WorkersV2")->Add<WorkersV2Runner>();
}

}

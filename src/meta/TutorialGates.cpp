// What the rest of the game does differently during the tutorial. All of it follows from the number of the
// step alone, whether or not the tutorial's component exists.
#include "economy/EconomyProfileV2.h"
#include "engine/core/Find.h"
#include "hud/GameCanvas.h"
#include "meta/Deeds.h"
#include "meta/TutorialV2.h"
#include "state/Bills.h"
#include "state/EconomyService.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/TransportV2.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/menus/TravelCard.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSounds.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <algorithm>

using Hearthforge::CarInfoRandomizer;
using Hearthforge::GameCanvas;
using enum TutorialStep;

// --- buying and selling ------------------------------------------------------------------------------------

bool TutorialV2::ForcesStarter()
{
    return Step() < BringItHome || Deeds::Done(Deeds::CarBought) == 0; // he could hardly pay for another
}

int32_t TutorialV2::BuySureAfterRefusals()
{
    return Step() <= BuyFirstCar ? 0 : -1;
}

bool TutorialV2::HoldsClients()
{
    return Step() == ListFirstCar;
}

bool TutorialV2::LaptopOnlyMyCars()
{
    return Step() == ListFirstCar && !FirstCarListed();
}

bool TutorialV2::LaptopOnlyBuyCars()
{
    return Step() == BuySecondCar;
}

void TutorialV2::OpenOfficeOnListing()
{
    ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    GameCanvas* hud = GameCanvas::Instance.Get();
    const DayNightManager* clock = DayNightManager::Instance.Get();
    if (Active() && showroom && hud && !showroom->DealershipOpen && clock && !clock->isDark &&
        !Bills::KeepOfficeShut())
        DealershipDoor::OpenForTheDay("listing");
    CheckSoon(); // or the button to sell it would glow on, and take it back
    if (hud && Active() && Step() > ListFirstCar) {
        hud->UpgradeMenuObj.SetActive(false); // the buyer comes to the car
        hud->LaptopPopup.SetActive(false);
    }
}

// --- the day -----------------------------------------------------------------------------------------------

double TutorialV2::ClockHoldHour()
{
    const TutorialStep step = Step();
    if (step >= Done || step == SleepAtHome || FirstCarListed())
        return 0;
    const Economy::TimeValues& time = EconomyService::Profile().time;
    if (step < SleepAtHome)
        return time.tutorialHold;
    return time.tutorialDay1[step <= SellFirstCar ? 0 : 2];
}

bool TutorialV2::DefersNaming()
{
    return Step() < NameOffice;
}

bool TutorialV2::SkipsFirstNightSummary()
{
    return Step() < ReopenOffice;
}

// --- the way -----------------------------------------------------------------------------------------------

static constexpr float ExitHintMeters = 15;

static Ref<SceneObject> entryCar; // the one that the player drives, and where he got in
static Vec3 entryPosition;
static bool droveFromEntry = false;

void TutorialV2::TrackExitHint()
{
    const GameCanvas* hud = GameCanvas::Instance.Get();
    const CarInfoRandomizer* car = hud ? ServicePrices::Info(hud->CurrentSelectedCar.Get()) : nullptr;
    if (!car || !car->isInCar) {
        entryCar = {};
        droveFromEntry = false;
        return;
    }
    const Vec3 position = car->Object().Position();
    if (entryCar != &car->Object()) {
        entryCar = &car->Object();
        entryPosition = position;
        droveFromEntry = false;
    } else if (glm::distance(position, entryPosition) >= ExitHintMeters)
        droveFromEntry = true;
}

void TutorialV2::GoOnDriving(SceneObject& car)
{
    entryCar = &car;
    droveFromEntry = true;
}

bool TutorialV2::WantsExitHint()
{
    return Active() && droveFromEntry;
}

bool TutorialV2::LocksMinimap()
{
    return Step() == BringItHome &&
           std::ranges::any_of(Find::All<CarInfoRandomizer>(),
                               [](const CarInfoRandomizer* car) { return car->isPurchased && car->isInCar; });
}

const std::vector<std::string_view>& TutorialV2::MapTargets()
{
    using Pins = const std::vector<std::string_view>;
    static Pins none, town{"NeighbourHoodMinimap"}, car{"TutorialCarPinV2"}, home{"Home"},
        office{"DealershipMinimap"}, repair{"CarRepairMinimap"}, paint{"CarPaintMinimap"};
    const TutorialStep step = Step();
    switch (Active() && step >= BringItToRepair && Instance ? Task(step) : step) {
    case GoToVillage:
        return town;
    case BuyFirstCar:
        return car;
    case BringItHome:
    case ListFirstCar:
    case ReopenOffice:
    case SellFirstCar:
    case BuySecondCar:
    case SellSecondCar:
        return office;
    case SleepAtHome:
        return home;
    case BringItToRepair:
    case HaveItRepaired:
        return repair;
    case HaveItPainted:
        return paint;
    case Begin:
    case OpenOffice:
    case NameOffice:
    case Done:
        break;
    }
    return none;
}

bool TutorialV2::WantsTravelTo(Destination::Id place)
{
    const TutorialStep step = Step();
    const bool leavesCar = step == BringItHome || (step != SleepAtHome && TransportV2::DrivenCar());
    return Active() && !leavesCar && std::ranges::count(MapTargets(), Destination::Of(place).pin) > 0;
}

void TutorialV2::YardPieceDone()
{
    CheckSoon();
    GameAudio::Play(GameAudio::Sounds().objectiveAssigned);
}

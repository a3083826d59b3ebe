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
#include "trading/ShowroomParkingSpots.h"
#include "ui/menus/TravelCard.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSounds.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <algorithm>

using Hearthforge::CarInfoRandomizer;
using Hearthforge::GameCanvas;

// --- buying and selling ------------------------------------------------------------------------------------

bool TutorialV2::ForcesStarter()
{
    return Step() < 6 || Deeds::Done(Deeds::CarBought) == 0; // he could hardly pay for another
}

int32_t TutorialV2::BuySureAfterRefusals()
{
    return Step() <= 5 ? 0 : -1;
}

bool TutorialV2::HoldsClients()
{
    return Step() == 7;
}

bool TutorialV2::LaptopOnlyMyCars()
{
    return Step() == 7 && !FirstCarListed();
}

bool TutorialV2::LaptopOnlyBuyCars()
{
    return Step() == 11;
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
    if (hud && Active() && Step() > 7) {
        hud->UpgradeMenuObj.SetActive(false); // the buyer comes to the car
        hud->LaptopPopup.SetActive(false);
    }
}

// --- the day -----------------------------------------------------------------------------------------------

double TutorialV2::ClockHoldHour()
{
    const int32_t step = Step();
    if (step >= Done || step == 8 || FirstCarListed())
        return 0;
    const Economy::TimeValues& time = EconomyService::Profile().time;
    if (step < 8)
        return time.tutorialHold;
    return time.tutorialDay1[step <= 10 ? 0 : 2];
}

bool TutorialV2::DefersNaming()
{
    return Step() < 3;
}

bool TutorialV2::SkipsFirstNightSummary()
{
    return Step() < 9;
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

bool TutorialV2::WantsExitHint()
{
    return Active() && droveFromEntry;
}

bool TutorialV2::LocksMinimap()
{
    return Step() == 6 &&
           std::ranges::any_of(Find::All<CarInfoRandomizer>(),
                               [](const CarInfoRandomizer* car) { return car->isPurchased && car->isInCar; });
}

const std::vector<std::string_view>& TutorialV2::MapTargets()
{
    using Pins = const std::vector<std::string_view>;
    static Pins none, town{"NeighbourHoodMinimap"}, car{"TutorialCarPinV2"}, home{"Home"},
        office{"DealershipMinimap"}, repair{"CarRepairMinimap"}, paint{"CarPaintMinimap"};
    const int32_t step = Step();
    switch (Active() && step >= 12 && Instance ? Task(step) : step) {
    case 4:
        return town;
    case 5:
        return car;
    case 6:
    case 7:
    case 9:
    case 10:
    case 11:
    case 15:
        return office;
    case 8:
        return home;
    case 12:
    case 13:
        return repair;
    case 14:
        return paint;
    default:
        return none;
    }
}

bool TutorialV2::WantsTravelTo(Destination::Id place)
{
    return Active() && std::ranges::count(MapTargets(), Destination::Of(place).pin) > 0;
}

void TutorialV2::YardPieceDone()
{
    CheckSoon();
    GameAudio::Play(GameAudio::Sounds().objectiveAssigned);
}

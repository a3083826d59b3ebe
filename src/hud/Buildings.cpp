// The player's dealership and house: the buildings of their levels, and the name on the signs.
#include "engine/content/Content.h"
#include "engine/core/Handlers.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/DealershipNameV2.h"
#include "meta/Deeds.h"
#include "player/furniture/InventoryManager.h"
#include "player/homeless/HomelessNpc.h"
#include "player/yard/DirtManager.h"
#include "player/yard/YardCleanupObjective.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "store/StoreNotice.h"
#include "town/HouseLayout.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/ToggleButtonVisual.h"
#include "ui/notifications/NotificationBand.h"
#include "ui/panels/PopupQueue.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"
#include "world/Grass.h"
#include "world/NightStreetLights.h"

#include <fmt/format.h>

// Of whoever taps the red word.
static void TellHowToOpen()
{
    const auto& yard = ShowroomParkingSpots::instance;
    if (!yard)
        return;
    if (yard->DealershipOpen)
        return NotificationBand::Show(Texts::GetOrTerm("Dealership open"), NotificationBand::Kind::Hint);
    const bool isDark = DayNightManager::Instance && DayNightManager::Instance->isDark;
    NotificationBand::Show(Texts::GetOrTerm(isDark ? "Buyers go home at night." : "Open the door for buyers"),
                           NotificationBand::Kind::Hint);
}

MEMBERS(Hearthforge::GameCanvas)
{
    HANDLER(TellHowToOpen, ::TellHowToOpen());
    FIELD(DealershipTxt);
    FIELD(DealershipOpenCloseTxt);
    FIELD(dealershipSign);
    FIELD(DealershipNames);
    FIELD(Dealership0Position);
    FIELD(Dealership1Position);
    FIELD(Dealership2Position);
    FIELD(Dealership3Position);
    FIELD(House0Position);
    FIELD(House1Position);
    FIELD(House2Position);
    FIELD(House3Position);
    FIELD(StartPlayerosition);
    FIELD(DealershipInstance);
    FIELD(HouseInstance);
    OPERATION(ApplyDealershipNameRealtime);
}

namespace Hearthforge {

static constexpr int32_t HighestLevel = 3;
static constexpr Vec3 OverTheDoor{0, 0.55f, 0.7f}; // metres from the middle of its upper edge

// A damaged save may hold one that doesn't exist: without a house nobody could sleep.
static int32_t Mended(const Stored<int32_t>& level)
{
    const int32_t mended = std::clamp(level.Get(), 0, HighestLevel);
    if (mended != level.Get())
        level.Set(mended);
    return mended;
}

// Puts a level's building in the place of the one before.
static void Build(Ref<SceneObject>& building, std::string_view templates, int32_t level,
                  const Ref<SceneObject>& place)
{
    if (building) {
        building->SetActive(false);
        building->Destroy();
    }
    building = {};
    if (place)
        if (const SceneObject* model = Content::Template(fmt::format("{}{}", templates, level)))
            building = model->Instantiate(place.Get());
}

void GameCanvas::LoadDealership()
{
    const Ref<SceneObject> places[] = {Dealership0Position, Dealership1Position, Dealership2Position,
                                       Dealership3Position};
    const int32_t level = Mended(Progress::DealershipLevel);
    const bool isUpgrade = bool(DealershipInstance);
    Build(DealershipInstance, DealershipModels, level, places[level]);
    if (level > 0)
        Deeds::Count(Deeds::DealershipUpgrade);

    if (const DealershipDoor* door =
            DealershipInstance ? DealershipInstance->GetBelow<DealershipDoor>(true) : nullptr;
        door && door->DoorMesh && OpenDoorArrows) {
        const Bounds opening = door->Doorway().Get<Collider>()->WorldBounds();
        OpenDoorArrows->SetPosition(opening.Center() + opening.HalfSize() * Space::Up +
                                    DealershipInstance->DirectionToWorld(OverTheDoor));
    }
    if (ShowroomParkingSpots::instance)
        ShowroomParkingSpots::instance->OnDealershipLoaded(DealershipInstance.Get());
    if (DirtManager::instance)
        DirtManager::instance->PlaceForLevel(level);
    if (InventoryManager::Instance)
        InventoryManager::Instance->OnBuildingLoaded(isUpgrade);
    HomelessNpc::OnDealershipLoaded();
    YardCleanupObjective::Refresh();
    NightStreetLights::RequestRescan();
    Grass::Renew();
}

void GameCanvas::CloseDealership()
{
    if (ShowroomParkingSpots::instance)
        ShowroomParkingSpots::instance->DealershipOpen = false;
    ShowWhetherOpen(false);
}

// Its ground tells it, too, to whoever sees red and green alike: red can't be read on the dark one.
void GameCanvas::ShowWhetherOpen(bool isOpen)
{
    if (DealershipTxt) {
        DealershipTxt->SetTerm(isOpen ? "OPEN" : "Closed");
        DealershipTxt->SetColor(isOpen ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1});
    }
    if (dealershipSign)
        dealershipSign->SetOn(isOpen);
}

void GameCanvas::LoadHouse(bool isUpgrade)
{
    const Ref<SceneObject> places[] = {House0Position, House1Position, House2Position, House3Position};
    const int32_t level = Mended(Progress::HouseLevel);
    Build(HouseInstance, HouseModels, level, places[level]);
    if (level > 0)
        Deeds::Count(Deeds::HouseUpgrade);
    if (HouseLayout* layout =
            isUpgrade && HouseInstance ? HouseInstance->GetBelow<HouseLayout>(true) : nullptr)
        layout->MoveOccupantsOut();
    if (InventoryManager::Instance)
        InventoryManager::Instance->OnBuildingLoaded(isUpgrade);
    NightStreetLights::RequestRescan();
    Grass::Renew();
}

// --- the name ----------------------------------------------------------------------------------------------

static std::string AnyName()
{
    return fmt::format("Dealership {}", Random::Shared().Below(100'000));
}

void GameCanvas::NameDealership(const std::string& name, const std::string& onboardingStep)
{
    Progress::DealershipName.Set(name);
    Telemetry::OnboardingStep(onboardingStep);
    if (DealershipDoor::Instance)
        DealershipDoor::Instance->ApplyDealershipName();
    ChooseNamePopup.SetActive(false);
    Prefs::Save();
    if (DayNightManager::Instance)
        DayNightManager::Instance->canStartDayNight = true;
    if (!EconomyService::IsV2())
        StoreNotice::Offer(ProPack);
}

void GameCanvas::AskDealershipName()
{
    if (Progress::DealershipName.Exists())
        return;
    PopupQueue::Show(
        ChooseNamePopup,
        [] {
            Telemetry::OnboardingStep("name_popup_shown");
            if (DayNightManager::Instance)
                DayNightManager::Instance->canStartDayNight = false; // his first day begins with it
        },
        {},
        [hud = Ref(this)] {
            if (hud)
                hud->NameDealershipAutomatically();
        });
}

static void SaveTypedName(GameCanvas& hud)
{
    const std::string typed = hud.DealershipNameInput();
    if (DealershipNameV2::Renaming())
        return DealershipNameV2::Save(typed);
    const size_t first = typed.find_first_not_of(" \t\n");
    const size_t last = typed.find_last_not_of(" \t\n");
    hud.NameDealership(first == std::string::npos ? AnyName() : typed.substr(first, last - first + 1),
                       "dealership_named");
}

void GameCanvas::NameDealershipAutomatically()
{
    if (Progress::DealershipName.Exists())
        return;
    Log::Error("Name popup failed to load: naming the dealership automatically.");
    NameDealership(AnyName(), "dealership_named_auto");
}

void GameCanvas::ApplyDealershipNameRealtime(const std::string& newName)
{
    if (DealershipDoor::Instance)
        DealershipDoor::Instance->ApplyTextRealtime(newName);
}

}

using namespace Hearthforge;

// The buttons.
MEMBERS(Hearthforge::GameCanvas)
{
    HANDLER(SaveDealershipName, SaveTypedName(self));
}

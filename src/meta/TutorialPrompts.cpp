// What the tutorial shows on the screen: buttons that glow, and a finger that taps the map or draws a slider.
// Buttons are found by what they call.
#include "economy/BuyNegotiationV2.h"
#include "engine/core/Find.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "market/LaptopManager.h"
#include "market/MyCarElement.h"
#include "market/OnlineCarListElement.h"
#include "meta/GuideArrowV2.h"
#include "meta/TutorialDoorV2.h"
#include "meta/TutorialFingerV2.h"
#include "meta/TutorialGlowV2.h"
#include "meta/TutorialMarkV2.h"
#include "meta/TutorialV2.h"
#include "packages/map/TownMap.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/MinimapOptions.h"
#include "town/TaxiCardV2.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"
#include "town/WorldMapIconView.h"
#include "town/WorldMapRoute.h"
#include "trading/BuyerPutOnSale.h"
#include "trading/KeyHandover.h"
#include "trading/PanelStatsChat.h"
#include "trading/SellerCarSpawn.h"
#include "ui/panels/PopupQueue.h"

#include <algorithm>

using Hearthforge::CarInfoRandomizer;
using Hearthforge::GameCanvas;
using Hearthforge::HeroPlayerScript;
using Hearthforge::ItemScript;
using Hearthforge::ItemType;
using enum TutorialStep;

static bool IsShown(const Ref<SceneObject>& part)
{
    return part && part->IsActive();
}

// --- buttons that glow -------------------------------------------------------------------------------------

TutorialV2::Glows TutorialV2::ButtonsCalling(const SceneObject* root, std::string_view method)
{
    if (!root || !root->IsActive())
        return {};
    Glows buttons = Button::AllCalling(method, root);
    std::erase_if(buttons, [](const Button* button) { return !button->Object().IsActive(); });
    return buttons;
}

static void Add(std::vector<Button*>& wanted, const std::vector<Button*>& more)
{
    wanted.insert(wanted.end(), more.begin(), more.end());
}

void TutorialV2::ApplyGlows(const Glows& wanted)
{
    for (const Ref<Button>& button : glowing)
        if (button && !std::ranges::count(wanted, button.Get()))
            TutorialGlowV2::Set(&button->Object(), false);
    for (const Button* button : wanted)
        TutorialGlowV2::Set(&button->Object(), true);
    glowing.assign(wanted.begin(), wanted.end());
}

void TutorialV2::ListingGlows(Glows& wanted)
{
    switch (ListingPhase()) {
    case Listing::Laptop:
        if (LaptopManager::Current)
            Add(wanted, ButtonsCalling(&LaptopManager::Current->Object(), "ShowMarketPlace"));
        break;
    case Listing::MyCars:
        for (const MyCarElement* row : Find::All<MyCarElement>())
            if (row->currentCar && !row->currentCar->Get<CarInfoRandomizer>()->isOnSale &&
                row->BtnSale->IsInteractable())
                wanted.push_back(row->BtnSale.Get());
        break;
    case Listing::CarMenu:
        Add(wanted, ButtonsCalling(GameCanvas::Instance->Panel_CarOptions.Get(), "Show_Panel_PutOnSale"));
        break;
    case Listing::InCar:
    case Listing::Door:
        break;
    }
}

void TutorialV2::LaptopBuyGlows(Glows& wanted)
{
    const LaptopManager* laptop = LaptopManager::Current.Get();
    if (!laptop)
        return;
    if (!laptop->OnlineMarketParent->IsActive()) {
        if (IsShown(laptop->buyCarsBtn))
            wanted.push_back(laptop->buyCarsBtn->Get<Button>());
        return;
    }
    for (const OnlineCarListElement* row : laptop->listRows->GetAllBelow<OnlineCarListElement>())
        if (row->NewCarPrice <= QorPlayerPref::Money.Get())
            wanted.push_back(row->BuyBtn.Get());
}

void TutorialV2::LaterGlows(TutorialStep step, Glows& wanted) const
{
    const GameCanvas& hud = *GameCanvas::Instance;
    if (laterPhase.ends_with("car") && IsShown(hud.Panel_CarOptions) && IsShown(hud.DriveCarBtn))
        wanted.push_back(hud.DriveCarBtn->Get<Button>());
    if (step < BringItToRepair || step > HaveItPainted)
        return;
    if (!IsRepaired())
        Add(wanted, ButtonsCalling(hud.CarRepairInstantButtons.Get(), "BuyInstantRepair"));
    if (!IsPainted())
        Add(wanted, ButtonsCalling(hud.CarPaintInstantButtons.Get(), "BuyInstantPaint"));
}

void TutorialV2::BuyGlows(Glows& wanted)
{
    const GameCanvas& hud = *GameCanvas::Instance;
    const SellerCarSpawn* seller =
        hud.CurrentCarSeller ? hud.CurrentCarSeller->Get<SellerCarSpawn>().Get() : nullptr;
    const PanelStatsChat* talk = Find::First<PanelStatsChat>();
    if (BuySureAfterRefusals() < 0 || !seller || !talk || !IsShown(hud.Panel_CarSeller))
        return;
    const int32_t asked = talk->deal.askingPrice, money = QorPlayerPref::Money.Get();
    const int32_t lowest = Economy::BuyNegotiationV2::SliderMin(EconomyService::Profile(), asked, 0);
    const bool isAgreed = seller->v2OfferAccepted || seller->V2PriceLocked();
    if (isAgreed && asked <= money)
        Add(wanted, ButtonsCalling(talk->Chat.Get(), "BuyCar"));
    else if (!isAgreed && asked > money && lowest <= money) // else gems would go for a car that he can't have
        Add(wanted, ButtonsCalling(talk->Chat.Get(), "showPanelPreBargain"));
}

// --- what he aims at, and the menu of his first car --------------------------------------------------------

static bool IsOneOf(const SceneObject* one, const SceneObject* other)
{
    return one && other && (one->IsBelow(*other) || other->IsBelow(*one));
}

// Whoever plays with keys has no button for it, but its key stands beside the prompt.
static SceneObject* KeyOfPrompt()
{
    const Ref<Label>& key = GameCanvas::Instance->Text_InfoKey;
    return key ? key->Object().Parent() : nullptr;
}

void TutorialV2::FirstDrive(TutorialStep step, bool isWanted)
{
    const GameCanvas& hud = *GameCanvas::Instance;
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    const ItemScript* aimed = hero ? hero->InteractableObject.Get() : nullptr;
    const CarInfoRandomizer* aimedCar =
        aimed && aimed->itemType == ItemType::Car ? aimed->Get<CarInfoRandomizer>().Get() : nullptr;
    const bool isOnMark =
        step >= SleepAtHome && step < Done && aimed && IsOneOf(TutorialMarkV2::Current(), &aimed->Object());
    const bool isDoor = step <= OpenOffice && TutorialDoorV2::StillToOpen() && TutorialDoorV2::IsDoor(aimed);
    const bool isToDrive = isWanted && !KeyHandover::Busy();
    if (isDoor)
        TutorialDoorV2::Aimed();
    const bool isMeant = isOnMark || isDoor || (isToDrive && aimedCar && aimedCar->isPurchased);
    for (SceneObject* prompt : {hud.Button_Interact.Get(), KeyOfPrompt()})
        TutorialGlowV2::Set(prompt, isMeant && prompt && prompt->IsActive());
    LockMenu(isToDrive && IsShown(hud.Panel_CarOptions) && IsShown(hud.DriveCarBtn));
}

// He is to drive it, and can do nothing else with it yet.
void TutorialV2::LockMenu(bool isLocked)
{
    if (isLocked == menuLocked)
        return;
    menuLocked = isLocked;
    const GameCanvas& hud = *GameCanvas::Instance;
    Button* drive = hud.DriveCarBtn->Get<Button>();
    TutorialGlowV2::Set(&drive->Object(), isLocked);
    if (isLocked)
        for (Button* button : hud.Panel_CarOptions->GetAllBelow<Button>())
            if (button != drive && button->IsInteractable())
                lockedButtons.emplace_back(button);
    for (const Ref<Button>& button : lockedButtons)
        if (button)
            button->SetInteractable(!isLocked);
    if (!isLocked)
        lockedButtons.clear();
}

// --- the finger --------------------------------------------------------------------------------------------

void TutorialV2::Finger(const std::vector<std::string_view>* to)
{
    fingerTo = to && !to->empty() ? to : nullptr;
    if (fingerTo) {
        TutorialFingerV2::Ensure();
        TutorialFingerV2::Target = TapTarget;
    } else if (TutorialFingerV2::Target == TapTarget)
        TutorialFingerV2::Target = nullptr;
    if (const WorldMap* map = WorldMap::instance.Get())
        TutorialGlowV2::Set(map->Object().FindChild("Key"), fingerTo && !map->IsFullScreen);
}

// The place is in sight, and so is he.
void TutorialV2::ShowPlaceOnMap(bool isFull) const
{
    const SceneObject* place = isFull && fingerTo ? MapIcon(fingerTo->front()) : nullptr;
    TownMap* map = WorldMap::instance->map.Get();
    if (place && map && map->followed)
        map->ShowWith(place->Position());
}

static const MinimapOptions* OpenCard()
{
    return Find::First<MinimapOptions>();
}

Rectangle* TutorialV2::TapTarget()
{
    const WorldMap* map = WorldMap::instance.Get();
    if (!Instance || !Instance->fingerTo || GuideArrowV2::Blinking() || !map)
        return nullptr;
    const MinimapOptions* card = OpenCard();
    if (card && WantsTravelTo(card->currentOption)) {
        const SceneObject* trip = card->Get<TaxiCardV2>()->TripButton();
        return trip ? trip->Get<Rectangle>().Get() : nullptr;
    }
    if (map->IsFullScreen) {
        const SceneObject* place = MapIcon(Instance->fingerTo->front());
        const WorldMapIconView* view = place ? place->Get<WorldMapIcon>()->View.Get() : nullptr;
        return view ? &view->image->Area() : nullptr;
    }
    if (!map->Object().IsActive() || !PopupQueue::IsIdle() || Instance->talking)
        return nullptr;
    if (WorldMapRoute::instance && !WorldMapRoute::instance->DrawingAttention())
        WorldMapRoute::instance->DrawAttention();
    return map->Get<Rectangle>();
}

std::string TutorialV2::TapStage()
{
    const WorldMap* map = WorldMap::instance.Get();
    if (!Instance || !Instance->fingerTo || !map)
        return "none";
    if (const MinimapOptions* card = OpenCard())
        return WantsTravelTo(card->currentOption) ? "card" : "wrongcard";
    if (map->IsFullScreen)
        return "place";
    return map->Object().IsActive() ? "map" : "none";
}

// Newcomers ask too little.
Slider* TutorialV2::ListingSlider()
{
    constexpr float HighEnough = 0.85f;
    const GameCanvas* hud = GameCanvas::Instance.Get();
    if (!hud || Step() != ListFirstCar || FirstCarListed() || !IsShown(hud->PanelPutOnSale))
        return nullptr;
    const BuyerPutOnSale* panel = hud->PanelPutOnSale->GetBelow<BuyerPutOnSale>();
    return panel && panel->BargainSlider->NormalizedValue() < HighEnough ? panel->BargainSlider.Get()
                                                                         : nullptr;
}

#include "play/Dealer.h"

#include "economy/EconomyProfileV2.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "meta/AdvertisingBannerParent.h"
#include "meta/Deeds.h"
#include "play/Play.h"
#include "player/FirstPersonController.h"
#include "player/FootControls.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/tasks/TaskItemUI.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "trading/BuyerController.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>

#include <algorithm>

using namespace Hearthforge;

namespace {

bool IsFree()
{
    return FirstPersonController::Instance->IsEnabled() && !FootControls::IsScreenTaken() &&
           !Clock::IsGameStopped();
}

// A buyer who waits for him, a car of his own, a billboard that isn't his yet, or any other thing.
bool IsForHim(const ItemScript& thing)
{
    const BuyerController* buyer = thing.Get<BuyerController>();
    const CarInfoRandomizer* car = thing.Get<CarInfoRandomizer>();
    const AdvertisingBannerParent* board =
        thing.Object().Parent() ? thing.Object().Parent()->Get<AdvertisingBannerParent>().Get() : nullptr;
    return (!buyer || buyer->WaitsAtCar()) && (!car || car->isPurchased) && (!board || board->Level() == 0);
}

// The office closes at night, and is opened once a day.
bool IsTooLateFor(ItemType kind)
{
    return kind == ItemType::DealershipOpen ? ShowroomParkingSpots::instance->DealershipOpen
                                            : DayNightManager::Instance->isDark &&
                                                  (kind == ItemType::Computer || kind == ItemType::CarBuyer);
}

}

Dealer::Dealer(Play& newPlay) : play(newPlay), walker(newPlay)
{
    play.SetFrame(ActingFrame);
}

int32_t Dealer::Money()
{
    return Prefs::GetInt("Money");
}

int32_t Dealer::PriceOn(const SceneObject& label) // "36.000"
{
    std::string text = label.Get<Label>()->Text();
    std::erase_if(text, [](char letter) { return letter < '0' || letter > '9'; });
    return text.empty() ? 0 : std::stoi(text);
}

void Dealer::Note(const std::string& line)
{
    const DayNightManager& clock = *DayNightManager::Instance;
    diary += fmt::format("Day {} {:02}:{:02} {}, with {} coins\n", clock.day, int(clock.time / 3600),
                         int(clock.time / 60) % 60, line, Money());
}

int64_t Dealer::Worth() const
{
    int64_t sum = int64_t(Money()) + builtFor;
    for (const std::string& id : OwnedCars::Ids())
        sum += OwnedCar(id).Get(CarKeys::InitialBuyPrice);
    return sum;
}

// Puts aside whatever covers the world: what can't be closed has one golden button.
bool Dealer::ComeFree()
{
    constexpr int Patience = 40;
    for (int i = 0; i < Patience && !IsFree(); ++i) {
        play.PressKey(Key::Escape);
        play.RunFor(0.5f);
        const bool isClosed = IsFree() || Press("Close") || Press("Hide_Panel_CarBuyer");
        if (isClosed || i % 2 == 0) // there may be a page behind it
            continue;
        std::vector<Button*> offered = Play::ButtonsInSight();
        std::erase_if(offered, [](const Button* each) { return !Play::IsOffered(*each); });
        if (offered.size() == 1)
            play.Click(offered[0]->Object());
    }
    if (!IsFree())
        Note("something holds him");
    return IsFree();
}

bool Dealer::Press(std::string_view nameOrOperation)
{
    const std::vector<Button*> buttons = Play::ButtonsInSight();
    const auto meant = std::ranges::find_if(buttons, [nameOrOperation](const Button* each) {
        return each->Object().Name() == nameOrOperation || each->onClick.Calls(nameOrOperation);
    });
    if (meant == buttons.end())
        return false;
    play.Click((*meant)->Object());
    play.RunFor(0.6f);
    return true;
}

// The nearest one.
bool Dealer::Use(ItemType kind)
{
    constexpr int Patience = 6;
    const Vec3& here = HeroPlayerScript::Instance->Object().Position();
    const auto away = [&here](const ItemScript* thing) {
        return glm::distance(thing->Object().Position(), here);
    };
    for (int i = 0; i < Patience && ComeFree() && !IsTooLateFor(kind); ++i) {
        std::vector<ItemScript*> things = Find::All<ItemScript>();
        std::erase_if(
            things, [kind](const ItemScript* thing) { return thing->itemType != kind || !IsForHim(*thing); });
        const auto nearest = std::ranges::min_element(things, {}, away);
        if (nearest == things.end())
            return false;
        const Ref<const ItemScript> thing = *nearest; // which may go away
        if (walker.GoTo(*thing) && thing && walker.Use(thing->Object()))
            return true;
    }
    Note(fmt::format("can't use a thing of kind {}", int32_t(kind)));
    return false;
}

bool Dealer::Use(const ItemScript& thing)
{
    constexpr int Patience = 4;
    for (int i = 0; i < Patience && ComeFree(); ++i)
        if (walker.GoTo(thing) && walker.Use(thing.Object()))
            return true;
    Note("can't use the " + thing.Name());
    return false;
}

// --- his day -----------------------------------------------------------------------------------------------

bool Dealer::LiveDay()
{
    const DayNightManager& clock = *DayNightManager::Instance;
    const int32_t morning = clock.day;
    const int32_t bought = OwnedCars::EverAdded(), sold = Deeds::Done(Deeds::CarSold);
    today = {};
    soldWhenAtShop = -1;
    if (!OpenOffice())
        return false;
    ReadErrand();
    EconomyService::IsV2() ? TradeV2() : TradeV1();
    Claim();
    LearnAndBuild();
    today.bought = OwnedCars::EverAdded() - bought;
    today.sold = Deeds::Done(Deeds::CarSold) - sold;
    Note(fmt::format("claimed {}, learnt {}, built {}, bought {}, sold {}", today.claimed, today.learnt,
                     today.built, today.bought, today.sold));
    return GoToBed() && clock.day == morning + 1;
}

bool Dealer::OpenOffice()
{
    const bool& isOpen = ShowroomParkingSpots::instance->DealershipOpen; // his seller may be there first
    return ComeFree() && (isOpen || Use(ItemType::DealershipOpen) || isOpen);
}

void Dealer::ReadErrand()
{
    play.RunFor(6);
    errand = "";
    for (const TaskItemUI* row : Find::All<TaskItemUI>())
        errand += row->Description->Text();
    Note("is asked: " + errand);
}

// The day is short, so in the evening he buys in the street what he sells on the next.
void Dealer::TradeV1()
{
    constexpr float LastOuting = 14 * 3600, Evening = 17.5f * 3600;
    const DayNightManager& clock = *DayNightManager::Instance;
    while (!clock.isDark && clock.time < Evening && ComeFree()) {
        PutOnSale();
        Buy();
        PutOnSale();
        if (OwnedCars::Ids().empty() && clock.time < LastOuting)
            BuyInStreet(1);
        if (OwnedCars::Ids().empty())
            break;
        Serve();
    }
    BuyInStreet(Most);
}

// Each car is work for half a day, and one a day is enough for whoever has made his fortune. On his way home
// he rents a billboard.
void Dealer::TradeV2()
{
    constexpr int32_t Fortune = 250000;
    constexpr float Noon = 12 * 3600, LastPurchase = 15 * 3600, Evening = 20 * 3600;
    const DayNightManager& clock = *DayNightManager::Instance;
    while (!clock.isDark && clock.time < Evening && ComeFree()) {
        if (clock.time < (Money() < Fortune ? LastPurchase : Noon))
            Buy();
        LookAfterCars();
        PutOnSale();
        if (OwnedCars::Ids().empty())
            break;
        Serve();
    }
    if (Progress::Level() >= EconomyService::Profile().unlocks.billboards && Use(ItemType::AdvertisingBanner))
        Note("rents a billboard");
}

void Dealer::Claim()
{
    play.PressKey(Key::J);
    play.RunFor(1);
    for (const char* page : {"Tasks", "CarBonus"}) {
        Press(page);
        while (Press("OnClickGetGem") || Press("GetGem"))
            ++today.claimed;
    }
    ComeFree();
}

// And pays his bills, or his office stays shut.
void Dealer::LearnAndBuild()
{
    play.PressKey(Key::U);
    play.RunFor(1);
    Press("Skills");
    for (const Button* node : Play::ButtonsInSight())
        if (node->Object().Name() == "Node" && node->Object().FindChild("Dot")->IsActive()) {
            play.Click(node->Object());
            today.learnt += Press("UpgradeSelectedSkill");
        }
    while (Press("Claim"))
        ++today.claimed;
    Press("Buildings");
    Build("Office");
    Build("House");
    Press("Bills");
    Press("PayTaxes");
    ComeFree();
}

void Dealer::Build(std::string_view building)
{
    Press(building);
    for (const Button* button : Play::ButtonsInSight()) {
        if (!button->onClick.Calls("Upgrade"))
            continue;
        const int32_t price = PriceOn(*button->Object().FindPath("Face/Price/Text"));
        if (price < Money() / 2 && Press("Upgrade")) {
            Press("Go"); // he has admired it
            ++today.built;
            builtFor += price;
        }
    }
}

bool Dealer::GoToBed()
{
    const DayNightManager& clock = *DayNightManager::Instance;
    play.SetFrame(WaitingFrame);
    while (!clock.isDark && ComeFree())
        play.RunFor(5);
    play.SetFrame(ActingFrame);
    if (!Use(ItemType::Bed))
        return false;
    play.RunFor(8);
    return ComeFree();
}

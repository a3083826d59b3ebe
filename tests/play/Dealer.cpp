#include "play/Dealer.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "meta/Deeds.h"
#include "play/Play.h"
#include "player/FirstPersonController.h"
#include "player/FootControls.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "state/EconomyService.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPutOnSale.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>

#include <algorithm>

using namespace Hearthforge;

namespace {

constexpr float WaitingFrame = 0.33f; // s

bool IsFree()
{
    return FirstPersonController::Instance->IsEnabled() && !FootControls::IsScreenTaken() &&
           !Clock::IsGameStopped();
}

int32_t Money()
{
    return Prefs::GetInt("Money");
}

int32_t PriceOn(const SceneObject& label) // "36.000"
{
    std::string text = label.Get<Label>()->Text();
    std::erase_if(text, [](char letter) { return letter < '0' || letter > '9'; });
    return text.empty() ? 0 : std::stoi(text);
}

bool IsWaitingForHim(const ItemScript& thing) // or no buyer at all
{
    const BuyerController* buyer = thing.Get<BuyerController>();
    return !buyer || buyer->WaitsAtCar();
}

}

Dealer::Dealer(Play& newPlay) : play(newPlay), walker(newPlay) {}

void Dealer::Note(const std::string& line)
{
    const DayNightManager& clock = *DayNightManager::Instance;
    diary += fmt::format("Day {} {:02}:{:02} {}, with {} coins\n", clock.day, int(clock.time / 3600),
                         int(clock.time / 60) % 60, line, Money());
}

// Puts aside whatever covers the world: what can't be closed has one golden button.
bool Dealer::ComeFree()
{
    constexpr int Patience = 40;
    for (int i = 0; i < Patience && !IsFree(); ++i) {
        play.PressKey(Key::Escape);
        play.RunFor(0.5f);
        if (IsFree() || Press("Close"))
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
    const auto isTooLate = [kind] { return DayNightManager::Instance->isDark && kind != ItemType::Bed; };
    for (int i = 0; i < Patience && ComeFree() && !isTooLate(); ++i) {
        std::vector<ItemScript*> things = Find::All<ItemScript>();
        std::erase_if(things, [kind](const ItemScript* thing) {
            return thing->itemType != kind || !IsWaitingForHim(*thing);
        });
        const auto nearest = std::ranges::min_element(things, {}, away);
        if (nearest == things.end())
            return false;
        if (walker.GoTo(**nearest) && walker.Use((*nearest)->Object()))
            return true;
    }
    Note(fmt::format("can't use a thing of kind {}", int32_t(kind)));
    return false;
}

// --- his day -----------------------------------------------------------------------------------------------

bool Dealer::LiveDay()
{
    constexpr float Evening = 18 * 3600;
    today = {};
    wasAtShop = false;
    if (!ComeFree())
        return false;
    Claim();
    LearnAndBuild();
    if (!ShowroomParkingSpots::instance->DealershipOpen && !Use(ItemType::DealershipOpen))
        return false;
    const int32_t bought = OwnedCars::EverAdded(), sold = Deeds::Done(Deeds::CarSold);
    for (const DayNightManager& clock = *DayNightManager::Instance; !clock.isDark && clock.time < Evening;) {
        if (!ComeFree())
            return false;
        Buy();
        PutOnSale();
        Serve();
    }
    Claim();
    today.bought = OwnedCars::EverAdded() - bought;
    today.sold = Deeds::Done(Deeds::CarSold) - sold;
    Note(fmt::format("claimed {}, learnt {}, built {}, bought {}, sold {}", today.claimed, today.learnt,
                     today.built, today.bought, today.sold));
    return GoToBed();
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
    for (const Button* button : Play::ButtonsInSight())
        if (button->onClick.Calls("Upgrade") &&
            PriceOn(*button->Object().FindPath("Face/Price/Text")) < Money() / 2)
            today.built += Press("Upgrade");
}

void Dealer::Buy()
{
    constexpr size_t Most = 4; // cars at a time
    constexpr int Adverts = 4, Screens = 5;
    if (wasAtShop || OwnedCars::Ids().size() >= Most || !Use(ItemType::Computer))
        return;
    wasAtShop = true;
    play.RunFor(2); // until it has logged in
    if (!Press("ShowBuyCarsV2"))
        Press("ShowMarketPlace");
    for (int look = 0; look < Adverts * Screens && !BuyOneInSight(); ++look) {
        if (look % Screens < Screens - 1) {
            Input::FeedWheel(-5);
            play.RunFor(0.5f);
        } else if (Press("RefreshOnlineCarList")) { // for an advert
            play.RunFor(7);
            Press("Close");
        }
    }
    ComeFree();
}

bool Dealer::BuyOneInSight()
{
    for (const Button* button : Play::ButtonsInSight()) {
        if (button->Object().Name() != "BuyBtn")
            continue;
        const SceneObject* row = button->Object().Parent()->Parent();
        if (PriceOn(*row->FindPath("Price/Now")) > Money() * 0.8)
            continue;
        play.Click(button->Object());
        play.RunFor(1);
        return true;
    }
    return false;
}

// In the first economy halfway to the highest price; in the second nobody pays more than a car is worth.
void Dealer::PutOnSale()
{
    const auto isUnsold = [](const CarInfoRandomizer* car) { return car->isPurchased && !car->isOnSale; };
    if (std::ranges::none_of(Find::All<CarInfoRandomizer>(), isUnsold))
        return;
    play.PressKey(Key::U);
    play.RunFor(1);
    for (const Button* button : Play::ButtonsInSight()) {
        if (!button->onClick.Calls("PutOnSale") || button->Object().GetBelow<Label>()->Text() != "SELL")
            continue;
        play.Click(button->Object());
        play.RunFor(1);
        const BuyerPutOnSale* panel = Find::First<BuyerPutOnSale>();
        if (panel && !EconomyService::IsV2()) {
            const auto corners = panel->BargainSlider->Get<Rectangle>()->WorldCorners();
            play.Click(Canvas::Of(panel->Object())->Root().ToScreen((corners[0] + corners[2]) * 0.5f));
        }
        Press("PutOnSaleCar");
        break;
    }
    ComeFree();
}

// Waits for somebody who wants to buy.
void Dealer::Serve()
{
    constexpr float Longest = 60; // s
    play.SetFrame(WaitingFrame);
    const bool isThere = play.WaitUntil(
        [] { return std::ranges::any_of(Find::All<BuyerController>(), &BuyerController::WaitsAtCar); },
        Longest);
    play.SetFrame(Play::Frame);
    if (!isThere || !Use(ItemType::CarBuyer))
        return;
    play.RunFor(3);
    wasAtShop = wasAtShop && !Press("SellCar");
    ComeFree();
}

bool Dealer::GoToBed()
{
    const DayNightManager& clock = *DayNightManager::Instance;
    const int32_t day = clock.day;
    play.SetFrame(WaitingFrame);
    while (!clock.isDark && ComeFree())
        play.RunFor(5);
    play.SetFrame(Play::Frame);
    if (!Use(ItemType::Bed))
        return false;
    play.RunFor(8);
    return ComeFree() && clock.day == day + 1;
}

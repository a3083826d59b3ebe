// How the dealer finds his cars, and whoever wants them.
#include "economy/EconomyProfileV2.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "market/CarListElement.h"
#include "meta/Deeds.h"
#include "play/Dealer.h"
#include "play/Play.h"
#include "player/items/ItemScript.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/BuyerPutOnSale.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>

#include <algorithm>

using namespace Hearthforge;

// --- buying ------------------------------------------------------------------------------------------------

bool Dealer::OpenLaptop()
{
    if (!Use(ItemType::Computer))
        return false;
    play.RunFor(2); // until it has logged in
    return true;
}

// In the second economy a car is work for half a day, which costs a third of its price. Whoever has enough
// money doesn't stake all of it on one car, unless there is no other.
void Dealer::Buy()
{
    constexpr int Adverts = 3;
    constexpr int32_t Comfortable = 80000;
    const bool isV2 = EconomyService::IsV2();
    const size_t most = isV2 ? 1 : Most;
    const int32_t soldSoFar = Deeds::Done(Deeds::CarSold);
    if (soldWhenAtShop == soldSoFar || OwnedCars::Ids().size() >= most || !OpenLaptop())
        return;
    soldWhenAtShop = soldSoFar;
    HireHelp();
    if (!Press("ShowBuyCarsV2"))
        Press("ShowMarketPlace");
    bool isFound = false;
    for (int advert = 0; !isFound && advert <= Adverts; ++advert) {
        if (advert > 0 && Press("BtnRefresh")) {
            play.RunFor(1);
            Press("BtnRefresh"); // it has asked whether a client's car may go, or an advert covers it
            play.RunFor(7);
            Press("Close");
        }
        const double part = !isV2 ? 0.9 : Money() < Comfortable || advert == Adverts ? 0.7 : 0.4;
        while (OwnedCars::Ids().size() < most && ChooseDearest("BuyBtn", int32_t(Money() * part)))
            isFound = true;
    }
    ComeFree();
}

bool Dealer::CanHire()
{
    return EconomyService::IsV2() && Progress::Level() >= EconomyService::Profile().unlocks.workers;
}

// For the day, as soon as he has the gems: a seller first, then whoever else can come.
void Dealer::HireHelp()
{
    if (!CanHire() || Prefs::GetInt("Gems") < EconomyService::Profile().worker.seller.gemsPerDay ||
        !Press("ShowWorkersV2"))
        return;
    if (Press("OnSaleBtn"))
        Note("hires help");
    Press("Back");
}

// He looks through the whole list first.
bool Dealer::ChooseDearest(std::string_view buttonName, int32_t most)
{
    constexpr int Screens = 6;
    const auto scroll = [this](float notches) {
        Input::FeedWheel(notches);
        play.RunFor(0.5f);
    };
    const auto inSight = [buttonName] {
        std::vector<std::pair<const Button*, Offer>> seen;
        for (const Button* button : Play::ButtonsInSight())
            if (button->Object().Name() == buttonName && button->Object().GetAbove<CarListElement>()) {
                const SceneObject& row = *button->Object().Parent()->Parent();
                seen.push_back(
                    {button,
                     {row.FindChild("Name")->Get<Label>()->Text(), PriceOn(*row.FindPath("Price/Now"))}});
            }
        return seen;
    };
    offers.clear();
    for (int screen = 0; screen < Screens; ++screen, scroll(-5))
        for (const auto& [button, offer] : inSight())
            offers.insert(offer);
    const std::optional<Offer> best = TakeDearest(most);
    for (int screen = 0; best && screen < Screens; ++screen, scroll(5))
        for (const auto& [button, offer] : inSight())
            if (offer == *best) {
                play.Click(button->Object());
                play.RunFor(1);
                Note(fmt::format("chooses a {} for {}", best->model, best->price));
                return true;
            }
    return false;
}

std::optional<Dealer::Offer> Dealer::TakeDearest(int32_t most)
{
    const auto best = std::ranges::max_element(
        offers, {}, [most](const Offer& offer) { return offer.price <= most ? offer.price : 0; });
    if (best == offers.end() || best->price > most)
        return {};
    chosen = best->model;
    return offers.extract(best).value();
}

// The laptop tells what stands in the street, and takes him there.
void Dealer::BuyInStreet(size_t upTo)
{
    constexpr double Part = 0.8; // of his money: they ask a little more than the laptop says
    if (OwnedCars::Ids().size() >= upTo || !OpenLaptop())
        return;
    Press("ShowMarketPlace");
    Press("ShowLocalCarsList");
    const bool isThere = ChooseDearest("Go", int32_t(Money() * Part)) && Press("BuyTeleport");
    play.RunFor(4);
    ComeFree();
    if (!isThere)
        return;
    do {
        BuyChosen();
    } while (OwnedCars::Ids().size() < upTo && TakeDearest(int32_t(Money() * Part)));
}

void Dealer::BuyChosen()
{
    for (const ItemScript* car : Find::All<ItemScript>()) {
        const Ref<const ItemScript> seller = car->itemType == ItemType::Car && car->Name() == chosen
                                                 ? ItemScript::SellerOf(car->Object())
                                                 : nullptr;
        if (!seller)
            continue;
        if (!walker.GoTo(*seller) || !seller || !walker.Use(seller->Object()))
            return Note("can't talk to who sells the " + chosen);
        play.RunFor(4);
        const bool isBought = Press("BuyCar");
        Note((isBought ? "buys the " : "doesn't buy the ") + chosen);
        ComeFree();
        play.RunFor(10); // until he has the key
        ComeFree();
        if (isBought)
            HaveTowed();
        return;
    }
    Note("doesn't find the " + chosen);
}

void Dealer::HaveTowed()
{
    if (!Use(ItemType::Car))
        return;
    play.RunFor(1);
    const bool isPaid = Press("Show_Panel_CarTowing") && (Press("UseFreeTowing") || Press("PayTowCar"));
    Note(isPaid ? "has it towed" : "can't have it towed");
    play.RunFor(1);
    ComeFree();
}

// --- selling -----------------------------------------------------------------------------------------------

void Dealer::PutOnSale()
{
    const auto isUnsold = [](const CarInfoRandomizer* car) { return car->isPurchased && !car->isOnSale; };
    const auto unsold = std::ranges::count_if(Find::All<CarInfoRandomizer>(), isUnsold);
    for (int i = 0; i < unsold && !DayNightManager::Instance->isDark; ++i) {
        play.PressKey(Key::U);
        play.RunFor(1);
        for (const Button* button : Play::ButtonsInSight()) {
            if (!button->onClick.Calls("PutOnSale") || button->Object().GetBelow<Label>()->Text() != "SELL")
                continue;
            play.Click(button->Object());
            play.RunFor(1);
            SetPrice(*Find::First<BuyerPutOnSale>());
            if (Press("PutOnSaleCar"))
                Note("puts a car on sale");
            break;
        }
        ComeFree();
    }
}

// As the panel advises: in the first economy the highest price for which somebody doesn't come late, in the
// second the green mark.
void Dealer::SetPrice(const BuyerPutOnSale& panel)
{
    const Slider& slider = *panel.BargainSlider;
    if (EconomyService::IsV2())
        return MoveTo(slider, panel.worthMark->AnchorMin().x);
    for (float part = 1; part > 0 && panel.soonness->Text() != "Later"; part -= 0.1f)
        MoveTo(slider, part);
}

void Dealer::MoveTo(const Slider& slider, float part)
{
    const auto corners = slider.handle->ParentRectangle()->WorldCorners();
    const Vec3 left = (corners[0] + corners[1]) * 0.5f, right = (corners[2] + corners[3]) * 0.5f;
    play.Click(Canvas::Of(slider.Object())->Root().ToScreen(glm::mix(left, right, part)));
}

// Waits for somebody who wants to buy.
void Dealer::Serve()
{
    constexpr float Longest = 30;                                                     // s
    walker.GoTo(ShowroomParkingSpots::instance->Object().PointToWorld({0, 0, 9}), 3); // before his cars
    play.SetFrame(WaitingFrame);
    const bool isThere = play.WaitUntil(
        [] { return std::ranges::any_of(Find::All<BuyerController>(), &BuyerController::WaitsAtCar); },
        Longest);
    play.SetFrame(ActingFrame);
    if (!isThere || !Use(ItemType::CarBuyer))
        return;
    play.RunFor(3);
    if (Press("showBuyerPreBargain")) {
        MoveTo(*Find::First<BuyerPanelStatsChat>()->BargainSlider, 0.2f);
        Press("SaveBargainPrice");
        play.RunFor(2);
    }
    Note(Press("SellCar") ? "sells a car" : "doesn't sell");
    ComeFree();
}

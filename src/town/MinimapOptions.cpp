/*
 * Fills the card of one destination and carries out the ways to get there: a bus ride, a route on
 * the map, or an early unlock. Whoever opens it sets currentOption and currentBusStop first, and
 * UpdateUi draws from them. The rides by coins, ticket, advert or second economy each pass
 * MayRide, then their own payment, and end in GoToBusStop. That moves the car or the player,
 * shrinks the map and closes the card. While the card is open it also tells the map how much of
 * its right side is covered.
 */
#include "town/MinimapOptions.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/TutorialV2.h"
#include "packages/map/TownMap.h"
#include "player/FPSHandRotator.h"
#include "player/HeroPlayerScript.h"
#include "player/yard/TrashBag.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/NamesV2.h"
#include "state/PaidAhead.h"
#include "state/Progress.h"
#include "state/Till.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarSafety.h"
#include "store/FreeKind.h"
#include "store/FreeRewards.h"
#include "town/BusCardV2.h"
#include "town/BusStop.h"
#include "town/Destination.h"
#include "town/TeleportFacing.h"
#include "town/TowingScript.h"
#include "town/TransportV2.h"
#include "town/UnlockSpots.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"
#include "town/WorldMapRoute.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"

#include <fmt/format.h>

using Hearthforge::GameCanvas;
using Hearthforge::HeroPlayerScript;
namespace Till = Hearthforge::Till;

KIND(MinimapOptions, Component)
{
    FIELD(Title);
    FIELD(Subtitle);
    FIELD(BusStopPrice);
    FIELD(AvailableTickets);
    FIELD(LockedTxt);
    FIELD(BgImage);
    FIELD(LockedObj);
    FIELD(UnlockBtn);
    FIELD(paymentsV1);
    FIELD(ticketButton);
    OPERATION(PurchaseBusStop);
    OPERATION(PayBusStop);
    OPERATION(UseFreeBusTicket);
    OPERATION(UnlockBusStopRewarded);
    OPERATION(BuildRoute);
    OPERATION(OpenUnlockPopup);
}

// --- what it shows -----------------------------------------------------------------------------------------

static std::string TitleOf(const Destination& place)
{
    // This title is shown as it is, without a look into the texts.
    if (place.title == std::string_view("Drift"))
        return place.title;
    // An empty title means that the name comes from the market, so such a place must have one.
    return place.title[0] ? Texts::GetOrTerm(place.title) : NamesV2::Market(int32_t(*place.market));
}

void MinimapOptions::UpdateUi()
{
    const Destination& place = Destination::Of(currentOption);
    HudPart::Write(Title, TitleOf(place));
    HudPart::Write(Subtitle, Texts::GetOrTerm(place.subtitle));
    if (place.picture)
        BgImage->SetSprite(Sprites::Named(place.Picture()));
    const bool isV2 = EconomyService::IsV2();
    HudPart::Show(paymentsV1, !isV2);
    // The second economy fills the rest of the card by itself; the lock, price and tickets below
    // belong to the first.
    if (isV2)
        return BusCardV2::Apply(*this);
    ShowLock();
    HudPart::Write(BusStopPrice, Utils::FormatPrice(GlobalFunctions::BusStopTeleportPrice, false));
    HudPart::Show(ticketButton, FreeRewards::Has(FreeKind::BusTicket));
    // A count below zero is shown as 0.
    HudPart::Write(AvailableTickets, fmt::format("{} {}", Texts::GetOrTerm("Available Bus Tickets:"),
                                                 std::max(0, FreeRewards::Count(FreeKind::BusTicket))));
}

void MinimapOptions::ShowLock()
{
    const Destination& place = Destination::Of(currentOption);
    const bool isLocked = place.IsLocked();
    HudPart::Show(LockedObj, isLocked);
    // The button needs an unlockType, since OpenUnlockPopup does nothing for a place without one.
    HudPart::Show(UnlockBtn, isLocked && !EconomyService::IsV2() && place.unlockType);
    if (isLocked)
        HudPart::Write(LockedTxt,
                       Texts::GetOrTerm("LOCKED LEVEL") + " " + std::to_string(place.UnlockLevel()));
}

void MinimapOptions::CoverMap(float units)
{
    if (WorldMap::instance && WorldMap::instance->map)
        WorldMap::instance->map->coveredAtRight = units;
}

void MinimapOptions::OnEnabled()
{
    const Rectangle& card = *Get<Rectangle>();
    // A card 500 wide at x = -20 covers 520 units of the map.
    CoverMap(card.Size().x - card.Position().x);
    UpdateUi();
}

void MinimapOptions::OnDisabled()
{
    // Gives the map its full width back, however the card was closed.
    CoverMap(0);
}

std::string MinimapOptions::DestinationKey() const
{
    return Destination::Of(currentOption).key;
}

// --- the ways there ----------------------------------------------------------------------------------------

MinimapOptions::Trip MinimapOptions::Chosen() const
{
    // Copies the choice of this moment, so a ride that starts later doesn't depend on what the
    // card shows by then.
    const WorldMapIcon* pin = WorldMap::instance ? WorldMap::instance->LastTappedIcon.Get() : nullptr;
    return {currentBusStop, pin ? &pin->Object() : nullptr, Title ? Title->Text() : std::string()};
}

// Places share stops: from the dealership's the ride to the painter ends where it began.
bool MinimapOptions::TellIfNoNearer() const
{
    constexpr float LeastGain = 20; // metres
    const SceneObject* car = TransportV2::DrivenCar();
    const Vec3 here = car ? car->Position() : HeroPlayerScript::Instance->Object().Position();
    const Trip trip = Chosen();
    const Vec3 stop = trip.busStop->Position(), goal = trip.pin ? trip.pin->Position() : stop;
    // Compares what is left to go from here with what is left from the stop. With 100 m from here
    // and 85 m from the stop the gain is 15, under 20, so the ride is refused. Without a pin the
    // goal is the stop itself, and the gain is the whole way to it.
    const bool isNoNearer = glm::distance(here, goal) - glm::distance(stop, goal) < LeastGain;
    if (isNoNearer)
        GameCanvas::Instance->Show_Warning_Not("The bus gets you no nearer than this.", false);
    return isNoNearer;
}

// Elsewhere the next bin may be far off, and he would look for it with the bag in his hand.
bool MinimapOptions::MayRide() const
{
    // The order matters: TellIfNoNearer reads the stop's position, so the stop is checked before
    // it, and a carried bag is reported first, so that one refusal gives one message.
    return Object().IsActive() && currentBusStop && !TrashBag::TellIfCarried() &&
           (EconomyService::IsV2() || !TellIfNoNearer()); // its rides are free
}

void MinimapOptions::PurchaseBusStop()
{
    // A ticket is used before coins, but the second economy knows neither here.
    if (EconomyService::IsV2())
        TravelV2();
    else if (FreeRewards::Has(FreeKind::BusTicket))
        UseFreeBusTicket();
    else
        PayBusStop();
}

void MinimapOptions::PayBusStop()
{
    // The buttons may call this directly, so the economy is checked again here and in
    // UnlockBusStopRewarded.
    if (EconomyService::IsV2()) {
        TravelV2();
        return;
    }
    if (MayRide())
        Till::Sell(Hearthforge::Coins(GlobalFunctions::BusStopTeleportPrice), {"teleport", "bus"},
                   [this] { RidePaid(); });
}

// A ticket is worth its price.
void MinimapOptions::RidePaid()
{
    PaidAhead::Note(Hearthforge::Coins(GlobalFunctions::BusStopTeleportPrice), PaidAhead::Ride);
    GoToBusStop(Chosen());
}

void MinimapOptions::UseFreeBusTicket()
{
    // The ticket is taken inside Redeem's first step and not before it; the ride is handed over as
    // the second.
    if (MayRide())
        Till::Redeem([] { return FreeRewards::TryUse(FreeKind::BusTicket); }, [this] { RidePaid(); });
}

void MinimapOptions::UnlockBusStopRewarded()
{
    if (EconomyService::IsV2()) {
        TravelV2();
        return;
    }
    // The trip is captured before the advert. If another pin is chosen meanwhile, the ride still
    // goes where the player meant to go when he pressed the button.
    if (MayRide())
        Till::SellForAdvert(*this, "bus_ticket", [trip = Chosen()](MinimapOptions& card) {
            Progress::LastAdvert.Set(float(Clock::GameTime()));
            card.GoToBusStop(trip);
        });
}

bool MinimapOptions::TravelV2()
{
    if (!MayRide())
        return false;
    // Set before TryPay and left set even if that refuses. The ride home is announced to TryPay by
    // its flag.
    TransportV2::NextDestination = DestinationKey();
    if (!TransportV2::TryPay(currentOption == Destination::Id::Home))
        return false;
    GoToBusStop(Chosen());
    return true;
}

// Beside whatever stands there already.
static Vec3 FreePlaceBeside(const SceneObject& stop, const SceneObject& car)
{
    constexpr float Step = 6;
    Vec3 beside(0);
    // Tries 0, 6, -6, 12, -12, 18 and -18 m along the stop's forward direction and takes the first
    // with room. If none has any, the last one tried, -18, is used all the same.
    for (const int side : {0, 1, -1, 2, -2, 3, -3}) {
        beside = stop.Forward() * (Step * float(side));
        if (ShowroomParkingSpots::instance->HasRoomAt(car, stop.Position() + beside, stop.Rotation()))
            break;
    }
    return beside;
}

// Along the kerb, with the place rather before it than behind.
static void BringCar(SceneObject& car, const SceneObject& stop, const Vec3& goal)
{
    Hearthforge::TowingScript::DetachIfTowing(car);
    if (Body* body = car.Get<Body>()) {
        // Without this the car would arrive with the speed and spin it had where it left.
        body->SetVelocity(Vec3(0));
        body->SetAngularVelocity(Vec3(0));
    }
    CarSafety::SetDown(car, stop, FreePlaceBeside(stop, car));
    // A negative product means that the goal lies behind the car, which is then turned half round
    // on the spot.
    if (glm::dot(car.Forward(), goal - car.Position()) < 0)
        car.SetRotation(Space::Yaw(180) * car.Rotation());
}

// A car may stand at the stop, perhaps his own from the last ride.
static Vec3 FreeFeetBeside(const SceneObject& stop)
{
    // Tried in this order: the stop itself, 2.2 m to its right, 4 m ahead, 4 m behind, right and
    // ahead together, and 2.2 m to its left. If there is no room at any of them, he stands at the
    // stop itself.
    for (const Vec2& aside : {Vec2(0), Vec2(2.2f, 0), Vec2(0, 4), Vec2(0, -4), Vec2(2.2f, 4), Vec2(-2.2f, 0)})
        if (const std::optional<Vec3> feet =
                HeroPlayerScript::RoomAt(stop.Position() + stop.Right() * aside.x + stop.Forward() * aside.y))
            return *feet;
    return stop.Position();
}

// Called when the way is paid or free. It does nothing if the stop is missing, and otherwise
// brings the driven car or, on foot, the player.
void MinimapOptions::GoToBusStop(const Trip& trip)
{
    if (!trip.busStop)
        return;
    const SceneObject& stop = *trip.busStop;
    const BusStop* volume = stop.Get<BusStop>();
    const SceneObject* goal = volume ? volume->LookAtTarget.Get() : nullptr;
    // The pin decides where to look unless the stop names a target that isn't itself a map icon.
    if (trip.pin && (!goal || goal->Get<WorldMapIcon>())) // two places may share a stop
        goal = trip.pin.Get();
    if (SceneObject* car = TransportV2::DrivenCar()) {
        BringCar(*car, stop, goal ? goal->Position() : stop.Position());
    } else {
        HeroPlayerScript::Instance->StandAt(FreeFeetBeside(stop), Space::ToEuler(stop.Rotation()).y);
        TeleportFacing::Face(stop.Position(), &stop, goal);
        if (Hearthforge::FPSHandRotator* hand =
                Hearthforge::FPSHandRotator::Instance.Get()) // nobody sweeps the bus
            hand->Switch_Hand(Hearthforge::Hand_Type::Free);
    }
    // The map is closed before the screen blinks, and the card goes last; its OnDisabled then
    // uncovers the map.
    if (WorldMap::instance)
        WorldMap::instance->SetToMiniMapSize();
    GameCanvas::Instance->Blink(trip.title);
    BusStop::Arrived();
    // No advert breaks into the tutorial.
    if (!TutorialV2::Active())
        QorSegmentation::ShowInterstitialAdIfNeeded({}, "int_bus");
    Object().SetActive(false);
}

void MinimapOptions::BuildRoute()
{
    const WorldMap* map = WorldMap::instance.Get();
    // The route leads to the tapped pin itself; the stop serves only when no pin was tapped.
    const SceneObject* target =
        map && map->LastTappedIcon ? &map->LastTappedIcon->Object() : currentBusStop.Get();
    if (!target || !WorldMapRoute::instance)
        return;
    WorldMapRoute::instance->SetRoute(target->Position(), Title->Text());
    WorldMap::instance->SetToMiniMapSize();
    Object().SetActive(false);
}

void MinimapOptions::OpenUnlockPopup()
{
    // Gives way to the unlock popup, with the map made small again first. The popup gets the
    // place's lock and the level at which it opens anyway.
    const Destination& place = Destination::Of(currentOption);
    if (!place.unlockType)
        return;
    WorldMap::instance->SetToMiniMapSize();
    UnlockSpots::Show(*place.unlockType, place.UnlockLevel());
}

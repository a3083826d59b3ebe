#include "market/AuctionSystem.h"

#include "base/Rounding.h"
#include "economy/AuctionV2.h"
#include "economy/EconomyProfileV2.h"
#include "engine/anim/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Handlers.h"
#include "engine/core/Random.h"
#include "engine/physics/Body.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "market/AuctionBidding.h"
#include "market/AuctionLotV2.h"
#include "market/AuctionSpot.h"
#include "meta/Deeds.h"
#include "meta/XpV2.h"
#include "packages/vehicle/CarController.h"
#include "player/HeroPlayerScript.h"
#include "services/AnimationStateController.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarSafety.h"
#include "state/cars/CarsInfo.h"
#include "store/BrothersDealV2.h"
#include "trading/CarTrade.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"
#include "ui/notifications/NotificationBand.h"
#include "ui/panels/PanelHandle.h"
#include "ui/sound/GameAudio.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::CarsInfo;
using Hearthforge::GameCanvas;
using Hearthforge::HeroPlayerScript;

KIND(AuctionSystem, Component)
{
    FIELD(CarPositions);
    FIELD(CarSpawnContainers);
    FIELD(CarExitPoints);
    FIELD(rivals);
    FIELD(ExitPointPlayer);
    FIELD(CameraMainAuction);
    FIELD(auctioneerSource);
    FIELD(hallSource);
    FIELD(previewDuration);
    FIELD(biddingDuration);
    FIELD(bidSound);
    FIELD(callSound);
    FIELD(priceSound);
    FIELD(gavelSound);
    FIELD(soldSound);
    FIELD(applauseSound);
    OPERATION(BuyCar);
    OPERATION(SkipToNextCar);
    HANDLER(ClosePurchasedPopup, PanelHandle(PanelId::Panel_CarPurchasedAuction).SetActive(false));
}

static constexpr std::string_view Hold = "Auction"; // suspends play
static constexpr int32_t FirstCarId = 10;           // the very cheapest don't come here
static constexpr float PauseBetweenLots = 2;
static constexpr std::array Bidders{"Auto World",  "Luxury Cars", "Car Maniacs",
                                    "Auto Berlin", "VIP Cars",    "Premium Motors"};
static constexpr std::array StepsV1{0.05f, 0.10f, 0.15f, 0.20f};
static constexpr std::array StepsV2{0.0625f, 0.125f, 0.25f, 0.5f};

static Random& Chance()
{
    return Random::Shared();
}

// --- the visit ---------------------------------------------------------------------------------------------

AuctionBidding* AuctionSystem::Panel() const
{
    return AuctionBidding::Find();
}

void AuctionSystem::StartNow()
{
    if (IsRunning() || !CameraMainAuction || !Panel())
        return;
    wonCars.clear();
    isVisited = true;
    GameCanvas::Instance->SuspendPlay(Hold, HudBehind::Nothing);
    HeroPlayerScript::Instance->Object().SetActive(false);
    CameraMainAuction->SetActive(true);
    if (hallSource)
        hallSource->Play();
    visit = StartRoutine(Visit());
}

Routine AuctionSystem::Visit()
{
    for (size_t i = 0; i < CarSpawnContainers.size(); ++i)
        co_await RunLot(int32_t(i));
}

// Also when a step of it has failed: nobody stays in there.
void AuctionSystem::OnFrame()
{
    if (isVisited && visit.IsDone())
        ExitAuction();
}

static void LookFrom(const SceneObject& camera, const std::string& place)
{
    if (const auto eyes = camera.Get<AnimationStateController>())
        eyes->SetAnimationState(place);
}

Routine AuctionSystem::RunLot(int32_t index)
{
    Panel()->Object().SetActive(false);
    ++lot;
    skipCurrentCar = lastBidderIsPlayer = false;
    leadingRival = {};
    totalPlayerBidPercent = 0;
    telemetryPlayerBids = 0;
    currentSpawnedCar = EconomyService::IsV2() ? MakeCarV2(index) : MakeCar(index);
    if (!currentSpawnedCar)
        co_return; // there is no such model: the next one is up
    LookFrom(*CameraMainAuction, fmt::format("Pos{}", index + 1));
    if (size_t(index) < CarPositions.size() && CarPositions[size_t(index)]) {
        CarPositions[size_t(index)]->SetEnabled(true);
        CarPositions[size_t(index)]->Play("AuctionAnim");
    }
    co_await Wait::Seconds(previewDuration);
    co_await Bidding();
    AuctionSpot::HasTicket.Delete();
    if (lastBidderIsPlayer) {
        co_await Decision();
    } else {
        TellWhoBoughtIt();
        EndLot();
        if (EconomyService::IsV2() && telemetryPlayerBids > 0)
            BrothersDealV2::Trigger(
                "auction_lost", [hall = Ref(this)] { return !hall || !hall->IsRunning(); }, 0.6f);
    }
    if (!skipCurrentCar)
        co_await Wait::Seconds(PauseBetweenLots);
}

void AuctionSystem::TellWhoBoughtIt() const
{
    if (leadingRival)
        NotificationBand::Show(
            Texts::Fill(Texts::Fill(Texts::GetOrTerm("Sold to {0} for {1}!"), Bidders[*leadingRival]),
                        Utils::FormatPrice(currentBid, false), 1),
            NotificationBand::Kind::Info);
}

// A car that nobody of ours has bought leaves no trace.
void AuctionSystem::EndLot()
{
    if (currentSpawnedCar)
        currentSpawnedCar->Destroy();
    currentSpawnedCar = {};
}

// --- what comes to the ring --------------------------------------------------------------------------------

static SceneObject* Prepare(SceneObject* car)
{
    if (!car)
        return nullptr;
    if (CarController* controller = car->Get<CarController>()) {
        controller->canControl = false;
        controller->SetEnabled(false);
    }
    if (Body* body = car->Get<Body>())
        body->SetKinematic(true);
    CarSafety::SetDown(*car, *car->Parent());
    car->Get<CarInfoRandomizer>()->RandomizeCarInfo();
    return car;
}

SceneObject* AuctionSystem::MakeCar(int32_t index)
{
    const int32_t model = Chance().WholeBetween(FirstCarId, GlobalFunctions::TotalCars);
    SceneObject* car =
        Prepare(CarLoader::Instantiate(CarLoader::KeyFor(model), CarSpawnContainers[size_t(index)].Get()));
    if (!car)
        return nullptr;
    CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
    info.HideSale();
    currentBid = startingBid = info.carBuyPrice = info.carBuyPrice - int32_t(0.4 * info.carBuyPrice);
    return car;
}

SceneObject* AuctionSystem::MakeCarV2(int32_t index)
{
    const std::optional<AuctionLotV2> drawn = AuctionLotV2::Today(index);
    if (!drawn)
        return nullptr;
    const Economy::CarModelDefV2& model = *drawn->car.model;
    v2AiBids = 0;
    v2AiTarget = drawn->rivalBids;
    SceneObject* car = Prepare(
        CarLoader::Instantiate(CarLoader::KeyFor(model.ourCarId), CarSpawnContainers[size_t(index)].Get()));
    if (!car)
        return nullptr;
    CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
    info.ApplyV2Market(drawn->car);
    info.HideSale();
    currentBid = startingBid = info.carBuyPrice =
        Economy::AuctionV2::Start(EconomyService::Profile(), model.max);
    return car;
}

// --- bidding -----------------------------------------------------------------------------------------------

float AuctionSystem::BidFraction(int which) const
{
    return (EconomyService::IsV2() ? StepsV2 : StepsV1)[size_t(which)];
}

static int32_t PartOf(int32_t price, float fraction)
{
    return SaturateToInt32(RoundHalfToEven(double(price) * fraction));
}

Routine AuctionSystem::Bidding()
{
    std::vector<int32_t> steps;
    for (int which = 0; which < int(StepsV1.size()); ++which)
        steps.push_back(PartOf(startingBid, BidFraction(which)));
    AuctionBidding& panel = *Panel();
    panel.Show(*currentSpawnedCar, startingBid, steps);
    panel.Object().SetActive(true);
    LookFrom(*CameraMainAuction, "PosMainAuction");
    if (auctioneerSource)
        auctioneerSource->Play();
    biddingActive = true;
    timer = biddingDuration;
    StartRoutine(EconomyService::IsV2() ? RivalsBidV2() : Answer());
    while (timer > 0) {
        timer -= Clock::GameFrame();
        panel.ShowClock(std::max(timer, 0.0f), biddingDuration);
        co_await Wait::Frame();
    }
    biddingActive = false;
    if (auctioneerSource)
        auctioneerSource->Stop();
    GameAudio::Play(gavelSound);
    GameAudio::Play(soldSound);
    if (lastBidderIsPlayer)
        GameAudio::Play(applauseSound);
}

void AuctionSystem::Raise(std::optional<size_t> rival, int32_t by)
{
    currentBid = SaturateToInt32(double(currentBid) + by);
    leadingRival = rival;
    lastBidderIsPlayer = !rival;
    Panel()->AddBidHistory(rival ? Bidders[*rival] : Texts::GetOrTerm("You"), currentBid, lastBidderIsPlayer);
    timer = biddingDuration;
    GameAudio::Play(lastBidderIsPlayer ? callSound : bidSound);
    GameAudio::Play(priceSound);
}

// Anybody but the one who leads. One sees which guest it was.
void AuctionSystem::RivalBids(float fraction)
{
    auto who = size_t(Chance().Below(int32_t(Bidders.size()) - leadingRival.has_value()));
    if (leadingRival && who >= *leadingRival)
        ++who;
    Raise(who, PartOf(startingBid, fraction));
    if (who < rivals.size() && rivals[who])
        rivals[who]->CrossFade("Bid", 0.15f);
}

// How likely somebody goes on, by how much of the price the player has put on top.
static float GoesOn(float totalPlayerBids)
{
    constexpr float Exact = 0.001f;
    return totalPlayerBids > 0.2f - Exact    ? 0.1f
           : totalPlayerBids > 0.15f - Exact ? 0.5f
           : totalPlayerBids > 0.1f - Exact  ? 0.8f
           : totalPlayerBids > 0.05f - Exact ? 0.95f
                                             : 1;
}

static void TellThatHeLeads()
{
    GameCanvas::Instance->Show_Warning_Not("Yours is the highest bid. Wait for the hammer.", false);
}

void AuctionSystem::PlayerBid(int which)
{
    if (!biddingActive)
        return;
    if (lastBidderIsPlayer) // he would only outbid himself
        return TellThatHeLeads();
    const float fraction = BidFraction(which);
    const int32_t by = PartOf(startingBid, fraction);
    const bool isV2 = EconomyService::IsV2();
    // The first economy asks for his money only when he has won.
    if (isV2 && double(currentBid) + by > QorPlayerPref::Money.Get())
        return GameCanvas::Instance->Show_Warning_Not("Insufficent Money!", false);
    if (isV2 && telemetryPlayerBids == 0)
        XpV2::Grant(EconomyService::Profile().xp.auction);
    ++telemetryPlayerBids;
    Deeds::Count(Deeds::Bid);
    totalPlayerBidPercent += fraction;
    Raise({}, by);
    if (isV2)
        StartRoutine(RivalsBidV2());
    else if (Chance().Value() < GoesOn(totalPlayerBidPercent))
        StartRoutine(Answer());
}

Routine AuctionSystem::Answer()
{
    const int32_t of = lot;
    co_await Wait::Seconds(Chance().Between(0.5f, 1.5f));
    if (biddingActive && lot == of)
        RivalBids(Chance().Between(0.05f, 0.15f));
}

Routine AuctionSystem::RivalsBidV2()
{
    const int32_t of = lot;
    while (v2AiBids < v2AiTarget) {
        co_await Wait::Seconds(Chance().Between(0.5f, 1.5f));
        if (!biddingActive || lot != of || v2AiBids >= v2AiTarget)
            co_return;
        ++v2AiBids;
        RivalBids(float(EconomyService::Profile().auction.bidStep));
    }
}

// --- what he has won ---------------------------------------------------------------------------------------

static void ShowPurchase(const SceneObject& car, int32_t price)
{
    const PanelHandle popup = PanelId::Panel_CarPurchasedAuction;
    const SceneObject* panel = popup.Load();
    if (!panel)
        return;
    panel->FindPath("Plate/Car")
        ->Get<Picture>()
        ->SetSprite(CarsInfo::PictureOf(car.Get<CarCustomization>()->CarId));
    panel->FindPath("Plate/Paid/Price/Text")->Get<Label>()->SetText(Utils::FormatPrice(price, false));
    panel->FindPath("Plate/Paid/Experience/Text")
        ->Get<Label>()
        ->SetText(fmt::to_string(CarTrade::ExperienceFor(price)));
    popup.SetActive(true);
}

Routine AuctionSystem::Decision()
{
    waitingForUserDecision = true;
    BuyCar();
    co_await Wait::Until([this] { return !waitingForUserDecision; });
    co_await Wait::Until([] { return !PanelHandle(PanelId::Panel_CarPurchasedAuction).activeInHierarchy(); });
}

void AuctionSystem::BuyCar()
{
    if (!waitingForUserDecision || !currentSpawnedCar)
        return;
    SceneObject& car = *currentSpawnedCar;
    const PanelHandle skip = PanelId::AuctionSkipBuyCar;
    const CarTrade::Terms terms{.source = "auction",
                                .price = Hearthforge::Coins(currentBid),
                                .listPrice = startingBid,
                                .negotiationRounds = telemetryPlayerBids,
                                .isInspected = true,
                                .needsSpot = true};
    const bool isBought = CarTrade::Buy(car, terms, [](OwnedCar&) {
        Telemetry::NextCarMarket = "auction";
        if (EconomyService::IsV2())
            Deeds::Count(CountersV2::AuctionWins);
    });
    if (!isBought)
        return skip.SetActive(true);
    skip.SetActive(false);
    ShowPurchase(car, currentBid);
    wonCars.emplace_back(&car);
    car.SetActive(false);
    currentSpawnedCar = {};
    waitingForUserDecision = false;
}

void AuctionSystem::SkipToNextCar()
{
    if (!waitingForUserDecision)
        return;
    EndLot();
    PanelHandle(PanelId::AuctionSkipBuyCar).SetActive(false);
    skipCurrentCar = true;
    waitingForUserDecision = false;
}

// --- the way out -------------------------------------------------------------------------------------------

// A bid binds whoever made it.
bool AuctionSystem::MayLeave() const
{
    const bool isBound = biddingActive && lastBidderIsPlayer;
    if (isBound)
        TellThatHeLeads();
    return isVisited && !waitingForUserDecision && !isBound;
}

void AuctionSystem::Leave()
{
    if (!MayLeave())
        return;
    AuctionSpot::HasTicket.Delete();
    visit.Stop();
    biddingActive = false;
    if (auctioneerSource)
        auctioneerSource->Stop();
    EndLot();
    ExitAuction();
}

// Each to a place before the hall; who finds none is brought home.
void AuctionSystem::ReleaseCars()
{
    for (size_t i = 0; i < wonCars.size(); ++i) {
        SceneObject* car = wonCars[i].Get();
        if (!car)
            continue;
        car->SetParent(nullptr);
        car->SetActive(true);
        Deeds::Count(Deeds::Auction);
        const SceneObject* place = i < CarExitPoints.size() ? CarExitPoints[i].Get() : nullptr;
        ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
        if (!place || !showroom.HasRoomAt(*car, place->Position(), place->Rotation())) {
            showroom.ParkNewCar(*car);
            continue;
        }
        CarSafety::SetDown(*car, *place);
        car->Get<Body>()->SetKinematic(false);
        car->Get<CarCustomization>()->SavePos();
    }
    wonCars.clear();
}

SceneObject* AuctionSystem::CarToFetch() const
{
    constexpr float Near = 2; // m
    const auto stands = [this](const SceneObject* car) {
        return !ShowroomParkingSpots::IsDriven(*car) &&
               std::ranges::any_of(CarExitPoints, [car](const Ref<SceneObject>& place) {
                   return place && glm::distance(place->Position(), car->Position()) < Near;
               });
    };
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    const std::vector<SceneObject*> cars = yard ? yard->GetOwnedCars() : std::vector<SceneObject*>();
    const auto found = std::ranges::find_if(cars, stands);
    return found == cars.end() ? nullptr : *found;
}

void AuctionSystem::ExitAuction()
{
    isVisited = false;
    CameraMainAuction->SetActive(false);
    Panel()->Object().SetActive(false);
    Panel()->question->SetActive(false);
    HeroPlayerScript& player = *HeroPlayerScript::Instance;
    player.Object().SetActive(true);
    GameCanvas::Instance->ResumePlay(Hold);
    if (ExitPointPlayer)
        player.StandAt(*ExitPointPlayer);
    if (AuctionSpot::instance)
        AuctionSpot::instance->isInside = false;
    for (const Ref<Animator>& position : CarPositions)
        if (position) {
            position->Play("Rest");
            position->SetEnabled(false);
        }
    GameCanvas::Instance->Show_Warning_Not("Auction Finished!", true);
    ReleaseCars();
}

void AuctionSystem::OnDisabled()
{
    biddingActive = false;
}

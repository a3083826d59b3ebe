#include "meta/TutorialV2.h"

#include "base/Unicode.h"
#include "economy/BuyNegotiationV2.h"
#include "economy/EconomyProfileV2.h"
#include "engine/content/Scenes.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Startup.h"
#include "engine/prefs/Stored.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "market/LaptopBuyV2.h"
#include "market/LaptopManager.h"
#include "market/MarketServiceV2.h"
#include "meta/CountersV2.h"
#include "meta/TutorialDoorV2.h"
#include "meta/TutorialMarkV2.h"
#include "player/FPSArms.h"
#include "player/FPSHandRotator.h"
#include "player/tasks/CarToBuy.h"
#include "services/LiftStationSpot.h"
#include "services/ServiceBay.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryState.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"
#include "state/PlayerStats.h"
#include "state/Progress.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "store/GrandOpeningV2.h"
#include "town/TransportV2.h"
#include "town/WorldMap.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/CarSoldPopupCloseHook.h"
#include "trading/KeyHandover.h"
#include "trading/PanelStatsChat.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/notifications/NotificationBand.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

using Hearthforge::CarInfoRandomizer;
using Hearthforge::GameCanvas;
using Hearthforge::ServiceBay;
using enum TutorialStep;

KIND(TutorialV2, Component) {}

static const StartupHook hook(StartupMoment::AfterFirstScene, 2, &TutorialV2::Init);

Ref<TutorialV2> TutorialV2::Instance;

static constexpr Stored<int32_t> StepKey{"v2_tut_step", 2};
static constexpr Stored<int32_t> BaseKey{"v2_tut_base"};       // the step's counter when it began
static constexpr Stored<float> StepPlayKey{"v2_tut_play0"};    // and the seconds played until then
static constexpr Stored<int32_t> RepairBaseKey{"v2_tut_rep0"}; // what was done before the second car
static constexpr Stored<int32_t> PaintBaseKey{"v2_tut_paint0"};
static constexpr Stored<int32_t> SoldBaseKey{"v2_tut_sold0", 1};
static constexpr Stored<int32_t> DroveKey{"v2_tut_drove"};

static constexpr double CheckInterval = 0.5, DoorOpens = 1.3; // s

// Whoever has sold a car before there was a tutorial needs none.
TutorialStep TutorialV2::Step()
{
    if (!EconomyService::IsV2())
        return Done;
    const bool isLed = StepKey.Exists() || PlayerStats::CarsSold() == 0;
    return isLed ? TutorialStep(std::clamp(StepKey.Get(), int32_t(Begin), int32_t(Done))) : Done;
}

bool TutorialV2::FirstCarListed()
{
    return Step() == ListFirstCar && BaseKey.Get() == 1;
}

void TutorialV2::Init()
{
    Scenes::Loaded().Add([](Ref<Scene> scene) { Attach(*scene); });
    Attach(*Scene::Active());
}

void TutorialV2::Attach(const Scene& scene)
{
    if (!EconomyService::IsV2() || scene.Name() != "Gameplay" || Instance)
        return;
    if (!StepKey.Exists() && !Active()) {
        StepKey.Set(int32_t(Done));
        Prefs::Save();
    }
    SceneObject::Create("TutorialV2")->Add<TutorialV2>();
}

void TutorialV2::OnCreated()
{
    Instance = this;
    WorldMap::OnSizeChanged.Add(this, [this](bool isFull) { ShowPlaceOnMap(isFull); });
}

void TutorialV2::CheckSoon()
{
    if (Instance)
        Instance->nextCheck = 0;
}

void TutorialV2::DealershipOpened()
{
    holdUntil = Clock::GameTime() + DoorOpens;
}

void TutorialV2::OnFrame()
{
    const TutorialStep step = Step();
    if (step >= Done || !GameCanvas::Instance)
        return;
    TrackExitHint();
    const double now = Clock::GameTime();
    if (now < holdUntil)
        return;
    FirstDrive(step, step == BringItHome && !drove);
    if (now < nextCheck)
        return;
    nextCheck = now + CheckInterval;
    Check();
}

void TutorialV2::Check()
{
    const TutorialStep step = Step();
    talking = Talking();
    if (step != shownStep)
        Enter(step);
    if (const TutorialStep next = Ahead(step); next > step)
        return Advance(step, next);
    Guide(step);
    LogWhere(step, Where(step));
    LogSlow(step);
    Renudge(step);
    if (Finished(step))
        Advance(step, step == OpenOffice ? GoToVillage : TutorialStep(int32_t(step) + 1));
}

bool TutorialV2::Talking()
{
    const SceneObject* bought = GameCanvas::Instance->CarPurchasedPopup.Get();
    return KeyHandover::Busy() || Hearthforge::BuyerController::AnyInSaleFinale() ||
           (bought && bought->IsActive()) || Find::First<PanelStatsChat>() ||
           Find::First<BuyerPanelStatsChat>() || Find::First<CarSoldPopupCloseHook>();
}

// --- from step to step -------------------------------------------------------------------------------------

// A damaged save may tell of more than was ever done: nothing that he does would end the step.
void TutorialV2::MendBases(TutorialStep step)
{
    const auto lower = [](const Stored<int32_t>& base, int32_t done) {
        if (base.Exists() && base.Get() > done)
            base.Set(done);
    };
    if (step != ListFirstCar) // there it tells whether the car is listed
        lower(BaseKey, Counter(step));
    lower(RepairBaseKey, CountersV2::Get(CountersV2::Repairs));
    lower(PaintBaseKey, PaintJobs());
    lower(SoldBaseKey, PlayerStats::CarsSold());
}

void TutorialV2::Enter(TutorialStep step)
{
    MendBases(step);
    if (!StepKey.Exists()) {
        StepKey.Set(int32_t(step));
        BaseKey.Set(Counter(step));
        StepPlayKey.Set(TelemetryState::PlaySeconds());
        Prefs::Save();
        LogReached(step, 0, {});
    }
    shownStep = step;
    loggedWhere.clear();
    shownText.clear();
    routedPhase.clear();
    lookedPhase.clear();
    turned = routed = false;
    routedTo = {};
    settledSince = -1;
    lastNudge = Clock::GameTime();
    drove = DroveKey.Get() == 1;
    TutorialMarkV2::Clear();
}

void TutorialV2::Advance(TutorialStep step, TutorialStep next)
{
    EndRoute();
    const int32_t seconds = SecondsInStep();
    StepKey.Set(int32_t(next));
    BaseKey.Set(Counter(next));
    if (step <= BuySecondCar && next > BuySecondCar) {
        RepairBaseKey.Set(CountersV2::Get(CountersV2::Repairs));
        PaintBaseKey.Set(PaintJobs());
        SoldBaseKey.Set(PlayerStats::CarsSold());
    }
    StepPlayKey.Set(TelemetryState::PlaySeconds());
    Prefs::Save();
    LogReached(next, seconds, step);
    if (step == OpenOffice) {
        DealershipOpened();
        if (Hearthforge::FPSHandRotator* hand = Hearthforge::FPSHandRotator::Instance.Get();
            hand && !Hearthforge::FPSArms::IsHandsFull())
            hand->Switch_Hand(Hearthforge::Hand_Type::Free);
    }
    Finger(nullptr);
    if (next >= Done)
        End();
}

static std::optional<int32_t> AskedForFirstCar(const SellerCarSpawn* starter)
{
    if (!starter)
        return std::nullopt;
    const std::optional<Economy::MarketCarV2> car = MarketServiceV2::CarAt(
        starter->v2Location, starter->v2Spot, starter->v2Spots, starter->v2StarterIndex);
    return car ? std::optional(car->ask) : std::nullopt;
}

// The least for which he gets a car today; none: there is no car for him.
static std::optional<int32_t> CheapestCar(TutorialStep step, const SellerCarSpawn* starter)
{
    if (step < BuySecondCar) {
        const std::optional<int32_t> asked = AskedForFirstCar(starter);
        return !asked || starter->V2PriceLocked()
                   ? asked
                   : Economy::BuyNegotiationV2::SliderMin(EconomyService::Profile(), *asked, 0);
    }
    return LaptopBuyV2::CheapestPrice();
}

void TutorialV2::End()
{
    FirstDrive(Done, false);
    ApplyGlows({});
    BusStopSpots(true);
    CarPin(nullptr);
    TutorialMarkV2::Clear();
    GameCanvas::Instance->HideStickyNotification();
    if (PlayerStats::CarsSold() > 0)
        NotificationBand::ShowAfterPopups(
            Texts::Get("V2_TutDone", "Well done! You know the whole business now."), NotificationKind::Ok);
    if (Hearthforge::CarToBuy::IsBeyondMeans())
        NotificationBand::ShowAfterPopups(
            Texts::GetOrTerm("No car, and no money for one. The tasks under your coins earn some."),
            NotificationKind::Hint);
    GrandOpeningV2::AtTutorialEnd();
}

// A wreck gets rid of its rust instead.
int32_t TutorialV2::PaintJobs()
{
    return CountersV2::Get(CountersV2::Paints) + CountersV2::Get(CountersV2::TouchUps) +
           CountersV2::Get(CountersV2::RustRemoved);
}

int32_t TutorialV2::Counter(TutorialStep step)
{
    if (step == BuyFirstCar || step == BuySecondCar)
        return PlayerStats::CarsAcquired();
    if (step == SleepAtHome)
        return DayNightManager::Instance ? DayNightManager::Instance->day : Progress::Day.Get();
    if (step == SellFirstCar)
        return PlayerStats::CarsSold();
    if (step == HaveItRepaired)
        return CountersV2::Get(CountersV2::Repairs);
    return step == HaveItPainted ? PaintJobs() : 0;
}

bool TutorialV2::IsRepaired()
{
    return RepairBaseKey.Exists() && CountersV2::Get(CountersV2::Repairs) > RepairBaseKey.Get();
}

bool TutorialV2::IsPainted()
{
    return RepairBaseKey.Exists() && PaintJobs() > PaintBaseKey.Get();
}

void TutorialV2::NoteFirstDrive()
{
    drove = true;
    DroveKey.Set(1);
    Prefs::Save();
}

void TutorialV2::SetFirstCarListed()
{
    BaseKey.Set(1);
    Prefs::Save();
}

bool TutorialV2::Finished(TutorialStep step) const
{
    const bool isOpen = ShowroomParkingSpots::instance && ShowroomParkingSpots::instance->DealershipOpen;
    switch (step) {
    case Begin:
        return true;
    case OpenOffice:
        return TutorialDoorV2::Opened() || isOpen;
    case NameOffice:
        return Progress::DealershipName.Exists();
    case GoToVillage:
        return Near(StopAt("NeighbourhoodBusStop"), 40) || Near(StarterCar(), 80);
    case BringItHome:
        return OwnCar(
            [](const CarInfoRandomizer& car) { return ShowroomParkingSpots::IsAtYard(car.Object()); });
    case ListFirstCar:
        return FirstCarListed() && DayNightManager::Instance && DayNightManager::Instance->isDark;
    case ReopenOffice:
        return isOpen;
    case SellFirstCar:
        return PlayerStats::CarsSold() > 0;
    case BringItToRepair:
        return LiftWithCar();
    case SellSecondCar:
        return false;
    case BuyFirstCar:
    case SleepAtHome:
    case BuySecondCar:
    case HaveItRepaired:
    case HaveItPainted:
    case Done:
        break;
    }
    return Counter(step) > BaseKey.Get();
}

int32_t TutorialV2::SecondsInStep()
{
    const float now = TelemetryState::PlaySeconds();
    return std::max(0, int32_t(std::lrint(now - Prefs::GetFloat(StepPlayKey.key, now))));
}

// --- where he is ahead of it, or can't follow --------------------------------------------------------------

TutorialStep TutorialV2::Ahead(TutorialStep step)
{
    const int32_t sold = PlayerStats::CarsSold();
    if ((step == GoToVillage || step == BuyFirstCar) && PlayerStats::CarsAcquired() > 0)
        return BringItHome;
    if (step >= BringItHome && step <= ReopenOffice && sold > 0)
        return BuySecondCar;
    if (step >= BringItToRepair && sold > SoldBaseKey.Get())
        return Talking() ? step : Done;
    if (step >= BringItToRepair && step <= HaveItPainted && IsRepaired()) {
        if (IsPainted())
            return SellSecondCar;
        if (step < HaveItPainted)
            return HaveItPainted;
    }
    return Talking() ? step : AheadWithoutMeans(step);
}

// For the first one all that its seller asks: whoever agrees to that can't bargain any more.
int32_t TutorialV2::SavingsForCar()
{
    if (!Active() || !OwnedCars::Ids().empty())
        return 0;
    const bool isFirst = Step() < BuySecondCar;
    return (isFirst ? AskedForFirstCar(Starter()) : CheapestCar(Step(), nullptr)).value_or(0);
}

// The clock is held during most steps: nobody may be left in one that he can't do.
TutorialStep TutorialV2::AheadWithoutMeans(TutorialStep step)
{
    if (step < GoToVillage || step == SleepAtHome)
        return step;
    const int32_t money = QorPlayerPref::Money.Get();
    const bool hasCar = !OwnedCars::Ids().empty();
    if (!hasCar || (step == BuySecondCar && Counter(step) <= BaseKey.Get())) {
        const std::optional<int32_t> cheapest = CheapestCar(step, Starter());
        const bool isKnown = cheapest || step >= BuySecondCar;
        if (isKnown && money < cheapest.value_or(INT32_MAX))
            return hasCar ? SellSecondCar : Done;
        return !hasCar && step >= BringItHome && step < BuySecondCar ? BuySecondCar : step;
    }
    const CarInfoRandomizer* car = CarToList();
    if (!car || step < BringItToRepair || step == SellSecondCar || car->isUnderRepair || car->isUnderPaint)
        return step;
    const SceneObject* object = &car->Object();
    if (step < HaveItPainted && !ServicePrices::NeedsRepair(object))
        return HaveItPainted; // the mechanic would have nothing to do
    const bool isPainting = step == HaveItPainted;
    const int32_t price = isPainting ? ServicePrices::Repaint(object) : ServicePrices::Repair(object);
    return money < price ? SellSecondCar : step;
}

// What he has to do where the step can't be done as it stands: buy a car, bring it back to a lift, list it,
// or wait for its buyer.
TutorialStep TutorialV2::Task(TutorialStep step)
{
    if (step == ListFirstCar && !FirstCarListed() && ShowroomParkingSpots::instance && CarToList() &&
        !ShowroomParkingSpots::instance->IsCarInDealershipArea(CarToList()->Object()))
        return BringItHome; // he has driven it off again
    if (step == ReopenOffice && TookCarAlong())
        return SellSecondCar;
    if (step < SellFirstCar || step == BuySecondCar || step >= Done)
        return step;
    if (OwnedCars::Ids().empty() && !Talking())
        return BuySecondCar;
    if (step == SellSecondCar && Client())
        return SellFirstCar;
    const CarInfoRandomizer* car = CarToList();
    if (!car)
        return SellFirstCar;
    if (step == HaveItRepaired && !car->isUnderRepair && !LiftWithCar())
        return BringItToRepair; // he has driven it off the lift again
    return step == SellFirstCar && !Listed() ? SellSecondCar : step;
}

// --- its words ---------------------------------------------------------------------------------------------

static std::string Format(std::string_view term, std::string_view fallback, std::string_view value = "")
{
    return Texts::Fill(Texts::Get(term, fallback), value);
}

std::string TutorialV2::Text(TutorialStep step) const
{
    const TutorialStep task = Task(step);
    if (task == BringItHome || task >= BringItToRepair)
        if (const ServiceBay::Step begun = ServiceBay::Begun(); begun.place)
            return Texts::GetOrTerm(begun.term);
    switch (task) {
    case Begin:
    case OpenOffice:
        return Format("V2_Tut2Door", "Open your dealership: walk to its door and press the glowing button.");
    case NameOffice:
        return Format("V2_Tut3", "Name your office.");
    case GoToVillage:
        return TransportV2::AtBusStop()
                   ? Format("V2_Tut4Bus", "Open the map, tap Village Town and take a free bus there.")
                   : Format("V2_Tut4Taxi", "Open the map, tap Village Town and take a free taxi there.");
    case BuyFirstCar:
        return Format("V2_Tut5", "Find a car for sale in Village Town and make the owner an offer.");
    case BringItHome:
        return Format("V2_Tut6", "Your first car! Drive it back to your office.");
    case ListFirstCar:
        return FirstCarListed() ? Format("V2_Tut7e", "Your car is listed. Good work for today!")
                                : ListingText();
    case SleepAtHome:
        if (laterPhase == "8home")
            return Format("V2_Tut8Bed", "Go to bed: clients come tomorrow.");
        return TransportV2::AtBusStop()
                   ? Format("V2_Tut8Bus", "Take a bus home and sleep: clients come tomorrow.")
                   : Format("V2_Tut8Taxi", "Take a taxi home and sleep: clients come tomorrow.");
    case ReopenOffice:
        if (laterPhase == "9office")
            return Format("V2_Tut7b", "Unlock the office door.");
        return TransportV2::AtBusStop()
                   ? Format("V2_Tut9Bus", "Take a bus back to the office and open up for business.")
                   : Format("V2_Tut9Taxi", "Take a taxi back to the office and open up for business.");
    case SellFirstCar:
        if (!IsOfficeOpen())
            return Format("V2_Tut7b", "Unlock the office door.");
        if (const SceneObject* client = Client();
            client && client->Get<Hearthforge::BuyerController>()->IsFemale())
            return Format("V2_Tut10Her", "A client is coming for your car. Talk to her and sell it.");
        return Format("V2_Tut10", "A client is coming for your car. Talk to him and sell it.");
    case BuySecondCar:
        if (LaptopManager::Current && LaptopManager::Current->OnlineMarketParent->IsActive())
            return Format("V2_Tut11List",
                          "Buy a cheap car that needs repairs: fixed up, it sells for much more. Tap {0}.",
                          Texts::Get("V2_BuyFor", "BUY FOR"));
        return Format("V2_Tut11Laptop", "Buy your next car online: sit at the laptop and open {0}.",
                      Texts::Get("V2_LaptopBuyCars", "BUY CARS"));
    case BringItToRepair:
        if (OwnCar([](const CarInfoRandomizer& car) { return car.isInCar; }))
            return Format("V2_Tut12b", "Follow the orange route and park the car on a lift at Auto Repair.");
        return Format("V2_Tut12a", "Your new car needs repairs. Get in and drive it to Auto Repair.");
    case HaveItRepaired:
        return Format("V2_Tut13", "Ask the mechanic for a repair. In a hurry? Rush it with gems.");
    case HaveItPainted:
        if (CarToList()->isUnderPaint)
            return Format("V2_Tut14Wait", "Your car gets its new paint. In a hurry? Rush it with gems.");
        return Format("V2_Tut14", "Now take it to Car Painting and give it a paint job.");
    case SellSecondCar:
    case Done:
        break;
    }
    if (CarToList()->isUnderRepair)
        return Format("V2_Tut13Wait", "Your car is being repaired. In a hurry? Rush it with gems.");
    if (ShowroomParkingSpots::IsAtYard(CarToList()->Object()))
        return ListingText();
    constexpr double Muddy = 0.3;
    const bool isMuddy = CarToList()->v2State.dirt > Muddy;
    if (step < BuySecondCar || isMuddy) // in the former nobody has mended or painted it
        return Format("V2_Tut10Drive", "Drive your car back to your office and put it up for sale.");
    return Format("V2_Tut15Drive", "It looks great now! Drive it to your office and put it up for sale.");
}

TutorialV2::Listing TutorialV2::ListingPhase()
{
    const GameCanvas& hud = *GameCanvas::Instance;
    if (OwnCar([](const CarInfoRandomizer& car) { return car.isInCar; }))
        return Listing::InCar;
    if (hud.Panel_CarOptions && hud.Panel_CarOptions->IsActive())
        return Listing::CarMenu;
    if (hud.UpgradeMenuObj.activeInHierarchy() || (hud.PanelPutOnSale && hud.PanelPutOnSale->IsActive()))
        return Listing::MyCars;
    const ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    return !showroom || showroom->DealershipOpen ? Listing::Laptop : Listing::Door;
}

std::string TutorialV2::ListingText()
{
    switch (ListingPhase()) {
    case Listing::InCar:
        return Format("V2_Tut7a", "Park and step out.");
    case Listing::Door:
        return Format("V2_Tut7b", "Unlock the office door.");
    case Listing::Laptop:
        return Format("V2_Tut7c", "Sit at the laptop and open {0}.", Texts::Get("V2_MyCars", "MY CARS"));
    case Listing::CarMenu:
        return Format("V2_Tut7CarMenu", "Tap {0} and choose an asking price.", PutOnSaleLabel());
    case Listing::MyCars:
        break;
    }
    return Format("V2_Tut7d", "Pick your car, tap SELL and choose an asking price.");
}

std::string TutorialV2::PutOnSaleLabel()
{
    for (const Button* button :
         ButtonsCalling(GameCanvas::Instance->Panel_CarOptions.Get(), "Show_Panel_PutOnSale"))
        if (const Label* label = button->Object().GetBelow<Label>(); label && !label->Text().empty())
            return ToUpper(label->Text());
    return "PUT FOR SALE";
}

// --- what is reported of it --------------------------------------------------------------------------------

std::string_view TutorialV2::NameOf(Listing phase)
{
    constexpr std::string_view Names[] = {"incar", "door", "laptop", "mycars", "carmenu"};
    return Names[size_t(phase)];
}

std::string TutorialV2::Where(TutorialStep step) const
{
    const auto withTap = [](const std::string& phase) {
        return phase.ends_with("taxi") ? phase + "_" + TapStage() : phase;
    };
    if (step <= OpenOffice)
        return TutorialDoorV2::Phase();
    if (step == GoToVillage)
        return withTap("4taxi");
    if (step == BuyFirstCar)
        if (const PanelStatsChat* talk = Find::First<PanelStatsChat>())
            return talk->BargainPopup && talk->BargainPopup->IsActive() ? "5bargain" : "5chat";
    if (step == BringItHome && drove)
        return "6drove";
    if (step == ListFirstCar)
        return fmt::format("7{}", FirstCarListed() ? "listed" : NameOf(ListingPhase()));
    return step >= SleepAtHome ? withTap(laterPhase) : "";
}

void TutorialV2::LogWhere(TutorialStep step, const std::string& where)
{
    if (where.empty() || where == loggedWhere || where == fmt::to_string(int32_t(step)))
        return;
    loggedWhere = where;
    const int32_t seconds = SecondsInStep();
    Log::Info("[TutorialV2] step {}: {} ({} s in the step)", int32_t(step), where, seconds);
    Telemetry::TutorialStep("tut_" + where, int32_t(step), seconds);
}

void TutorialV2::LogSlow(TutorialStep step)
{
    constexpr int32_t SlowMinutes[] = {5, 15};
    const int32_t seconds = SecondsInStep();
    for (const int32_t minutes : SlowMinutes)
        if (seconds >= 60 * minutes)
            Telemetry::TutorialStep(fmt::format("tut_{}_slow{}m", int32_t(step), minutes), int32_t(step),
                                    seconds);
}

void TutorialV2::LogReached(TutorialStep step, int32_t secondsInLast, std::optional<TutorialStep> from)
{
    const std::string name = step < Done ? fmt::to_string(int32_t(step)) : "done";
    const int32_t fromStep = from ? int32_t(*from) : -1;
    Log::Info("[TutorialV2] reached {}{}", name,
              from ? fmt::format(" from step {} after {} s", fromStep, secondsInLast) : "");
    Telemetry::TutorialStep("tut_" + name, int32_t(step), secondsInLast, fromStep);
}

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
#include "meta/CountersV2.h"
#include "meta/TutorialDoorV2.h"
#include "meta/TutorialMarkV2.h"
#include "player/FPSArms.h"
#include "player/FPSHandRotator.h"
#include "services/LiftStationSpot.h"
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
#include "town/WorldMap.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/CarSoldPopupCloseHook.h"
#include "trading/KeyHandover.h"
#include "trading/PanelStatsChat.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

using Hearthforge::CarInfoRandomizer;
using Hearthforge::GameCanvas;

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
int32_t TutorialV2::Step()
{
    if (!EconomyService::IsV2())
        return Done;
    const bool isLed = StepKey.Exists() || PlayerStats::CarsSold() == 0;
    return isLed ? std::max(StepKey.Get(), 1) : Done; // a damaged save may tell of none
}

bool TutorialV2::FirstCarListed()
{
    return Step() == 7 && BaseKey.Get() == 1;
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
        StepKey.Set(Done);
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
    const int32_t step = Step();
    if (step >= Done || !GameCanvas::Instance)
        return;
    TrackExitHint();
    const double now = Clock::GameTime();
    if (now < holdUntil)
        return;
    FirstDrive(step, step == 6 && !drove);
    if (now < nextCheck)
        return;
    nextCheck = now + CheckInterval;
    Check();
}

void TutorialV2::Check()
{
    const int32_t step = Step();
    talking = Talking();
    if (step != shownStep)
        Enter(step);
    if (const int32_t next = Ahead(step); next > step)
        return Advance(step, next);
    Guide(step);
    LogWhere(step, Where(step));
    LogSlow(step);
    Renudge(step);
    if (Finished(step))
        Advance(step, step == 2 ? 4 : step + 1);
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
void TutorialV2::MendBases(int32_t step)
{
    const auto lower = [](const Stored<int32_t>& base, int32_t done) {
        if (base.Exists() && base.Get() > done)
            base.Set(done);
    };
    if (step != 7) // there it tells whether the car is listed
        lower(BaseKey, Counter(step));
    lower(RepairBaseKey, CountersV2::Get(CountersV2::Repairs));
    lower(PaintBaseKey, PaintJobs());
    lower(SoldBaseKey, PlayerStats::CarsSold());
}

void TutorialV2::Enter(int32_t step)
{
    MendBases(step);
    if (!StepKey.Exists()) {
        StepKey.Set(step);
        BaseKey.Set(Counter(step));
        StepPlayKey.Set(TelemetryState::PlaySeconds());
        Prefs::Save();
        LogReached(fmt::to_string(step), step, 0, -1);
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

void TutorialV2::Advance(int32_t step, int32_t next)
{
    EndRoute();
    const int32_t seconds = SecondsInStep();
    StepKey.Set(next);
    BaseKey.Set(Counter(next));
    if (step <= 11 && next > 11) {
        RepairBaseKey.Set(CountersV2::Get(CountersV2::Repairs));
        PaintBaseKey.Set(PaintJobs());
        SoldBaseKey.Set(PlayerStats::CarsSold());
    }
    StepPlayKey.Set(TelemetryState::PlaySeconds());
    Prefs::Save();
    LogReached(next < Done ? fmt::to_string(next) : "done", next, seconds, step);
    if (step == 2) {
        DealershipOpened();
        if (Hearthforge::FPSHandRotator* hand = Hearthforge::FPSHandRotator::Instance.Get();
            hand && !Hearthforge::FPSArms::IsHandsFull())
            hand->Switch_Hand(Hearthforge::Hand_Type::Free);
    }
    Finger(nullptr);
    if (next >= Done)
        End();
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
        GameCanvas::Instance->Show_Warning_Not(
            Texts::Get("V2_TutDone", "Well done! You know the whole business now."), true);
    GrandOpeningV2::AtTutorialEnd();
}

// A wreck gets rid of its rust instead.
int32_t TutorialV2::PaintJobs()
{
    return CountersV2::Get(CountersV2::Paints) + CountersV2::Get(CountersV2::TouchUps) +
           CountersV2::Get(CountersV2::RustRemoved);
}

int32_t TutorialV2::Counter(int32_t step)
{
    switch (step) {
    case 5:
    case 11:
        return PlayerStats::CarsAcquired();
    case 8:
        return DayNightManager::Instance ? DayNightManager::Instance->day : Progress::Day.Get();
    case 10:
        return PlayerStats::CarsSold();
    case 13:
        return CountersV2::Get(CountersV2::Repairs);
    case 14:
        return PaintJobs();
    default:
        return 0;
    }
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

bool TutorialV2::Finished(int32_t step) const
{
    const bool isOpen = ShowroomParkingSpots::instance && ShowroomParkingSpots::instance->DealershipOpen;
    switch (step) {
    case 1:
        return true;
    case 2:
        return TutorialDoorV2::Opened() || isOpen;
    case 3:
        return Progress::DealershipName.Exists();
    case 4:
        return Near(StopAt("NeighbourhoodBusStop"), 40) || Near(StarterCar(), 80);
    case 6:
        return OwnCar([](const CarInfoRandomizer& car) {
            return ShowroomParkingSpots::instance &&
                   ShowroomParkingSpots::instance->IsCarInDealershipArea(car.Object());
        });
    case 7:
        return FirstCarListed() && DayNightManager::Instance && DayNightManager::Instance->isDark;
    case 9:
        return isOpen;
    case 10:
        return PlayerStats::CarsSold() > 0;
    case 12:
        return LiftWithCar();
    case 15:
        return false;
    default:
        return Counter(step) > BaseKey.Get();
    }
}

int32_t TutorialV2::SecondsInStep()
{
    const float now = TelemetryState::PlaySeconds();
    return std::max(0, int32_t(std::lrint(now - Prefs::GetFloat(StepPlayKey.key, now))));
}

// --- where he is ahead of it, or can't follow --------------------------------------------------------------

int32_t TutorialV2::Ahead(int32_t step)
{
    const int32_t sold = PlayerStats::CarsSold();
    if ((step == 4 || step == 5) && PlayerStats::CarsAcquired() > 0)
        return 6;
    if (step >= 6 && step <= 9 && sold > 0)
        return 11;
    if (step >= 12 && sold > SoldBaseKey.Get())
        return Talking() ? step : Done;
    if (step >= 12 && step <= 14 && IsRepaired()) {
        if (IsPainted())
            return 15;
        if (step < 14)
            return 14;
    }
    return Talking() ? step : AheadWithoutMeans(step);
}

// The least for which he gets a car today; none: there is no car for him.
static std::optional<int32_t> CheapestCar(int32_t step, const SellerCarSpawn* starter)
{
    if (step < 11) {
        if (!starter || !starter->v2Car)
            return std::nullopt;
        return Economy::BuyNegotiationV2::SliderMin(EconomyService::Profile(), starter->v2Car->ask, 0);
    }
    std::optional<int32_t> cheapest;
    const std::vector<Economy::LaptopCarV2> cars = LaptopBuyV2::Cars();
    for (int32_t i = 0; i < int32_t(cars.size()); ++i)
        if (!LaptopBuyV2::Bought(i))
            cheapest = std::min(cheapest.value_or(INT32_MAX), LaptopBuyV2::PriceNow(cars[size_t(i)], i));
    return cheapest;
}

int32_t TutorialV2::SavingsForCar()
{
    return Active() && OwnedCars::Ids().empty() ? CheapestCar(Step(), Starter()).value_or(0) : 0;
}

// The clock is held during most steps: nobody may be left in one that he can't do.
int32_t TutorialV2::AheadWithoutMeans(int32_t step)
{
    if (step < 4 || step == 8)
        return step;
    const int32_t money = QorPlayerPref::Money.Get();
    const bool hasCar = !OwnedCars::Ids().empty();
    if (!hasCar || step == 11) {
        const std::optional<int32_t> cheapest = CheapestCar(step, Starter());
        const bool isKnown = cheapest || step >= 11;
        if (isKnown && money < cheapest.value_or(INT32_MAX))
            return hasCar ? 15 : Done;
        return !hasCar && step >= 6 && step < 11 ? 11 : step;
    }
    const CarInfoRandomizer* car = CarToList();
    if (!car || step < 12 || step == 15 || car->isUnderRepair || car->isUnderPaint)
        return step;
    const SceneObject* object = &car->Object();
    if (step < 14 && !ServicePrices::NeedsRepair(object))
        return 14; // the mechanic would have nothing to do
    const bool isPainting = step == 14;
    return money < (isPainting ? ServicePrices::Repaint(object) : ServicePrices::Repair(object)) ? 15 : step;
}

// What he has to do where the step can't be done as it stands: buy a car, bring it back to a lift, list it,
// or wait for its buyer.
int32_t TutorialV2::Task(int32_t step)
{
    if (step == 7 && !FirstCarListed() && ShowroomParkingSpots::instance && CarToList() &&
        !ShowroomParkingSpots::instance->IsCarInDealershipArea(CarToList()->Object()))
        return 6; // he has driven it off again
    if (step < 10 || step == 11 || step >= Done)
        return step;
    if (OwnedCars::Ids().empty() && !Talking())
        return 11;
    if (step == 15 && Client())
        return 10;
    const CarInfoRandomizer* car = CarToList();
    if (!car)
        return 10;
    if (step == 13 && !car->isUnderRepair && !LiftWithCar())
        return 12; // he has driven it off the lift again
    return step == 10 && !Listed() ? 15 : step;
}

// --- its words ---------------------------------------------------------------------------------------------

static std::string Format(std::string_view term, std::string_view fallback, std::string_view value = "")
{
    return Texts::Fill(Texts::Get(term, fallback), value);
}

std::string TutorialV2::Text(int32_t step)
{
    switch (Task(step)) {
    case 1:
    case 2:
        return Format("V2_Tut2Door", "Open your dealership: walk to its door and press the glowing button.");
    case 3:
        return Format("V2_Tut3", "Name your office.");
    case 4:
        return Format("V2_Tut4Taxi", "Open the map, tap Village Town and take a free taxi there.");
    case 5:
        return Format("V2_Tut5", "Find a car for sale in Village Town and make the owner an offer.");
    case 6:
        return Format("V2_Tut6", "Your first car! Drive it back to your office.");
    case 7:
        return FirstCarListed() ? Format("V2_Tut7e", "Your car is listed. Good work for today!")
                                : ListingText();
    case 8:
        return Format("V2_Tut8Taxi", "Take a taxi home and sleep: clients come tomorrow.");
    case 9:
        return Format("V2_Tut9Taxi", "Take a taxi back to the office and open up for business.");
    case 10:
        if (!IsOfficeOpen())
            return Format("V2_Tut7b", "Unlock the office door.");
        return Format("V2_Tut10", "A client is coming for your car. Talk to him and sell it.");
    case 11:
        if (LaptopManager::Current && LaptopManager::Current->OnlineMarketParent->IsActive())
            return Format("V2_Tut11List",
                          "Buy a cheap car that needs repairs: fixed up, it sells for much more. Tap {0}.",
                          Texts::Get("V2_BuyFor", "BUY FOR"));
        return Format("V2_Tut11Laptop", "Buy your next car online: sit at the laptop and open {0}.",
                      Texts::Get("V2_LaptopBuyCars", "BUY CARS"));
    case 12:
        if (OwnCar([](const CarInfoRandomizer& car) { return car.isInCar; }))
            return Format("V2_Tut12b", "Follow the orange route and park the car on a lift at Auto Repair.");
        return Format("V2_Tut12a", "Your new car needs repairs. Get in and drive it to Auto Repair.");
    case 13:
        return Format("V2_Tut13", "Ask the mechanic for a repair. In a hurry? Rush it with gems.");
    case 14:
        return Format("V2_Tut14", "Now take it to Car Painting and give it a paint job.");
    default:
        if (CarToList()->isInDealershipArea)
            return ListingText();
        return Format("V2_Tut15Drive", "It looks great now! Drive it to your office and put it up for sale.");
    }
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

std::string TutorialV2::Where(int32_t step) const
{
    const auto withTap = [](const std::string& phase) {
        return phase.ends_with("taxi") ? phase + "_" + TapStage() : phase;
    };
    switch (step) {
    case 1:
    case 2:
        return TutorialDoorV2::Phase();
    case 3:
        return {};
    case 4:
        return withTap("4taxi");
    case 5:
        if (const PanelStatsChat* talk = Find::First<PanelStatsChat>())
            return talk->BargainPopup && talk->BargainPopup->IsActive() ? "5bargain" : "5chat";
        return {};
    case 6:
        return drove ? "6drove" : "";
    case 7:
        return fmt::format("7{}", FirstCarListed() ? "listed" : NameOf(ListingPhase()));
    default:
        return withTap(laterPhase);
    }
}

void TutorialV2::LogWhere(int32_t step, const std::string& where)
{
    if (where.empty() || where == loggedWhere || where == fmt::to_string(step))
        return;
    loggedWhere = where;
    const int32_t seconds = SecondsInStep();
    Log::Info("[TutorialV2] step {}: {} ({} s in the step)", step, where, seconds);
    Telemetry::TutorialStep("tut_" + where, step, seconds);
}

void TutorialV2::LogSlow(int32_t step)
{
    constexpr int32_t SlowMinutes[] = {5, 15};
    const int32_t seconds = SecondsInStep();
    for (const int32_t minutes : SlowMinutes)
        if (seconds >= 60 * minutes)
            Telemetry::TutorialStep(fmt::format("tut_{}_slow{}m", step, minutes), step, seconds);
}

void TutorialV2::LogReached(const std::string& name, int32_t step, int32_t secondsInLast, int32_t fromStep)
{
    Log::Info("[TutorialV2] reached {}{}", name,
              fromStep < 0 ? "" : fmt::format(" from step {} after {} s", fromStep, secondsInLast));
    Telemetry::TutorialStep("tut_" + name, step, secondsInLast, fromStep);
}

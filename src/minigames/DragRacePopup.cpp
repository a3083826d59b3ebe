#include "minigames/DragRacePopup.h"

#include "engine/core/Handlers.h"
#include "engine/core/Random.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/HudPart.h"
#include "minigames/DragRaceMyCarPrefab.h"
#include "minigames/MiniGame.h"
#include "minigames/MiniGameKeys.h"
#include "minigames/drag/RacingFame.h"
#include "startup/Analytics/Telemetry.h"
#include "state/GlobalFunctions.h"
#include "state/Till.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCars.h"
#include "ui/Utils.h"
#include "ui/loading/DPLoadScreen.h"

#include <fmt/format.h>

using Hearthforge::CarsInfo;
using Hearthforge::Coins;
namespace Till = Hearthforge::Till;

KIND(DragRacePopup, CarChoice)
{
    FIELD(VersusPopup);
    FIELD(VersusMyCarIco);
    FIELD(VersusCarIco);
    FIELD(betPriceTxt);
    FIELD(winPriceTxt);
    FIELD(quickRival);
    OPERATION(BuyBet);
    OPERATION(UnlockDragRaceRewarded);
    HANDLER(ExitDragRacePopup, self.Close());
}

int32_t DragRacePopup::TelemetryCarId(std::string_view carString)
{
    return OwnedCars::ModelOf(std::string(carString) + "_"); // models are named without a serial number
}

void DragRacePopup::OnEnabled()
{
    HudPart::Show(VersusPopup, false);
    ShowMyCars();
}

// Its class decides against whom it drives.
bool DragRacePopup::TakesPart(int32_t carId) const
{
    return CarsInfo::Row(carId);
}

void DragRacePopup::SetUpRow(SceneObject& row, const std::string& id)
{
    DragRaceMyCarPrefab& car = *row.Get<DragRaceMyCarPrefab>();
    car.carFullIdString = id;
    car.dragRacePopup = this;
}

void DragRacePopup::OpenVsPopup(const std::string& id)
{
    const int32_t carId = OwnedCars::ModelOf(id);
    VersusMyCarIco->SetSprite(CarsInfo::PictureOf(carId));
    MyCarFullIdString = id;
    GetMatchingOpponent(carId);
    HudPart::Show(VersusPopup, true);
}

void DragRacePopup::GetMatchingOpponent(int32_t carId)
{
    constexpr double StakePart = 0.1;
    std::vector<int32_t> rivals;
    const auto& all = CarsInfo::instance->carinfo;
    for (int32_t i = 0; i < int32_t(all.size()); ++i)
        if (all[size_t(i)].carTier == all[size_t(carId)].carTier)
            rivals.push_back(i);
    const int32_t drawn = rivals[size_t(Random::Shared().Below(int32_t(rivals.size())))];
    VersusCarIco->SetSprite(CarsInfo::PictureOf(drawn));
    OpponentCarIdString = fmt::format("car{}", drawn);
    betPrice = GlobalFunctions::OurCoins(int32_t(all[size_t(drawn)].CarPrice * StakePart));
    betPriceTxt->SetText(Utils::FormatPrice(betPrice, false));
    winPriceTxt->SetText(Utils::FormatPrice(2 * int64_t(betPrice), false));
    HudPart::Show(quickRival, RacingFame::RivalsEngine(betPrice) > 1);
}

// Who has found one way in doesn't pay for another.
void DragRacePopup::BuyBet()
{
    if (!Object().IsActive() ||
        !Till::Sell(Coins(betPrice), {"minigame", "drag"}, [this] { MiniGame::Stake(betPrice); }))
        return;
    telemetryEntry = "coins";
    GoToDragRace();
}

void DragRacePopup::UnlockDragRaceRewarded()
{
    Till::SellForAdvert(*this, "drag_entry", [](DragRacePopup& popup) {
        if (!popup.Object().IsActive())
            return;
        popup.telemetryEntry = "ad";
        popup.GoToDragRace();
    });
}

void DragRacePopup::GoToDragRace()
{
    Object().SetActive(false);
    MiniGameKeys::DragCar.Set(MyCarFullIdString);
    MiniGameKeys::DragRival.Set(OpponentCarIdString);
    MiniGameKeys::DragStake.Set(betPrice);
    MiniGameKeys::IsDragStakePaid.Set(telemetryEntry == std::string_view("coins"));
    MiniGame::Begin(MyCarFullIdString, "TaskDragRace");
    Telemetry::MinigameStart("drag", TelemetryCarId(MyCarFullIdString), telemetryEntry, betPrice);
    telemetryEntry = "free";
    DPLoadScreen::Instance().LoadLevel("CityDay", "LoadScreen");
}

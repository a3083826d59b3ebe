#include "minigames/speed/MyCarPrefab.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "hud/HudPart.h"
#include "minigames/DragRacePopup.h"
#include "minigames/MiniGame.h"
#include "minigames/speed/TopSpeedXMenu.h"
#include "startup/Analytics/Telemetry.h"
#include "state/Till.h"
#include "ui/Utils.h"
#include "ui/loading/DPLoadScreen.h"

using Hearthforge::Coins;
namespace Till = Hearthforge::Till;

KIND(MyCarPrefab, Component)
{
    FIELD(BuyEntryPriceTxt);
    OPERATION(BuyEntry);
    OPERATION(UnlockSpeedwayRewarded);
}

void MyCarPrefab::OnStarted()
{
    HudPart::Write(BuyEntryPriceTxt, Utils::FormatPrice(TopSpeedXMenu::Fee(), false));
}

// Who has found one way in doesn't pay for another.
void MyCarPrefab::BuyEntry()
{
    if (menu->Object().IsActive() && Till::Sell(Coins(TopSpeedXMenu::Fee()), {"minigame", "speedway"},
                                                [] { MiniGame::Stake(TopSpeedXMenu::Fee()); })) {
        telemetryEntry = "coins";
        GoToSpeedway();
    }
}

void MyCarPrefab::UnlockSpeedwayRewarded()
{
    Till::SellForAdvert(*this, "speedway_entry", [](MyCarPrefab& car) {
        if (!car.menu->Object().IsActive())
            return;
        car.telemetryEntry = "ad";
        car.GoToSpeedway();
    });
}

void MyCarPrefab::GoToSpeedway()
{
    menu->Object().SetActive(false);
    MiniGame::Begin(carIdString, "TaskSpeedway");
    const bool isPaid = telemetryEntry == std::string_view("coins");
    Telemetry::MinigameStart("speedway", DragRacePopup::TelemetryCarId(carIdString), telemetryEntry,
                             isPaid ? TopSpeedXMenu::Fee() : 0);
    telemetryEntry = "free";
    DPLoadScreen::Instance().LoadLevel("Speedway", false, "LoadScreen");
}

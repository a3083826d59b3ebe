/*
 * Sells the radio for gems or for an advert, and both ways end in Unlock. That writes a stored
 * key, and IsUnlocked asks only whether the key is there, whatever its value. The check comes
 * before each sale and again in Unlock, since the popup stays open for a moment after a purchase
 * and a second payment could still come through.
 */
#include "town/FmRadioUnlockPopup.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Stored.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "startup/Analytics/Telemetry.h"
#include "state/GlobalFunctions.h"
#include "state/Till.h"
#include "ui/Utils.h"

using Hearthforge::GameCanvas;
namespace Till = Hearthforge::Till;

KIND(FmRadioUnlockPopup, Component)
{
    FIELD(RadioUnlockCostText);
    OPERATION(CheckIfCanUnlock);
    OPERATION(UnlockInstantRepairRewarded);
    OPERATION(ClosePopup);
}

static constexpr Stored<int32_t> Enabled{"radioEnabled"}; // there once it is
static constexpr float ClosesAfter = 0.5f;                // seconds

bool FmRadioUnlockPopup::IsUnlocked()
{
    return Enabled.Exists();
}

void FmRadioUnlockPopup::OnEnabled()
{
    HudPart::Write(RadioUnlockCostText, Utils::FormatPrice(GlobalFunctions::RadioUnlockCostGem(), false));
}

// Also while the popup closes: nobody pays for what he has.
void FmRadioUnlockPopup::CheckIfCanUnlock()
{
    // Read once, so that the amount asked for and the amount reported are the same.
    const int32_t price = GlobalFunctions::RadioUnlockCostGem();
    if (!IsUnlocked())
        Till::Sell(Hearthforge::Gems(price), {"unlock", "radio"}, [&] { Unlock("gems", price); });
}

void FmRadioUnlockPopup::UnlockInstantRepairRewarded()
{
    if (!IsUnlocked())
        Till::SellForAdvert(*this, "radio_unlock", [](FmRadioUnlockPopup& popup) { popup.Unlock("ads", 0); });
}

void FmRadioUnlockPopup::Unlock(const char* method, int32_t cost)
{
    if (IsUnlocked())
        return;
    // Reported only past the check above, so a repeated call neither reports nor announces the
    // radio twice.
    Telemetry::FeatureUnlocked("radio", method, cost);
    Enabled.Set(1);
    GameCanvas::Instance->Show_Warning_Not("You can now listen to the FM Radio!", true);
    CallLater(&FmRadioUnlockPopup::ClosePopup, ClosesAfter);
}

void FmRadioUnlockPopup::ClosePopup()
{
    Object().SetActive(false);
}

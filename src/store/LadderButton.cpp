/*
 * Shows a ladder step as claimed, claimable or locked, and claims it on request. Derived classes
 * say which step is next, whether it needs an advert and what it gives. DoubleRewardNow either
 * claims through Redeem or waits for the advert's callback, which ends in Claim as well.
 */
#include "store/LadderButton.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "hud/HudPart.h"
#include "state/Progress.h"
#include "state/Till.h"
#include "store/LadderCounter.h"

#include <algorithm>

using Hearthforge::Till::Redeem;
using Hearthforge::Till::SellForAdvert;

KIND(LadderButton, Component)
{
    FIELD(FreeItemId);
    FIELD(FreeItemscounter);
    FIELD(Locker);
    FIELD(BtnBuy);
    FIELD(claimed);
    OPERATION(DoubleRewardNow);
}

void LadderButton::RefreshButton()
{
    const bool isClaimable = IsClaimable();
    Get<Button>()->SetInteractable(isClaimable);
    const bool isClaimed = FreeItemId < NextStep();
    // With step 3 next and the default IsClaimable, step 2 shows as claimed, 3 can be bought and 4
    // is locked.
    HudPart::Show(Locker, !isClaimable && !isClaimed);
    HudPart::Show(claimed, isClaimed);
    HudPart::Show(BtnBuy, isClaimable);
    if (BtnBuy && !NeedsAdvert()) {
        Label& text = *BtnBuy->FindPath("Face/Text")->Get<Label>();
        text.SetTerm("Claim");
        text.Area().SetPosition({0, 0});
        BtnBuy->FindPath("Face/Icon")->SetActive(false);
    }
}

void LadderButton::DoubleRewardNow()
{
    if (!IsClaimable())
        return;
    if (NeedsAdvert())
        SellForAdvert(*this, Placement(), [](LadderButton& self) { self.UserEarnedRewardCallback(); });
    else
        Redeem([] { return true; }, [this] { Claim(); });
}

void LadderButton::UserEarnedRewardCallback()
{
    // Stamped on this path alone: a step claimed without an advert leaves the time of the last one
    // as it was.
    Progress::LastAdvert.Set(float(Clock::GameTime()));
    Claim();
}

int32_t LadderButton::Step(std::string_view key)
{
    return std::max(Prefs::GetInt(key), 0); // of a damaged save, too
}

void LadderButton::Advance(std::string_view key) const
{
    // Claiming step 2 stores 3; a second call for step 2 finds 3 there and changes nothing.
    if (Step(key) == FreeItemId)
        Prefs::SetInt(key, FreeItemId + 1);
}

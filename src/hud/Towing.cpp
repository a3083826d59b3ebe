// The tow home, and the scrapyard's own truck.
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(Panel_CarTowing);
    FIELD(CarTowingPriceTxt);
    FIELD(FreeTowingTxt);
    FIELD(towingProgress);
    FIELD(towingAttachButton);
    FIELD(towingDetachButton);
    FIELD(Panel_JunkyardCarTowPurchase);
    FIELD(JunkyardRentTowingBtn);
    FIELD(JunkyardRewardedTowingBtn);
    FIELD(JunkyardBuyTowingCarBtn);
    FIELD(JunkyardOwnTowingCarBtn);
    FIELD(JunkyardRentTowingTxt);
    FIELD(JunkyardBuyTowingCarTxt);
    FIELD(progressUI);
    FIELD(progressSlider);
    FIELD(percentText);
    FIELD(TimeText);
    FIELD(ProgressText);
    FIELD(RentTowingTruckEnabled);
    FIELD(progressTimePassed);
}

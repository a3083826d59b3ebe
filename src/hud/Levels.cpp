// What the player has learnt, and what a new level brings.
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(playerLevel);
    FIELD(playerXP);
    FIELD(xpBar);
    FIELD(levelText);
    FIELD(xpText);
    FIELD(LevelUpPopup);
    FIELD(LevelUpText);
    FIELD(LevelUpCoinRewards);
    FIELD(LevelUpFreeNegociations);
    FIELD(LevelUpFreeWashing);
    FIELD(LevelUpFreeFuel);
    FIELD(LevelUpFreeTowing);
    FIELD(LevelUpFreeRepair);
    FIELD(LevelUpGemsRewards);
    FIELD(LevelUpCoinRewardstxt);
    FIELD(LevelUpFreeNegociationstxt);
    FIELD(LevelUpFreeWashingtxt);
    FIELD(LevelUpFreeFueltxt);
    FIELD(LevelUpFreeTowingtxt);
    FIELD(LevelUpFreeRepairtxt);
    FIELD(LevelUpGemsRewardstxt);
}

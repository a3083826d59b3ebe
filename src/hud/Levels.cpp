// What the player has learnt, and what a new level brings.
//
// The level is stored before anything is given for it: every gift refreshes the status, which asks again.
#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "economy/ProgressionV2.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "meta/RedDots.h"
#include "meta/XpGainFxV2.h"
#include "services/ServiceBay.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/Progress.h"
#include "store/FreeRewards.h"
#include "town/LockedSpot.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"
#include "ui/menus/UpgradeMenu.h"
#include "ui/panels/MultipleSelection_Panel.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

#include <algorithm>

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

namespace Hearthforge {

static int64_t NeededAt(int32_t level)
{
    return int64_t(100) << std::clamp(level, 0, 40);
}

int32_t GameCanvas::GetXPRequired(int32_t level)
{
    return int32_t(std::min<int64_t>(NeededAt(level), INT32_MAX));
}

int32_t GameCanvas::CalculateLevelFromXP(int32_t xp, int32_t startLevel)
{
    int32_t level = startLevel;
    for (int64_t left = xp; left >= NeededAt(level); ++level)
        left -= NeededAt(level);
    return level;
}

int32_t GameCanvas::GetCurrentXPFromPrefs()
{
    return QorPlayerPref::Experience.Get();
}

// Nobody loses a level by being asked for it.
int32_t GameCanvas::GetCurrentLevelFromPrefs(bool recompute, int32_t defaultLevel)
{
    const int32_t level = recompute ? CalculateLevelFromXP(GetCurrentXPFromPrefs(), defaultLevel) : 0;
    if (level > Progress::Level()) {
        Progress::SetLevel(level);
        Prefs::Save();
    }
    return Progress::Level();
}

GameCanvas::PartOfLevel GameCanvas::GetLevelProgress(int32_t defaultLevel)
{
    const int32_t current = Progress::Level(), needed = GetXPRequired(current);
    int64_t into = GetCurrentXPFromPrefs();
    for (int32_t level = defaultLevel; level < current; ++level)
        into -= NeededAt(level);
    into = std::clamp<int64_t>(into, 0, INT32_MAX);
    return {int32_t(into), needed, std::min(float(into) / float(needed), 1.0f)};
}

void GameCanvas::UpdateLevel()
{
    if (EconomyService::IsV2())
        UpdateLevelV2();
    else
        UpdateLevelV1();
}

void GameCanvas::ShowLevel(int32_t into, int32_t needed)
{
    if (xpBar) {
        xpBar->SetRange(0, float(needed));
        xpBar->SetValue(float(into));
    }
    HudPart::Write(levelText, fmt::format("Lv. {}", playerLevel));
    HudPart::Write(xpText, fmt::format("{} / {}", into, needed));
}

// True once for each gain that brought a new level, however many it brought.
bool GameCanvas::CelebrateLevel()
{
    if (Progress::CelebratedLevel.Get() >= playerLevel)
        return false;
    HudPart::Write(LevelUpText, fmt::format("LEVEL {}", playerLevel));
    PopupQueue::Show(LevelUpPopup.Get());
    Progress::CelebratedLevel.Set(playerLevel);
    Prefs::Save();
    return true;
}

void GameCanvas::UpdateLevelV1()
{
    const int32_t total = QorPlayerPref::Experience.Get();
    while (total >= NeededAt(playerLevel))
        Progress::SetLevel(++playerLevel);
    playerXP = total;
    if (CelebrateLevel())
        checkLevelUpBonus(playerLevel, 1);
    ShowLevel(total, GetXPRequired(playerLevel));
    if (NeededAt(playerLevel) > INT32_MAX)
        ShowLastLevel();
}

// No experience leads further.
void GameCanvas::ShowLastLevel()
{
    if (xpBar)
        xpBar->SetNormalizedValue(1);
    HudPart::Write(xpText, "MAX");
}

void GameCanvas::UpdateLevelV2()
{
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const Economy::LevelProgress progress =
        Economy::ProgressionV2::FromTotal(profile, QorPlayerPref::Experience.Get());
    playerLevel = progress.level;
    playerXP = progress.into;
    Progress::SetLevel(playerLevel);

    const int32_t previous = std::max(Progress::CelebratedLevel.Get(), 1);
    if (!XpGainFxV2::Pending() && CelebrateLevel()) {
        const int32_t stages = profile.Stage(progress.level) - profile.Stage(previous);
        checkLevelUpBonus(progress.level, std::max(0, stages));
        LevelUpCoinsV2(progress.level, std::max(1, progress.level - previous));
    }
    ShowLevel(progress.into, progress.need);
    HideExperienceNumbers();
}

// The second economy's badge has room for the level alone.
void GameCanvas::HideExperienceNumbers()
{
    if (xpText)
        xpText->Object().SetActive(false);
}

// --- what opens with a level -------------------------------------------------------------------------------

static void CheckPlaces()
{
    for (ServiceBay* bay : ServiceBay::All())
        bay->CheckStatus();
    for (LockedSpot* spot : Find::All<LockedSpot>(true))
        spot->CheckStatus();
    if (ShowroomParkingSpots::instance)
        ShowroomParkingSpots::instance->RefreshUnlocks();
}

void GameCanvas::ShowSkills()
{
    if (!RedDots::AnySkillAvailable())
        return;
    PopupQueue::Show(UpgradeMenuObj, [menu = UpgradeMenuObj] {
        if (auto* pages = menu.GetComponent<QorMenu::MultipleSelection_Panel>())
            pages->SelectPanel(UpgradeMenu::SkillsPageIndex);
    });
}

void GameCanvas::checkLevelUpBonus(int32_t currentLevel, int32_t skillPoints)
{
    for (const Ref<SceneObject>& row : {LevelUpCoinRewards, LevelUpFreeNegociations, LevelUpFreeWashing,
                                        LevelUpFreeFuel, LevelUpFreeTowing, LevelUpFreeRepair})
        HudPart::Show(row, false);
    CheckPlaces();
    Deeds::Count(Deeds::LevelUp);
    Progress::SkillPoints.Raise(skillPoints);
    ApplyMaxBargain();
    if (EconomyService::IsV2()) {
        if (skillPoints > 0)
            ShowSkills();
        return;
    }
    if (currentLevel == 1) {
        GiveLevelCoins(2000);
        giveFreeNegociations(1);
        GiveLevelGems(10);
    } else if (currentLevel > 1)
        ChooseRandomPrize();
    Prefs::Save();
    ShowSkills();
    ApplyGlobalMultipliers();
}

// --- prizes ------------------------------------------------------------------------------------------------

static void ShowPrize(const Ref<SceneObject>& row, const Ref<Label>& text, const std::string& amount)
{
    HudPart::Write(text, amount);
    HudPart::Show(row, true);
}

void GameCanvas::GiveLevelCoins(int32_t coins)
{
    ShowPrize(LevelUpCoinRewards, LevelUpCoinRewardstxt, Utils::FormatPrice(coins, false));
    AdvancedGameManager::Instance->Get(CollactableType::Money, coins,
                                       {"level_up", fmt::format("level_{}", playerLevel)});
}

void GameCanvas::GiveLevelGems(int32_t gems)
{
    ShowPrize(LevelUpGemsRewards, LevelUpGemsRewardstxt, fmt::to_string(gems));
    AdvancedGameManager::Instance->Get(CollactableType::Gems, gems,
                                       {"level_up", fmt::format("level_{}", playerLevel)});
}

static void GivePasses(FreeKind kind, int32_t count, const Ref<SceneObject>& row, const Ref<Label>& text)
{
    FreeRewards::Add(kind, count);
    ShowPrize(row, text, fmt::to_string(count));
}

void GameCanvas::giveFreeNegociations(int32_t count)
{
    GivePasses(FreeKind::Negotiation, count, LevelUpFreeNegociations, LevelUpFreeNegociationstxt);
}

void GameCanvas::giveFreeCarWash(int32_t count)
{
    GivePasses(FreeKind::CarWash, count, LevelUpFreeWashing, LevelUpFreeWashingtxt);
}

void GameCanvas::giveFreeFuel(int32_t count)
{
    GivePasses(FreeKind::Refuelling, count, LevelUpFreeFuel, LevelUpFreeFueltxt);
}

void GameCanvas::giveFreeTowing(int32_t count)
{
    GivePasses(FreeKind::Towing, count, LevelUpFreeTowing, LevelUpFreeTowingtxt);
}

void GameCanvas::giveFreeRepair(int32_t count)
{
    GivePasses(FreeKind::Repair, count, LevelUpFreeRepair, LevelUpFreeRepairtxt);
}

// Some gems, and two things that differ.
void GameCanvas::ChooseRandomPrize()
{
    static constexpr int Kinds = 6;
    static constexpr void (GameCanvas::*passes[])(int32_t) = {
        &GameCanvas::giveFreeNegociations, &GameCanvas::giveFreeCarWash, &GameCanvas::giveFreeFuel,
        &GameCanvas::giveFreeTowing, &GameCanvas::giveFreeRepair};

    const int first = Random::Shared().Below(Kinds);
    int second = Random::Shared().Below(Kinds);
    while (second == first)
        second = Random::Shared().Below(Kinds);
    GiveLevelGems(Random::Shared().WholeBetween(5, 20));
    for (const int kind : {first, second}) {
        if (kind == 0)
            GiveLevelCoins(Random::Shared().WholeBetween(500, 1999));
        else
            (this->*passes[kind - 1])(Random::Shared().WholeBetween(1, 2));
    }
}

void GameCanvas::LevelUpCoinsV2(int32_t /*level*/, int32_t levels)
{
    if (const int32_t coins = levels * EconomyService::Profile().xp.levelUpCoins; coins > 0)
        GiveLevelCoins(coins);
}

}

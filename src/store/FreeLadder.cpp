#include "store/FreeLadder.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "hud/HudPart.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "ui/Utils.h"
#include "ui/menus/MenuScript.h"

#include <fmt/format.h>

#include <regex>

KIND(FreeItemsCounter, LadderCounter) {}
KIND(FreeItemsCounterGems, LadderCounter) {}
KIND(LadderStep, LadderButton)
{
    FIELD(rewardValue);
    FIELD(popupRewardAdded);
}
KIND(RewardedBtnFreeItem, LadderStep) {}
KIND(RewardedBtnFreeGemItem, LadderStep) {}

using Hearthforge::AdvancedGameManager;

static constexpr std::string_view CoinStep = "FreeItemNbr", GemStep = "FreeItemNbrGem";

void FreeItemsCounter::StartOver()
{
    Prefs::Delete(CoinStep);
}

void FreeItemsCounterGems::StartOver()
{
    Prefs::Delete(GemStep);
}

RewardedBtnFreeItem::RewardedBtnFreeItem()
    : LadderStep([]() -> const Kind& {
          static const Kind Coins{CoinStep, CollactableType::Money, "ladder_coins", "coins_",
                                  GlobalFunctions::OurCoins};
          return Coins;
      }())
{
}

RewardedBtnFreeGemItem::RewardedBtnFreeGemItem()
    : LadderStep([]() -> const Kind& {
          static const Kind Gems{GemStep, CollactableType::Gems, "ladder_gems", "gems_",
                                 GlobalFunctions::OurGems};
          return Gems;
      }())
{
}

void LadderStep::OnStarted()
{
    if (EconomyService::IsV2())
        ScaleV2();
    RefreshButton();
}

void LadderStep::Claim()
{
    Advance(kind.stepKey);
    AdvancedGameManager::Get(kind.type, rewardValue, {"ladder", kind.item + fmt::to_string(FreeItemId)});
    if (MenuScript::Instance)
        MenuScript::Instance->UpdateStatus();
    HudPart::Show(popupRewardAdded, true);
    if (FreeItemscounter)
        FreeItemscounter->RefreshAllButtons();
}

// Its labels tell the amount, too.
void LadderStep::ScaleV2()
{
    static const std::regex Number(R"(\d[\d.,]*)");
    const int32_t scaled = kind.scale(rewardValue);
    for (Label* label : Object().GetAllBelow<Label>(true)) {
        const std::string text = label->Text();
        std::smatch found;
        if (!std::regex_search(text, found, Number))
            continue;
        std::string digits = found.str();
        std::erase_if(digits, [](char c) { return c == '.' || c == ','; });
        if (digits == fmt::to_string(rewardValue))
            label->SetText(found.prefix().str() + Utils::FormatPrice(scaled, false) + found.suffix().str());
    }
    rewardValue = scaled;
}

#include "meta/AdvertisingBannerParent.h"

#include "economy/EconomyProfileV2.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/AdvertisingBannerSpots.h"
#include "meta/Deeds.h"
#include "player/CameraScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "startup/Analytics/Telemetry.h"
#include "state/BillboardsV2.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/Progress.h"
#include "state/Till.h"
#include "ui/BannerAdvertView.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

using Hearthforge::GameCanvas;

KIND(AdvertisingBannerParent, Component)
{
    FIELD(AdvertBannerName);
    FIELD(AdvertBannerObject);
    FIELD(renter);
    FIELD(UnlockTxt);
    FIELD(EarnTxt);
    FIELD(GemsTxt);
    FIELD(currency);
    OPERATION(ShowTexts);
}

static constexpr int32_t UnlockLevel = 3; // of the player, in the first economy
static constexpr float RefreshEvery = 5;  // seconds: its pay and the name on it may change

static const Hearthforge::ItemUse
    billboards(Hearthforge::ItemType::AdvertisingBanner, [](Hearthforge::ItemScript& item) {
        item.Object().Parent()->Get<AdvertisingBannerParent>()->CheckIfCanUpgradeBanner();
    });

static std::string Amount(int32_t amount)
{
    return Utils::FormatPrice(amount, false);
}

static void Tell(const std::string& text, bool isPositive)
{
    GameCanvas::Instance->Show_Warning_Not(text, isPositive);
}

// --- what it is, and what it pays --------------------------------------------------------------------------

int32_t AdvertisingBannerParent::Level() const
{
    return std::clamp(Prefs::GetInt(AdvertBannerName), 0, MaxLevel);
}

void AdvertisingBannerParent::SetLevel(int32_t level)
{
    if (Level() == 0) // an upgrade rents no other board
        Deeds::Count(Deeds::Billboard);
    Prefs::SetInt(AdvertBannerName, level);
    Prefs::Save();
}

static int32_t GemsAt(int32_t level)
{
    return level < AdvertisingBannerParent::MaxLevel ? GlobalFunctions::AdvertLvl0GemPerDay()
                                                     : GlobalFunctions::AdvertLvl1GemPerDay();
}

static int32_t CoinsV2()
{
    const AdvertisingBannerSpots* all = AdvertisingBannerSpots::instance.Get();
    return BillboardsV2::PerSpotPerDay(all ? int32_t(all->advertisingBannerParents.size()) : 1);
}

void AdvertisingBannerParent::OnStarted()
{
    CheckAdvertBanner();
    Texts::LanguageChanged().Add(Ref<Referable>(this), [this] { ShowTexts(); });
    CallRepeatedly("ShowTexts", RefreshEvery, RefreshEvery);
}

void AdvertisingBannerParent::CheckAdvertBanner()
{
    const bool isBetter = Level() == MaxLevel;
    for (size_t i = 0; i < AdvertBannerObject.size(); ++i)
        HudPart::Show(AdvertBannerObject[i], isBetter == (i == 1));
    ShowTexts();
}

void AdvertisingBannerParent::ShowTexts()
{
    const bool isV2 = EconomyService::IsV2();
    const int32_t level = Level();
    const std::string pays = Texts::GetOrTerm(level == 0 ? "Get" : "Earning");
    if (renter)
        renter->hasTags = false; // players write what they like
    HudPart::Write(renter, level == 0 ? "" : Progress::DealershipName.Get());
    const bool isComplete = level >= (isV2 ? 1 : MaxLevel);
    HudPart::Write(UnlockTxt, isComplete ? pays : Texts::GetOrTerm(level == 0 ? "Unlock" : "Upgrade"));
    HudPart::Write(EarnTxt, isComplete ? "" : pays);
    for (const Ref<Label>& text : GemsTxt)
        HudPart::Write(text, Amount(isV2 ? CoinsV2() : GemsAt(level)));
    if (currency)
        currency->SetSprite(Sprites::Named(isV2 ? "coin" : "gem"));
}

// --- the player uses it ------------------------------------------------------------------------------------

void AdvertisingBannerParent::CheckIfCanUpgradeBanner()
{
    if (EconomyService::IsV2())
        UseV2();
    else if (Progress::Level() < UnlockLevel)
        Tell(Texts::GetOrTerm("Reach Level 3 to unlock the Advertising Banner!"), false);
    else if (Level() == MaxLevel)
        Tell(Texts::GetOrTerm("Advertising Banner is already at max level!"), false);
    else
        OfferUpgrade();
}

void AdvertisingBannerParent::UseV2()
{
    const int32_t unlockLevel = EconomyService::Profile().unlocks.billboards;
    if (Progress::Level() < unlockLevel)
        return Tell(
            Texts::Fill(Texts::Get("V2_ReachLevelBillboards", "Reach level {0} to unlock billboards!"),
                        fmt::to_string(unlockLevel)),
            false);
    const bool isNew = Level() == 0;
    if (isNew) {
        SetLevel(1);
        Telemetry::FeatureUnlocked("banner", "level", 0);
        CheckAdvertBanner();
    }
    Tell(Texts::Fill(Texts::GetOrTerm(isNew ? "Banner activated: +{0} coins every night."
                                            : "This banner earns {0} coins every night."),
                     Amount(CoinsV2())),
         true);
}

int32_t AdvertisingBannerParent::Cost() const
{
    return GlobalFunctions::upgradeAdvertLvl0 * (Level() + 1);
}

// The board stands left of the popup.
static void LookAt(const SceneObject& board)
{
    Hearthforge::CameraScript* eyes = Hearthforge::CameraScript::Instance.Get();
    if (!eyes)
        return;
    const Vec3 middle = board.PointToWorld({0, 2, 0}), way = middle - eyes->Object().Position();
    const Vec3 right = glm::cross(Space::Up, glm::normalize(Vec3(way.x, 0, way.z)));
    eyes->TurnToShow(middle + 0.3f * glm::length(way) * right, 0.5f, 0.6f);
}

void AdvertisingBannerParent::OfferUpgrade()
{
    GameCanvas& hud = *GameCanvas::Instance;
    const int32_t level = Level();
    hud.BannerAdToUpgrade = &Object();
    hud.BannerAdsPopup.SetActive(true);
    HudPart::Write(hud.BannerAdGemPerDayTxt(),
                   fmt::format("{} <size=44><color=#9EB3D6>/{}</color></size>", Amount(GemsAt(level + 1)),
                               Texts::GetOrTerm("day")));
    HudPart::Write(hud.BannerTitleTopTxt(),
                   Texts::GetOrTerm(level > 0 ? "Upgrade Advertising Banner" : "Unlock Advertising Banner"));
    HudPart::Write(hud.BannerLevelTxt(), Texts::Fill(Texts::GetOrTerm("Level {0}"), fmt::to_string(level)));
    HudPart::Write(hud.BannerUpgradeCostTxt(), Amount(Cost()));
    if (const BannerAdvertView* popup = hud.BannerAdsPopup.GetComponent<BannerAdvertView>())
        HudPart::Write(popup->action, Texts::GetOrTerm(level > 0 ? "Upgrade" : "Unlock"));
    LookAt(Object());
}

void AdvertisingBannerParent::UpgradeAdvertBanner()
{
    const int32_t level = Level() + 1, cost = Cost();
    if (level > MaxLevel)
        return;
    const bool isBought =
        Hearthforge::Till::Sell(Hearthforge::Coins(cost), {"banner", fmt::format("banner_l{}", level)}, [&] {
            SetLevel(level);
            Telemetry::BuildingUpgrade("banner", level, cost);
            if (level == 1)
                Telemetry::FeatureUnlocked("banner", "coins", cost);
        });
    if (!isBought)
        return;
    CheckAdvertBanner();
    Tell(Texts::GetOrTerm("Advertising Banner upgraded successfully!"), true);
    GameCanvas::Instance->BannerAdsPopup.SetActive(false);
}

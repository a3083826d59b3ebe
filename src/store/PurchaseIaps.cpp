#include "store/PurchaseIaps.h"

#include "engine/core/Clock.h"
#include "engine/core/Handlers.h"
#include "engine/core/Startup.h"
#include "engine/device/Browser.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "packages/store/StoreButton.h"
#include "packages/store/StoreService.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/IapTelemetryRelay.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "store/GiftCar.h"
#include "store/IapsPopup.h"
#include "store/OrderGate.h"
#include "store/ShopV2.h"
#include "store/StoreNotice.h"
#include "ui/QorLinkOpener.h"
#include "ui/menus/MenuScript.h"

#include <fmt/format.h>

#include <algorithm>

KIND(PurchaseIaps, Component)
{
    FIELD(IapSuccessPopup);
    FIELD(MultiplierObjects);
    FIELD(privacyPolicy);
    FIELD(termsOfUse);
    OPERATION(HideThis);
    OPERATION(HideThisWithDelay);
    OPERATION(HideProPack);
    OPERATION(RemoveAllAds);
    HANDLER(PrivacyPolicy, Browser::Open(LinkExtension::Url(QorLinkOpener::Link::PrivacyPolicy)));
    HANDLER(TermsOfUse, Browser::Open(LinkExtension::Url(QorLinkOpener::Link::TermsAndConditions)));
    HANDLER(BuyIap1, self.Buy("gold1"));
    HANDLER(BuyIap2, self.Buy("gold2"));
    HANDLER(BuyIap3, self.Buy("gold3"));
    HANDLER(BuyIap4, self.Buy("gold4"));
    HANDLER(BuyIap5, self.Buy("gold5"));
    HANDLER(BuyIap6, self.Buy("gold6"));
    HANDLER(BuyGem1, self.Buy("gem1"));
    HANDLER(BuyGem2, self.Buy("gem2"));
    HANDLER(BuyGem3, self.Buy("gem3"));
    HANDLER(BuyGem4, self.Buy("gem4"));
    HANDLER(BuyGem5, self.Buy("gem5"));
    HANDLER(BuyGem6, self.Buy("gem6"));
    HANDLER(Add10k, self.Buy("add10k"));
    HANDLER(Add25Gems, self.Buy("add25gems"));
    HANDLER(BuyVipMembership, self.Buy("vipmembership"));
    HANDLER(BuyPack1, self.Buy("pack1"));
    HANDLER(BuyPack2, self.Buy("pack2"));
    HANDLER(BuyPack3, self.Buy("pack3"));
    HANDLER(BuyPack4, self.Buy("pack4"));
    HANDLER(BuyPack5, self.Buy("pack5"));
    HANDLER(BuyPack6, self.Buy("pack6"));
    HANDLER(BuyPack7, self.Buy("pack7"));
    HANDLER(BuyPack8, self.Buy("pack8"));
    HANDLER(BuyPack9, self.Buy("starterpack"));
    HANDLER(BuySpecialOffer, self.Buy("specialoffer"));
    HANDLER(BuyProPack, self.Buy("propack"));
    HANDLER(BuyExoticPack, self.Buy("exoticpack"));
}

using namespace Hearthforge;

static constexpr int32_t PackCoins = 10000;

const std::vector<PurchaseIaps::Grant> PurchaseIaps::Grants{
    {.item = "gold1", .coins = 10000, .isProduct = true},
    {.item = "gold2", .coins = 35000, .isProduct = true},
    {.item = "gold3", .coins = 100000, .isProduct = true},
    {.item = "gold4", .coins = 250000, .isProduct = true},
    {.item = "gold5", .coins = 500000, .isProduct = true},
    {.item = "gold6", .coins = 1000000, .isProduct = true},
    {.item = "gem1", .gems = 250, .isProduct = true},
    {.item = "gem2", .gems = 500, .isProduct = true},
    {.item = "gem3", .gems = 1500, .isProduct = true},
    {.item = "gem4", .gems = 3500, .isProduct = true},
    {.item = "gem5", .gems = 5000, .isProduct = true},
    {.item = "gem6", .gems = 10000, .isProduct = true},
    {.item = "add10k", .coins = PackCoins},
    {.item = "add25gems", .gems = 25, .isMultiplied = false},
    {.item = "vipmembership",
     .coins = PackCoins,
     .gems = 25,
     .unlocked = {53, 55, 62, 24, 43, 63},
     .closesPage = true},
    {.item = "pack1", .coins = PackCoins, .unlocked = {35, 36, 48, 58, 20}, .closesPage = true},
    {.item = "pack2", .coins = PackCoins, .unlocked = {53, 55, 62, 24, 43}, .closesPage = true},
    {.item = "pack3", .coins = PackCoins, .unlocked = {34, 45, 59, 52}, .closesPage = true},
    {.item = "pack4", .coins = PackCoins, .unlocked = {38, 49, 64, 65, 42}, .closesPage = true},
    {.item = "pack5", .coins = PackCoins, .unlocked = {47, 79, 80, 81, 82, 83}, .closesPage = true},
    {.item = "pack6", .coins = PackCoins, .unlocked = {86, 41, 46, 77, 17, 22}, .closesPage = true},
    {.item = "pack7", .coins = PackCoins, .unlocked = {25, 26, 27, 84, 85}, .closesPage = true},
    {.item = "pack8", .coins = PackCoins, .unlocked = {56, 57}, .closesPage = true},
    {.item = "starterpack",
     .coins = PackCoins,
     .isProduct = true,
     .unlocked = {47, 84, 36, 59, 49},
     .cars = {47, 84, 36, 59, 49},
     .closesPage = true},
    {.item = "specialoffer",
     .coins = 50000,
     .gems = 250,
     .isProduct = true,
     .isMultiplied = false,
     .closesPage = true},
    {.item = "propack",
     .coins = 250000,
     .gems = 500,
     .isProduct = true,
     .isMultiplied = false,
     .cars = {53},
     .closesPage = true},
    {.item = "exoticpack",
     .coins = 100000,
     .gems = 200,
     .isProduct = true,
     .isMultiplied = false,
     .cars = {53, 49, 61, 62, 63},
     .closesPage = true}};

// --- orders ------------------------------------------------------------------------------------------------

static const StartupHook hook(StartupMoment::AfterFirstScene, 0, &PurchaseIaps::Ensure);

// A page may be gone before the store confirms its order, and orders of earlier starts wait for none.
void PurchaseIaps::Ensure()
{
    static Ref<PurchaseIaps> keeper;
    if (keeper)
        return;
    SceneObject* host = SceneObject::Create("~PurchaseIaps");
    host->KeepAcrossScenes();
    host->Add<OrderGate>();
    keeper = host->Add<PurchaseIaps>();
    for (const Grant& grant : Grants) {
        if (!grant.isProduct)
            continue;
        SceneObject* object = SceneObject::Create(grant.item, host);
        object->SetActive(false); // until it has its listener
        auto* button = object->Add<StoreButton>();
        button->productId = grant.item;
        button->onOrderConfirmed.Add([&grant] {
            keeper->SettleMultiplier();
            keeper->Buy(grant.item);
            StoreNotice::Tell("Thank you for your purchase!", true);
        });
        object->SetActive(true);
    }
    IapTelemetryRelay::AttachAll(host);
}

void PurchaseIaps::Buy(std::string_view item)
{
    const Grant& grant =
        *std::ranges::find(Grants, item, [](const Grant& each) { return std::string_view(each.item); });
    telemetryOfferBought = true;
    for (const int32_t car : grant.unlocked)
        Prefs::SetInt("carUnlocked" + fmt::to_string(car), 1);
    Credit(grant);
    if (item == "vipmembership") {
        Prefs::SetInt("membershipActive", 1);
        QorPlayerPref::CurrentSelectedCar.Set(55);
    }
    if (grant.isProduct || item == "vipmembership")
        RemoveAllAds();
    for (const int32_t car : grant.cars)
        GiftCar::Give(car, "iap_pack");
    Prefs::Save();
    StoreService::CountAsGiven();
    if (!item.starts_with("add"))
        HudPart::Show(IapSuccessPopup, true);
    if (grant.closesPage && IapSuccessPopup)
        HideThisWithDelay();
}

void PurchaseIaps::Credit(const Grant& grant) const
{
    const EconReason reason{"iap", grant.item, grant.isProduct ? StoreService::FullId(grant.item) : ""};
    const int32_t coins = GlobalFunctions::OurCoins(grant.coins), gems = GlobalFunctions::OurGems(grant.gems);
    const bool areGemsMultiplied = grant.isMultiplied && grant.coins == 0;
    if (coins > 0)
        AdvancedGameManager::Get(CollactableType::Money, coins * (grant.isMultiplied ? multiplier : 1),
                                 reason);
    if (gems > 0)
        AdvancedGameManager::Get(CollactableType::Gems, gems * (areGemsMultiplied ? multiplier : 1), reason);
    if (MenuScript::Instance)
        MenuScript::Instance->UpdateStatus();
}

void PurchaseIaps::RemoveAllAds() const
{
    QorSegmentation::RemoveAds();
    Prefs::Save();
    for (const Ref<SceneObject>& object : MultiplierObjects)
        ShopV2::ShowDoubled(object.Get(), false);
}

// --- the page ----------------------------------------------------------------------------------------------

void PurchaseIaps::OnCreated()
{
    using Link = QorLinkOpener::Link;
    HudPart::Show(privacyPolicy, !LinkExtension::Url(Link::PrivacyPolicy).empty());
    HudPart::Show(termsOfUse, !LinkExtension::Url(Link::TermsAndConditions).empty());
    IapTelemetryRelay::AttachAll(&Object());
    for (StoreButton* button : Object().GetAllBelow<StoreButton>(true))
        button->onPurchaseFailed.Add(this, [](const std::string&, int32_t reason, const std::string&) {
            StoreNotice::TellFailure(reason);
        });
    if (EconomyService::IsV2() && ShopV2::IsShop(Object()))
        Object().GetOrAdd<ShopV2>();
}

void PurchaseIaps::SettleMultiplier()
{
    multiplier = QorPlayerPref::AdsRemoved.Exists() ? 1 : 2;
}

void PurchaseIaps::OnEnabled()
{
    ScaleV2Labels();
    telemetryOfferId = Get<IapsPopup>() ? "" : IapTelemetryRelay::OfferIdOf(&Object());
    telemetryShownAt = Clock::RealTime();
    telemetryOfferBought = false;
    SettleMultiplier();
    for (const Ref<SceneObject>& object : MultiplierObjects)
        ShopV2::ShowDoubled(object.Get(), multiplier > 1);
}

void PurchaseIaps::OnDisabled()
{
    if (!telemetryOfferId.empty() && !telemetryOfferBought)
        Telemetry::OfferClosed(telemetryOfferId, float(Clock::RealTime() - telemetryShownAt));
    telemetryOfferId.clear();
}

void PurchaseIaps::HideThis()
{
    Object().SetActive(false);
}

void PurchaseIaps::HideThisWithDelay()
{
    CallLater("HideThis", 0.5f);
}

void PurchaseIaps::HideProPack()
{
    StoreNotice::Offer(PanelId::ExoticPack, "offer_chain");
    HideThisWithDelay();
}

#include "store/PurchasesV2.h"

#include "economy/CarValueV2.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "meta/WorkersV2.h"
#include "packages/store/StoreButton.h"
#include "packages/store/StoreService.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/IapTelemetryRelay.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "store/BrothersDealV2.h"
#include "store/DealOfDayV2.h"
#include "store/GiftCar.h"
#include "store/StoreNotice.h"
#include "store/VoucherDealsV2.h"
#include "town/TransportV2.h"
#include "ui/menus/MenuScript.h"

#include <algorithm>

using Hearthforge::AdvancedGameManager;
using Hearthforge::GameCanvas;

namespace PurchasesV2 {

const std::vector<Pack> PackCoins{{Coins1, 32000}, {Coins2, 160000}, {Coins3, 960000}, {Coins4, 5600000}};
const std::vector<Pack> PackGems{{Gems1, 800}, {Gems2, 2000}, {Gems3, 8000}, {Gems4, 20000}, {Gems5, 80000}};

const std::vector<Bundle> Bundles{{.id = WelcomePack,
                                   .title = "WELCOME PACK",
                                   .titleTerm = "V2_BundleWelcome",
                                   .tag = "ONE TIME",
                                   .tagTerm = "V2_BundleOneTime",
                                   .cars = {"quobble_commuter"},
                                   .coins = 16000,
                                   .noAds = true},
                                  {.id = ShowroomBundle,
                                   .title = "SHOWROOM BUNDLE",
                                   .titleTerm = "V2_BundleShowroom",
                                   .tag = nullptr,
                                   .tagTerm = nullptr,
                                   .cars = {"harlow_rally_x"},
                                   .gems = 800,
                                   .coins = 8000},
                                  {.id = DoubleDeal,
                                   .title = "DOUBLE DEAL",
                                   .titleTerm = "V2_BundleDoubleDeal",
                                   .tag = "2 CARS",
                                   .tagTerm = "V2_BundleTwoCars",
                                   .cars = {"harlow_striker_gt", "calder_strider"},
                                   .gems = 600,
                                   .coins = 8000},
                                  {.id = GarageBundle,
                                   .title = "GARAGE BUNDLE",
                                   .titleTerm = "V2_BundleGarage",
                                   .tag = nullptr,
                                   .tagTerm = nullptr,
                                   .cars = {"stellmark_trekker"},
                                   .gems = 600,
                                   .coins = 5600},
                                  {.id = PremiumBundle,
                                   .title = "PREMIUM BUNDLE",
                                   .titleTerm = "V2_BundlePremium",
                                   .tag = nullptr,
                                   .tagTerm = nullptr,
                                   .cars = {"harlow_packhorse_desert"},
                                   .gems = 1100,
                                   .coins = 16000}};

namespace {

constexpr std::string_view All[]{
    Coins1,        Coins2,       Coins3,         Coins4,          Gems1,           Gems2,
    Gems3,         Gems4,        Gems5,          RemoveAds,       WelcomePack,     ShowroomBundle,
    DoubleDeal,    GarageBundle, PremiumBundle,  CityPass,        BillFree,        Seller,
    Washer,        Driver,       AllWorkers,     VoucherBoxSmall, VoucherBoxLarge, PaintKitSmall,
    PaintKitLarge, RepairKit,    RepairKitLarge, Deal1,           Deal2,           Deal3,
    Deal4,         Deal5,        Deal6,          Brothers1,       Brothers2,       Brothers3};

constexpr std::string_view BillFreeKey = "v2_bill_free";

Ref<SceneObject> host; // of a button for each product, which no player sees

std::string FirstKey(std::string_view id)
{
    return "v2_iap_first_" + std::string(id);
}

std::string OwnedKey(std::string_view id)
{
    return "v2_iap_owned_" + std::string(id);
}

void Credit(CollactableType type, int32_t amount, const EconReason& reason)
{
    if (amount > 0)
        AdvancedGameManager::Get(type, amount, reason);
}

void GrantPack(CollactableType type, std::string_view id, const EconReason& reason)
{
    Credit(type, AmountOf(id) * (IsFirstPurchase(id) ? 2 : 1), reason);
    Prefs::SetInt(FirstKey(id), 1);
}

void GrantBundle(const Bundle& bundle, const EconReason& reason)
{
    Prefs::SetInt(OwnedKey(bundle.id), 1);
    for (const std::string_view car : bundle.cars)
        Car(car);
    Credit(CollactableType::Gems, bundle.gems, reason);
    Credit(CollactableType::Money, bundle.coins, reason);
}

void GrantForGood(std::string_view id)
{
    for (const WorkersV2::WorkerKind& kind : WorkersV2::WorkerKind::All())
        if (id == kind.product || id == AllWorkers)
            WorkersV2::GrantPermanent(kind.worker);
    if (id == CityPass)
        TransportV2::GrantPass();
    if (id == BillFree)
        Prefs::SetInt(BillFreeKey, 1);
}

bool HasCars(std::string_view id)
{
    return BundleOf(id) || DealOfDayV2::IsDeal(id) || BrothersDealV2::IsPack(id);
}

void Give(std::string_view id)
{
    const EconReason reason{"iap", std::string(id.substr(Prefix.size()))};
    QorSegmentation::RemoveAds();
    if (std::ranges::count(PackCoins, id, &Pack::id) > 0)
        GrantPack(CollactableType::Money, id, reason);
    else if (std::ranges::count(PackGems, id, &Pack::id) > 0)
        GrantPack(CollactableType::Gems, id, reason);
    else if (DealOfDayV2::IsDeal(id))
        DealOfDayV2::Grant(id, reason);
    else if (VoucherDealsV2::IsPack(id))
        VoucherDealsV2::Grant(id, reason);
    else if (BrothersDealV2::IsPack(id))
        BrothersDealV2::Grant(id, reason);
    else if (const Bundle* bundle = BundleOf(id))
        GrantBundle(*bundle, reason);
    else
        GrantForGood(id);
}

// The store has it on its list already, such as after a new beginning: it is handed over once more.
void OnFailed(int32_t reason)
{
    if (StoreService::FailureReason(reason) == StoreService::FailureReason::DuplicateTransaction)
        StoreService::Restore();
    else
        StoreNotice::TellFailure(reason);
}

}

// --- what there is -----------------------------------------------------------------------------------------

int32_t AmountOf(std::string_view pack)
{
    for (const std::vector<Pack>* packs : {&PackCoins, &PackGems})
        for (const Pack& each : *packs)
            if (each.id == pack)
                return each.amount;
    return 0;
}

bool IsFirstPurchase(std::string_view pack)
{
    return Prefs::GetInt(FirstKey(pack)) == 0;
}

const Bundle* BundleOf(std::string_view id)
{
    const auto found = std::ranges::find(Bundles, id, &Bundle::id);
    return found == Bundles.end() ? nullptr : &*found;
}

bool Owned(std::string_view id)
{
    return Prefs::GetInt(OwnedKey(id)) == 1;
}

bool NoBillsForever()
{
    return Prefs::GetInt(BillFreeKey) == 1;
}

bool Available(std::string_view id)
{
    return EconomyService::IsV2() && StoreService::IsAvailable(id);
}

std::string Price(std::string_view id)
{
    return Available(id) ? StoreService::PriceText(id) : "";
}

// --- buying ------------------------------------------------------------------------------------------------

void Ensure()
{
    if (host || !EconomyService::IsV2())
        return;
    host = SceneObject::Create("~PurchasesV2");
    host->SetActive(false); // until each button has its listeners: orders may be waiting
    host->KeepAcrossScenes();
    for (const std::string_view id : All) {
        StoreButton* button = SceneObject::Create(id, host.Get())->Add<StoreButton>();
        button->productId = id;
        button->onOrderConfirmed.Add([id] { Grant(id); });
        button->onPurchaseFailed.Add(
            [](const std::string&, int32_t reason, const std::string&) { OnFailed(reason); });
    }
    IapTelemetryRelay::AttachAll(host.Get());
    host->SetActive(true);
}

void Buy(std::string_view id, std::string_view source)
{
    Ensure();
    if (!Available(id))
        return StoreNotice::Tell("Not available right now.", false);
    const std::string& last = Telemetry::LastStoreSource();
    Telemetry::PurchaseStart(std::string(id), !source.empty() ? std::string(source)
                                              : last.empty()  ? "other"
                                                              : last);
    StoreService::Purchase(id);
}

// --- and getting -------------------------------------------------------------------------------------------

void Grant(std::string_view id)
{
    if (BundleOf(id) && Owned(id)) {
        Log::Info("[PurchasesV2] {} already owned: nothing granted again", id);
        return StoreService::CountAsGiven();
    }
    if (HasCars(id) && !GameCanvas::Instance) // cars need a place to stand: the order waits
        return StoreNotice::Tell("Your new car is waiting for you in town!", true);
    Give(id);
    Prefs::Save();
    if (MenuScript::Instance)
        MenuScript::Instance->UpdateStatus();
    StoreService::CountAsGiven();
    StoreNotice::Tell("Thank you for your purchase!", true);
    Granted().Raise(std::string(id));
}

static std::string CarSeed(std::string_view modelId)
{
    return "iap_" + std::string(modelId);
}

void Car(std::string_view modelId)
{
    GiftCar::GiveV2(modelId, "iap_pack", CarSeed(modelId));
}

int32_t CarWorth(std::string_view modelId)
{
    using namespace Economy;
    const std::optional<MarketCarV2> car = GiftCar::DrawnV2(modelId, CarSeed(modelId));
    return car ? CarValueV2::Round(CarValueV2::Value(EconomyService::Profile(), car->model->max, car->state),
                                   1)
               : 0;
}

Event<std::string>& Granted()
{
    static Event<std::string> granted;
    return granted;
}

}

#include "store/PurchasesV2.h"

#include "engine/core/SceneObject.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "meta/WorkersV2.h"
#include "packages/store/StoreButton.h"
#include "packages/store/StoreService.h"
#include "startup/Analytics/IapTelemetryRelay.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"

#include <algorithm>
#include <iterator>

using Hearthforge::GameCanvas;
using WorkersV2::Worker;

namespace PurchasesV2 {

namespace {

struct Product {
    std::string_view id;
    void (*Give)();
};

constexpr Product All[]{
    {Seller, [] { WorkersV2::GrantPermanent(Worker::Seller); }},
    {Washer, [] { WorkersV2::GrantPermanent(Worker::Washer); }},
    {Driver, [] { WorkersV2::GrantPermanent(Worker::Driver); }},
};

Ref<SceneObject> host; // of a store button for each product, which no player sees

void Grant(const Product& product)
{
    AllOrNothing grant;
    QorPlayerPref::AdsRemoved.Set(true);
    product.Give();
    grant.Keep();
    Prefs::Save();
    if (GameCanvas::Instance)
        GameCanvas::Instance->Show_Warning_Not(Texts::GetOrTerm("Thank you for your purchase!"), true);
    Granted().Raise(std::string(product.id));
}

// The store has it on its list already, such as after a new beginning: it is handed over once more.
void OnFailed(int32_t reason)
{
    if (StoreService::FailureReason(reason) == StoreService::FailureReason::DuplicateTransaction)
        StoreService::Restore();
}

}

void Ensure()
{
    if (host || !EconomyService::IsV2())
        return;
    host = SceneObject::Create("~PurchasesV2");
    host->SetActive(false); // until each button has its listeners: orders may be waiting
    host->KeepAcrossScenes();
    for (const Product& product : All) {
        StoreButton* button = SceneObject::Create(product.id, host.Get())->Add<StoreButton>();
        button->productId = product.id;
        button->onOrderConfirmed.Add([&product] { Grant(product); });
        button->onPurchaseFailed.Add(
            [](const std::string&, int32_t reason, const std::string&) { OnFailed(reason); });
    }
    IapTelemetryRelay::AttachAll(host.Get());
    host->SetActive(true);
}

bool Available(std::string_view product)
{
    return EconomyService::IsV2() && std::ranges::count(All, product, &Product::id) > 0 &&
           StoreService::IsAvailable(product);
}

std::string Price(std::string_view product)
{
    return Available(product) ? StoreService::PriceText(product) : "";
}

void Buy(std::string_view product, std::string_view source)
{
    Ensure();
    if (!Available(product)) {
        if (GameCanvas::Instance)
            GameCanvas::Instance->Show_Warning_Not(Texts::GetOrTerm("Not available right now."), false);
        return;
    }
    Telemetry::PurchaseStart(std::string(product), std::string(source));
    StoreService::Purchase(product);
}

Event<std::string>& Granted()
{
    static Event<std::string> granted;
    return granted;
}

bool NoBillsForever()
{
    return Prefs::GetInt("v2_bill_free") == 1;
}

}

#include "packages/store/StoreService.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/prefs/AllOrNothing.h"
#include "packages/services/Service.h"
#include "packages/store/StoreButton.h"
#include "packages/store/StoreCheckout.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <list>
#include <ranges>
#include <sstream>
#include <utility>

struct StoreCatalogue {
    std::string currency;
    std::vector<StoreProduct> products;
};

RECORD(StoreProduct)
{
    FIELD(id);
    FIELD(kind);
    FIELD(title);
    FIELD(description);
    FIELD(price);
}

RECORD(StoreCatalogue)
{
    FIELD(currency);
    FIELD(products);
}

static const RecordAsset<StoreCatalogue> asset("StoreCatalogue");

namespace {

enum class OrderState { OnItsWay, Paid, HandingOver, Taken }; // store.txt tells taken ones from others
struct Order {
    std::string product, transactionId;
    OrderState state = OrderState::Paid;
    Ref<StoreButton> askedBy = {};
};

struct Launch {
    bool isAsked = false;
    bool isInitialized = false;
    StoreCatalogue catalogue;
    std::list<Order> orders; // all that must not be forgotten; buttons may sell while one is handed over
    std::vector<Ref<StoreButton>> buttons;
    int32_t requests = 0;
    bool isCheckingOut = false;
    bool isClosed = false;
    bool isGiven = false; // what is being handed over
};
Launch launch;
bool hasTestStore = false;

using Reason = StoreService::FailureReason;

constexpr const char* File = "store.txt";

void ReadOrders()
{
    std::istringstream file(Service::ReadFile(File));
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line);
        Order order;
        int isTaken = 0;
        if (!(words >> order.product >> order.transactionId))
            continue;
        if (words >> isTaken && isTaken)
            order.state = OrderState::Taken;
        launch.orders.push_back(std::move(order));
    }
}

void WriteOrders()
{
    std::string text;
    for (const Order& order : launch.orders)
        text += fmt::format("{} {} {}\n", order.product, order.transactionId,
                            int(order.state == OrderState::Taken));
    Service::WriteFile(File, text);
}

StoreProduct* FindProduct(std::string_view id)
{
    if (id.starts_with(StoreService::ProductPrefix))
        id.remove_prefix(StoreService::ProductPrefix.size());
    const auto found = std::ranges::find(launch.catalogue.products, id, &StoreProduct::id);
    return launch.isInitialized && found != launch.catalogue.products.end() ? &*found : nullptr;
}

// The one that asked, or another that sells the product; none: nobody would hand it over.
StoreButton* ButtonOf(std::string_view id, const Ref<StoreButton>& askedBy = {})
{
    if (askedBy && askedBy->Sells(id) && askedBy->HandsOver())
        return askedBy.Get();
    std::erase_if(launch.buttons, [](const Ref<StoreButton>& button) { return !button; });
    for (const Ref<StoreButton>& button : std::views::reverse(launch.buttons))
        if (button->Sells(id) && button->HandsOver())
            return button.Get();
    return nullptr;
}

void Fail(std::string_view id, const Ref<StoreButton>& askedBy, Reason reason, const std::string& message)
{
    Service::Note("store", fmt::format("{} not sold: {}", id, StoreService::NameOf(reason)));
    if (StoreButton* button = ButtonOf(id, askedBy))
        button->onPurchaseFailed.Raise(StoreService::FullId(id), int32_t(reason), message);
}

// The transactions whose goods are in the save, until the store has heard of it.
namespace Receipts {

constexpr std::string_view Key = "store_receipt";

bool Has(const std::string& transactionId)
{
    return (" " + Prefs::GetText(Key) + " ").find(" " + transactionId + " ") != std::string::npos;
}

void Add(const std::string& transactionId)
{
    Prefs::SetText(Key, Prefs::GetText(Key) + " " + transactionId);
}

void DropAllBut(const std::list<Order>& orders)
{
    std::string kept;
    for (const Order& order : orders)
        if (order.state != OrderState::Taken && Has(order.transactionId))
            kept += " " + order.transactionId;
    if (kept != Prefs::GetText(Key))
        Prefs::SetText(Key, kept);
}

}

bool HandOver(const Order& order, bool isRestored)
{
    StoreProduct* product = FindProduct(order.product);
    const Ref<StoreButton> button = ButtonOf(order.product, order.askedBy);
    if (!product || !button)
        return false;
    product->transactionId = order.transactionId;
    product->isRestored = isRestored;
    launch.isGiven = false;
    AllOrNothing handover;
    button->onOrderConfirmed.Raise();
    Service::Note("store", fmt::format("{} {}, {}", order.product,
                                       launch.isGiven ? "handed over" : "kept back", order.transactionId));
    if (!launch.isGiven)
        return false;
    if (!isRestored)
        Receipts::Add(order.transactionId);
    handover.Keep();
    if (button)
        button->onPurchaseComplete.Raise(StoreService::FullId(order.product));
    return true;
}

// "store.confirm" failing is an answer to the store that gets lost: the order comes again at the next start.
void Deliver(Order& order)
{
    order.state = OrderState::HandingOver;
    const bool isHere = Receipts::Has(order.transactionId) || HandOver(order, false);
    const bool isTaken = isHere && Prefs::Store().CommitNow() &&
                         Service::AnswerTo("store.confirm").outcome == Service::Outcome::Success;
    order.state = isTaken ? OrderState::Taken : OrderState::Paid;
}

void DeliverWaiting()
{
    if (!launch.isInitialized || launch.isClosed)
        return;
    for (Order& order : launch.orders)
        if (order.state == OrderState::Paid)
            Deliver(order);
    std::erase_if(launch.orders, [](const Order& order) {
        const StoreProduct* product = FindProduct(order.product);
        return order.state == OrderState::Taken && (!product || product->kind == ProductKind::Consumable);
    });
    WriteOrders();
    Receipts::DropAllBut(launch.orders);
}

// It is paid from here on; "store.order" tells when the game hears of it.
void Sell(const StoreProduct& product, const Ref<StoreButton>& askedBy)
{
    static int32_t count = 0;
    const std::string transactionId = fmt::format("LOCAL-{}-{}", Clock::UtcTicks(), ++count);
    launch.orders.push_back({product.id, transactionId, OrderState::OnItsWay, askedBy});
    WriteOrders();
    Service::Request("store.order", product.id, 0, [transactionId](const Service::Failure* failure) {
        const auto order = std::ranges::find(launch.orders, transactionId, &Order::transactionId);
        if (failure || order == launch.orders.end())
            return;
        order->state = OrderState::Paid;
        DeliverWaiting();
    });
}

void OnAnswered(const StoreProduct& product, const Ref<StoreButton>& askedBy, StoreCheckout::Answer answer)
{
    launch.isCheckingOut = false;
    if (!hasTestStore)
        return Fail(product.id, askedBy, Reason::StoreNotConnected, "");
    switch (answer) {
    case StoreCheckout::Answer::Buy:
        Sell(product, askedBy);
        break;
    case StoreCheckout::Answer::Cancel:
        Fail(product.id, askedBy, Reason::UserCancelled,
             "The purchase was cancelled, BillingResponseCode = 1");
        break;
    case StoreCheckout::Answer::Decline:
        Fail(product.id, askedBy, Reason::PaymentDeclined,
             "The payment was declined, BillingResponseCode = 6");
        break;
    }
}

}

const char* StoreService::NameOf(FailureReason reason)
{
    constexpr const char* names[] = {"PurchasingUnavailable", "ExistingPurchasePending",
                                     "ProductUnavailable",    "SignatureInvalid",
                                     "UserCancelled",         "PaymentDeclined",
                                     "DuplicateTransaction",  "Unknown",
                                     "StoreNotConnected",     "OrderRefused"};
    const auto index = size_t(reason);
    return index < std::size(names) ? names[index] : "Unknown";
}

void StoreService::UseTestStore(bool isUsed)
{
    hasTestStore = isUsed;
}

bool StoreService::IsConnected()
{
    return hasTestStore;
}

void StoreService::Start()
{
    if (std::exchange(launch.isAsked, true))
        return;
    try {
        Service::Ask("store.start", [](const Service::Failure* failure) {
            if (failure)
                return;
            if (const auto catalogue = Content::Load<StoreCatalogue>("StoreCatalogue"))
                launch.catalogue = *catalogue;
            launch.isInitialized = true;
            ReadOrders();
            for (const Ref<StoreButton>& button : launch.buttons)
                if (button)
                    button->onProductFetched.Raise(FullId(button->productId));
            DeliverWaiting();
        });
    } catch (const std::exception& exception) {
        Service::Note("store", exception.what());
    }
}

bool StoreService::IsInitialized()
{
    return launch.isInitialized;
}

std::string StoreService::FullId(std::string_view id)
{
    return id.empty() || id.starts_with(ProductPrefix) ? std::string(id) : ProductPrefix + std::string(id);
}

const StoreProduct* StoreService::Find(std::string_view id)
{
    return FindProduct(id);
}

bool StoreService::IsAvailable(std::string_view id)
{
    const StoreProduct* product = Find(id);
    return product && Service::AnswerTo("store.product", product->id).outcome == Service::Outcome::Success;
}

StoreService::Price StoreService::PriceOf(std::string_view id)
{
    const StoreProduct* product = Find(id);
    // A price has two decimals, and its nearest float hasn't.
    return product ? Price{double(std::lround(product->price * 100)) / 100, launch.catalogue.currency}
                   : Price();
}

std::string StoreService::PriceText(std::string_view id)
{
    const Price price = PriceOf(id);
    return price.currency.empty() ? "" : fmt::format("{} {:.2f}", price.currency, price.amount);
}

void StoreService::Purchase(std::string_view id, StoreButton* by)
{
    const StoreProduct* product = Find(id);
    if (!product) {
        Fail(id, by, launch.isInitialized ? Reason::ProductUnavailable : Reason::StoreNotConnected, "");
        return;
    }
    if (!ButtonOf(id, by)) {
        Service::Note("store", fmt::format("{} not sold: nobody would hand it over", id));
        return;
    }
    if (!IsAvailable(id)) {
        Fail(id, by, Reason::ProductUnavailable, "BillingResponseCode = 4");
        return;
    }
    if (launch.isCheckingOut || std::ranges::any_of(launch.orders, [&](const Order& order) {
            return order.product == product->id && order.state != OrderState::Taken;
        })) {
        Fail(id, by, Reason::ExistingPurchasePending, "This purchase is still pending");
        return;
    }
    if (std::ranges::count(launch.orders, product->id, &Order::product) > 0) {
        Fail(id, by, Reason::DuplicateTransaction, "It is owned already, BillingResponseCode = 7");
        return;
    }
    // Nothing is paid yet: a later request takes the place of one without an answer.
    const int32_t request = ++launch.requests;
    Service::Request("store.buy", product->id, 0,
                     [request, product = *product, askedBy = Ref(by)](const Service::Failure* failure) {
                         if (request != launch.requests)
                             return;
                         if (failure) {
                             Fail(product.id, askedBy, Reason(failure->code), failure->message);
                             return;
                         }
                         launch.isCheckingOut = true;
                         StoreCheckout::Open(product.title, PriceText(product.id),
                                             [product, askedBy](StoreCheckout::Answer given) {
                                                 OnAnswered(product, askedBy, given);
                                             });
                     });
}

void StoreService::Restore()
{
    for (const Order& order : launch.orders)
        if (order.state == OrderState::Taken)
            HandOver(order, true);
}

void StoreService::Register(StoreButton& button)
{
    launch.buttons.push_back(&button);
    if (launch.isInitialized)
        button.onProductFetched.Raise(FullId(button.productId));
    else
        Start();
}

void StoreService::CountAsGiven()
{
    launch.isGiven = true;
}

void StoreService::Close()
{
    launch.isClosed = true;
}

void StoreService::Open()
{
    if (std::exchange(launch.isClosed, false))
        DeliverWaiting();
}

void StoreService::StartAnew()
{
    launch = {};
}

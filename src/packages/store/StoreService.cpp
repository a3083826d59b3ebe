#include "packages/store/StoreService.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "packages/services/Service.h"
#include "packages/store/StoreButton.h"
#include "packages/store/StoreCheckout.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <list>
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
    FIELD(price);
}

RECORD(StoreCatalogue)
{
    FIELD(currency);
    FIELD(products);
}

static const RecordAsset<StoreCatalogue> asset("StoreCatalogue");

namespace {

// What store.txt says of an order that is being handed over is that it is paid.
enum class OrderState { Paid, HandingOver, Taken };
struct Order {
    std::string product, transactionId;
    OrderState state = OrderState::Paid;
};

struct Launch {
    bool isAsked = false;
    bool isInitialized = false;
    StoreCatalogue catalogue;
    std::list<Order> orders; // all that must not be forgotten; buttons may sell while one is handed over
    std::vector<Ref<StoreButton>> buttons;
    bool isCheckingOut = false;
};
Launch launch;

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

std::vector<Ref<StoreButton>> ButtonsOf(std::string_view id)
{
    std::erase_if(launch.buttons, [](const Ref<StoreButton>& button) { return !button; });
    std::vector<Ref<StoreButton>> found;
    std::ranges::copy_if(launch.buttons, std::back_inserter(found), [id](const Ref<StoreButton>& button) {
        return button->Sells(id) && button->HandsOver();
    });
    return found;
}

void Fail(std::string_view id, Reason reason, const std::string& message)
{
    Service::Note("store", fmt::format("{} not sold: {}", id, StoreService::NameOf(reason)));
    for (const Ref<StoreButton>& button : ButtonsOf(id))
        if (button)
            button->onPurchaseFailed.Raise(StoreService::FullId(id), int32_t(reason), message);
}

// False: nobody is there to take it.
bool HandOver(const Order& order, bool isRestored)
{
    StoreProduct* product = FindProduct(order.product);
    const std::vector<Ref<StoreButton>> buttons = ButtonsOf(order.product);
    if (!product || buttons.empty())
        return false;
    product->transactionId = order.transactionId;
    product->isRestored = isRestored;
    Service::Note("store", fmt::format("{} handed over, {}", order.product, order.transactionId));
    const std::string id = StoreService::FullId(order.product);
    for (const Ref<StoreButton>& button : buttons)
        if (button)
            button->onPurchaseComplete.Raise(id);
    for (const Ref<StoreButton>& button : buttons)
        if (button)
            button->onOrderConfirmed.Raise();
    return true;
}

// The goods and their receipt reach the save together, and only then the order counts as taken: whenever the
// game is killed, the next start hands over what is missing, and nothing twice. "store.confirm" failing is a
// confirmation that gets lost on its way back: the same order comes again at the next start.
void Deliver(Order& order)
{
    constexpr std::string_view Receipt = "store_receipt"; // of the latest order
    if (Prefs::GetText(Receipt) != order.transactionId) {
        order.state = OrderState::HandingOver;
        if (!HandOver(order, false)) {
            order.state = OrderState::Paid;
            return;
        }
        if (Service::AnswerTo("store.confirm").outcome != Service::Outcome::Success)
            return;
        Prefs::SetText(Receipt, order.transactionId);
        if (!Prefs::Store().CommitNow())
            return;
    }
    order.state = OrderState::Taken;
}

void DeliverWaiting()
{
    for (Order& order : launch.orders)
        if (order.state == OrderState::Paid)
            Deliver(order);
    std::erase_if(launch.orders, [](const Order& order) {
        const StoreProduct* product = FindProduct(order.product);
        return order.state == OrderState::Taken && (!product || product->kind == ProductKind::Consumable);
    });
    WriteOrders();
}

void Sell(const StoreProduct& product)
{
    static int32_t count = 0;
    launch.orders.push_back({product.id, fmt::format("LOCAL-{}-{}", Clock::UtcTicks(), ++count)});
    WriteOrders();
    DeliverWaiting();
}

void OnAnswered(const StoreProduct& product, StoreCheckout::Answer answer)
{
    launch.isCheckingOut = false;
    switch (answer) {
    case StoreCheckout::Answer::Buy:
        Sell(product);
        break;
    case StoreCheckout::Answer::Cancel:
        Fail(product.id, Reason::UserCancelled, "The purchase was cancelled, BillingResponseCode = 1");
        break;
    case StoreCheckout::Answer::Decline:
        Fail(product.id, Reason::PaymentDeclined, "The payment was declined, BillingResponseCode = 6");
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

void StoreService::Purchase(std::string_view id)
{
    const StoreProduct* product = Find(id);
    if (!product) {
        Fail(id, launch.isInitialized ? Reason::ProductUnavailable : Reason::StoreNotConnected, "");
        return;
    }
    if (ButtonsOf(id).empty()) {
        Service::Note("store", fmt::format("{} not sold: nobody would hand it over", id));
        return;
    }
    if (!IsAvailable(id)) {
        Fail(id, Reason::ProductUnavailable, "BillingResponseCode = 4");
        return;
    }
    if (launch.isCheckingOut || std::ranges::any_of(launch.orders, [&](const Order& order) {
            return order.product == product->id && order.state != OrderState::Taken;
        })) {
        Fail(id, Reason::ExistingPurchasePending, "This purchase is still pending");
        return;
    }
    if (std::ranges::count(launch.orders, product->id, &Order::product) > 0) {
        Fail(id, Reason::DuplicateTransaction, "It is owned already, BillingResponseCode = 7");
        return;
    }
    launch.isCheckingOut = true;
    Service::Request("store.buy", product->id, 0, [product = *product](const Service::Failure* failure) {
        if (failure) {
            launch.isCheckingOut = false;
            Fail(product.id, Reason(failure->code), failure->message);
            return;
        }
        StoreCheckout::Open(product.title, PriceText(product.id),
                            [product](StoreCheckout::Answer given) { OnAnswered(product, given); });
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
    Start();
    if (launch.isInitialized)
        DeliverWaiting();
}

void StoreService::StartAnew()
{
    launch = {};
}

// Money, services and the lives of cars.
#include "economy/CarCatalogV2.h"
#include "engine/core/Clock.h"
#include "packages/store/StoreService.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryCore.h"
#include "startup/Analytics/TelemetryState.h"
#include "state/EconomyService.h"
#include "state/PlayerStats.h"

#include <algorithm>
#include <utility>

// Names the market for the next car_acquired event. It serves for one car, so it has to be set
// before CarAcquired runs for that car.
std::string Telemetry::NextCarMarket;

static std::string_view CategoryOf(const EconReason& reason)
{
    // The view does not own its text, so it is for use while the reason still lives. An empty
    // category is reported as "other".
    return reason.category.empty() ? "other" : std::string_view(reason.category);
}

void Telemetry::EconVariantAssigned(std::string_view variant, std::string_view source)
{
    TelemetryCore::Event("econ_assigned").Add("variant", variant).Add("source", source).Send(true);
}

void Telemetry::EconomyTxn(std::string_view currency, std::string_view flow, int32_t amount,
                           int32_t balanceAfter, const EconReason& reason)
{
    // The direction of the money is told by flow, not by a sign, so an amount of zero or below is
    // no transaction and sends nothing.
    if (amount <= 0)
        return;
    TelemetryCore::Event("economy_txn")
        .Add("currency", currency)
        .Add("flow", flow)
        .Add("amount", amount)
        .Add("balance", balanceAfter)
        .Add("category", CategoryOf(reason))
        .Add("item", reason.item)
        .Add("pay_ctx", reason.payCtx)
        .Send();
}

namespace {

// What the last refused payment lacked. A default one has missing at 0, which TakeShortfall reads
// as nothing remembered.
struct Shortfall {
    std::string currency;
    int32_t missing = 0;
    double at = 0; // in real time
};
Shortfall lastShortfall;

}

// Hands out the last shortfall at most once: the record is emptied before it is checked, so a call
// for another currency uses it up too. With 500 coins needed and 320 held, a call for "coins"
// within a second returns 180, and the next call returns nothing.
std::optional<int32_t> Telemetry::TakeShortfall(std::string_view currency)
{
    const Shortfall last = std::exchange(lastShortfall, {});
    // An age of exactly one second still counts. The test for missing also turns away the empty
    // record, whatever currency is asked for.
    if (last.currency != currency || last.missing <= 0 || Clock::RealTime() - last.at > 1)
        return {};
    return last.missing;
}

void Telemetry::InsufficientFunds(std::string_view currency, int32_t needed, int32_t balance,
                                  const EconReason& reason)
{
    // Each refusal overwrites the one before, so only the latest can be taken. The time is stored
    // with it because TakeShortfall refuses an old one.
    lastShortfall = {std::string(currency), needed - balance, Clock::RealTime()};
    TelemetryCore::Event("insufficient_funds")
        .Add("currency", currency)
        .Add("needed", needed)
        .Add("balance", balance)
        .Add("category", CategoryOf(reason))
        .Add("item", reason.item)
        .Send();
}

// Does all that InsufficientFunds does, and also leaves a source and an item behind that explain
// the store opening which follows.
void Telemetry::ShortOf(std::string_view currency, int32_t needed, int32_t balance, const EconReason& reason)
{
    InsufficientFunds(currency, needed, balance, reason);
    if (!StoreService::IsConnected())
        return; // none opens for it, and a later opening has another reason
    // Every currency other than "gems" gets the label for coins.
    NextStoreSource = currency == "gems" ? "insufficient_gems" : "insufficient_coins";
    NextStoreCtxItem = reason.item;
}

// Puts the empty record back, so that a following TakeShortfall returns nothing even within the
// second.
void Telemetry::ClearShortfall()
{
    lastShortfall = {};
}

// Sends nothing under the first economy. Numbers at their neutral value are left out: a negative
// carId, or a zero in amount, value or n. A car id of 0 is therefore reported, while an amount
// that is really 0 looks the same as one that was not given.
void Telemetry::EconV2Action(std::string_view action, const ActionV2& fields)
{
    if (!EconomyService::IsV2())
        return;
    TelemetryCore::EventBuilder event("econ_v2_action");
    event.Add("action", action);
    if (fields.carId >= 0)
        event.Add("car_id", fields.carId);
    event.Add("model_id", fields.modelId);
    if (fields.amount != 0)
        event.Add("amount", fields.amount);
    event.Add("currency", fields.currency);
    if (fields.value != 0)
        event.Add("value", fields.value);
    event.Add("car_key", fields.carKey).Add("detail", fields.detail);
    if (fields.n != 0)
        event.Add("n", fields.n);
    event.Send();
}

// A negative id stands for no car and is not looked up. The result can be null, and callers have
// to check it.
static const Economy::CarModelDefV2* ModelOf(int32_t carId)
{
    return carId < 0 ? nullptr : Economy::CarCatalogV2::FindByCarId(EconomyService::Catalog(), carId);
}

// Gives an empty string under the first economy, for a negative id and for a car without a model
// in the catalog.
std::string Telemetry::ModelIdV2(int32_t carId)
{
    const Economy::CarModelDefV2* model = EconomyService::IsV2() ? ModelOf(carId) : nullptr;
    return model ? model->id : "";
}

// Opens the record of a car: the time stored here under its key is what CarSold later turns into
// hold_min.
void Telemetry::CarAcquired(const CarPurchase& purchase)
{
    TelemetryState::SetCarAcquired(purchase.carKey);
    // Taken before the economy is checked, so a market set while the first economy runs is used up
    // as well and cannot end up on a later car.
    const std::string market = std::exchange(NextCarMarket, {});

    TelemetryCore::EventBuilder event("car_acquired");
    event.Add("car_key", purchase.carKey)
        .Add("car_id", purchase.carId)
        .Add("car_tier", purchase.tier)
        .Add("car_source", purchase.source)
        .Add("price", purchase.price)
        .Add("list_price", purchase.listPrice)
        .Add("inspected", purchase.inspected)
        .Add("neg_rounds", purchase.negotiationRounds)
        .Add("discount", purchase.discount)
        .Add("owned_after", purchase.ownedAfter)
        .Add("capacity", purchase.capacity);
    if (EconomyService::IsV2()) {
        const Economy::CarModelDefV2* model = ModelOf(purchase.carId);
        // A car that the catalog does not know is still reported, with its market but without
        // model_id and tier_v2.
        if (model)
            event.Add("model_id", model->id).Add("tier_v2", Economy::TiersV2::Letter(model->tier));
        event.Add("market", market);
    }
    event.Send();
}

// The markup is held between 0 and 1, so 1.4 is sent as 1 and -0.2 as 0. The prices go out as they
// were given.
void Telemetry::CarListed(std::string_view carKey, int32_t listPrice, int32_t minPrice, int32_t maxPrice,
                          float markup)
{
    TelemetryCore::Event("car_listed")
        .Add("car_key", carKey)
        .Add("list_price", listPrice)
        .Add("min_price", minPrice)
        .Add("max_price", maxPrice)
        .Add("markup", double(std::clamp(markup, 0.0f, 1.0f)))
        .Send();
}

void Telemetry::BuyerOutcome(std::string_view carKey, std::string_view reason, int32_t waitSeconds,
                             int32_t listPrice)
{
    TelemetryCore::Event("buyer_outcome")
        .Add("car_key", carKey)
        .Add("reason", reason)
        .Add("wait_s", waitSeconds)
        .Add("list_price", listPrice)
        .Send();
}

// Closes the record that CarAcquired opened. Profit is the price less what the car cost and what
// was put into it: 9000 - 6000 - 1200 gives 1800. The price is widened to 64 bits first, so the
// subtractions cannot overflow 32 bits.
void Telemetry::CarSold(const CarSale& sale)
{
    TelemetryCore::Event("car_sold")
        .Add("car_key", sale.carKey)
        .Add("car_id", sale.carId)
        .Add("car_tier", sale.tier)
        .Add("price", sale.price)
        .Add("list_price", sale.listPrice)
        .Add("buy_price", sale.buyPrice)
        .Add("invested", sale.invested)
        .Add("profit", int64_t(sale.price) - sale.buyPrice - sale.invested)
        .Add("hold_min", TelemetryState::CarHoldMinutes(sale.carKey))
        .Add("neg_rounds", sale.negotiationRounds)
        .Add("ad_boost", sale.adBoost)
        .Add("gems", sale.gems)
        .Add("xp", sale.xp)
        .Add("channel", sale.channel)
        .Send();
    // Has to come after the event, because hold_min is worked out from the time that is deleted
    // here.
    TelemetryState::ForgetCar(sale.carKey);
    // The count is read from PlayerStats and nothing is added to it, so this sale counts towards
    // the milestones only if it has been recorded there before.
    CarsSoldMilestones(PlayerStats::CarsSold());
}

// Counts the service for the player, adds its cost to the car's total where that applies, and then
// reports it. The first step happens under both economies, the second only under V2.
void Telemetry::ServiceUsed(std::string_view service, std::string_view payMethod, int32_t cost,
                            std::string_view currency, std::string_view carKey, std::string_view tier,
                            int32_t parts)
{
    PlayerStats::RecordService(service);
    if (EconomyService::IsV2()) {
        // The parameter itself is replaced, so the event below carries the new name.
        if (payMethod == "free_pass")
            payMethod = "voucher";
        // The car's total takes coins only, and neither tuning nor what was paid by "worker". The
        // event is sent with its cost in these cases too.
        if (currency == "coins" && service != "tuning" && payMethod != "worker")
            TelemetryState::AddCarSpend(carKey, cost);
    }
    TelemetryCore::EventBuilder event("service_used");
    event.Add("service", service)
        .Add("pay_method", payMethod)
        .Add("cost", cost)
        .Add("currency", currency)
        .Add("car_key", carKey)
        .Add("car_tier", tier);
    // A negative number means that parts do not apply, while 0 is reported as a real count.
    if (parts >= 0)
        event.Add("parts", parts);
    event.Send();
}

void Telemetry::ServiceAbandoned(std::string_view service, int32_t cost, std::string_view payMethod)
{
    TelemetryCore::Event("service_abandoned")
        .Add("service", service)
        .Add("cost", cost)
        .Add("pay_method", payMethod)
        .Send();
}

void Telemetry::TaxesPaid(int32_t amount, std::string_view method, int32_t daysOverdue)
{
    TelemetryCore::Event("taxes_paid")
        .Add("amount", amount)
        .Add("method", method)
        .Add("days_overdue", daysOverdue)
        .Send();
}

void Telemetry::DealershipDoor(std::string_view result, int32_t carsListed, bool isInside,
                               std::string_view trigger)
{
    TelemetryCore::Event("dealership_door")
        .Add("result", result)
        .Add("cars_listed", carsListed)
        .Add("inside", isInside)
        .Add("trigger", trigger)
        .Send();
}

void Telemetry::DayEnd(const Day& day)
{
    TelemetryCore::Event("day_end")
        .Add("day", day.day)
        .Add("sold", day.sold)
        .Add("revenue", day.revenue)
        .Add("passive", day.passive)
        .Add("coins", day.coins)
        .Add("gems", day.gems)
        .Add("owned", day.owned)
        .Add("capacity", day.capacity)
        .Add("tax_due", day.taxDue)
        .Add("tax_days", day.taxDays)
        .Send();
}

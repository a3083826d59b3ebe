// The one way to pay: with coins or gems, with whatever is taken in their place, or by watching an advert.
//
//     Till::Sell(Coins(500), {"parking", "parking_spot"}, [&] { spot.Unlock(); });
//
// It asks whether there is enough, tells of a shortage, charges and gives. If a step throws, the save has
// nothing of it; fields of components don't go back, so `give` sets them last. One press pays once: another
// in the same frame, or while an advert is awaited, buys nothing.
#pragma once

#include "engine/core/Ref.h"
#include "startup/Analytics/EconReason.h"

#include <functional>

class SceneObject;

namespace Hearthforge {

struct Price {
    int32_t amount = 0;
    bool isInGems = false;
};
constexpr Price Coins(int32_t amount)
{
    return {amount, false};
}
constexpr Price Gems(int32_t amount)
{
    return {amount, true};
}

namespace Till {

using Give = std::function<void()>;

bool HasEnough(const Price& price, const EconReason& reason); // false: he is told, and led to the store
bool Sell(const Price& price, const EconReason& reason, const Give& give); // true: it is paid for and given

// For a pass, vouchers, a worker's day: `take` tells whether the player had them.
bool Redeem(const std::function<bool()>& take, const Give& give);

void SellForAdvert(const char* placement, Give give);

// Whoever sells may be gone when the advert ends.
template <class Seller, class GiveBy>
void SellForAdvert(Seller& seller, const char* placement, GiveBy give)
{
    SellForAdvert(placement, [seller = Ref(&seller), give] {
        if (seller)
            give(*seller);
    });
}

// What was asked for one car is done to that car, or not at all: `CarOf` tells which one is served by now.
template <class Seller, class Served, class GiveBy>
void SellForAdvert(Seller& seller, const char* placement, Served CarOf, GiveBy give)
{
    SellForAdvert(seller, placement, [CarOf, give, car = Ref<SceneObject>(CarOf(seller))](Seller& then) {
        if (CarOf(then) == car.Get())
            give(then);
    });
}

}

}

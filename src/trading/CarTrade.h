// How a car becomes the player's, and how it leaves him. Money, record, counters, reports and the place in
// the showroom change in one: if a step throws, all is as before.
//
//     CarTrade::Buy(car, {.source = "auction", .price = Coins(bid), .listPrice = start, .needsSpot = true});
#pragma once

#include "state/Till.h"

#include <functional>
#include <optional>

struct NewCar;
class OwnedCar;
class SceneObject;

namespace Hearthforge {
class CarInfoRandomizer;
}

namespace CarTrade {

struct Terms {
    std::string_view source;            // "laptop"
    Hearthforge::Price price;           // nothing for a present
    int32_t listPrice = 0;              // 0: what it costs
    std::string_view discount = "none"; // "gems" or "ad": how the price was helped
    int32_t negotiationRounds = 0;
    bool isInspected = false;
    bool needsSpot = false;      // a free one in the showroom, or he can't have it
    bool goesToShowroom = false; // otherwise it stays where it stands
};

// False: it is the player's already, or he can't pay or has no room, and is told so. `also` changes what goes
// with the purchase, and writes what it knows of the car into its new record.
using Also = std::function<void(OwnedCar& record)>;
bool Buy(SceneObject& car, const Terms& terms, const Also& also = {});
bool Buy(const NewCar& car, const Terms& terms, const Also& also = {}); // where no car can stand

// Makes the car first; none when there is no such model, or he doesn't get it.
using Prepare = std::function<void(Hearthforge::CarInfoRandomizer& car)>;
SceneObject* BuyNew(int32_t carId, const Prepare& prepare, const Terms& terms, const Also& also = {});

int32_t ExperienceFor(int32_t price); // that whoever buys at it gains

struct SaleTerms {
    int32_t price = 0;         // that was agreed: whoever has learned it gets a little more
    std::string_view how = ""; // "seller", "request"; none: in a talk
    int32_t negotiationRounds = 0;
    bool isRaisedByAdvert = false;
};
struct Sale {
    int32_t price = 0, paid = 0, invested = 0; // coins
    int32_t xp = 0, gems = 0;
};
std::optional<Sale> Sell(SceneObject& car, const SaleTerms& terms); // none: he can't part with it

int32_t ScrapRefund(const Hearthforge::CarInfoRandomizer& car);
std::optional<int32_t> Scrap(SceneObject& car); // what he got

}

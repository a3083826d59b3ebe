// Makes a car of the second economy's markets, for the player to have.
#pragma once

#include "trading/CarTrade.h"

namespace Economy {
struct MarketCarV2;
}

namespace OwnedCarsV2 {

// At a place, or in the showroom. None when there is no such model, or he can't pay: then nothing has
// changed.
SceneObject* Give(const Economy::MarketCarV2& v2Car, CarTrade::Terms terms, const SceneObject* at = nullptr,
                  const CarTrade::Also& also = {});

}

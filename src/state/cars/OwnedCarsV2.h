// Gives the player a car of the second economy's markets. He has paid for it already, if it costs anything.
#pragma once

#include <cstdint>
#include <string_view>

class SceneObject;
namespace Economy {
struct MarketCarV2;
}

namespace OwnedCarsV2 {

struct Terms {
    std::string_view source; // "laptop"
    int32_t paid = 0;
    int32_t listPrice = 0; // 0: what the car was offered for
    std::string_view discount = "none";
};

// At a place, or in the showroom. None when there is no such model: then nothing has changed.
SceneObject* Give(const Economy::MarketCarV2& v2Car, const Terms& terms, const SceneObject* at = nullptr);

}

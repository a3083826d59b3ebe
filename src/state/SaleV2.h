// Sales of the second economy without a talk: to a special order, or by the hired seller.
#pragma once

#include <cstdint>
#include <string_view>

class SceneObject;

namespace SaleV2 {

// By "request" or "seller". False when the player hasn't got the car any more: then nothing is paid for it.
bool Complete(SceneObject& car, int32_t price, std::string_view how);

}

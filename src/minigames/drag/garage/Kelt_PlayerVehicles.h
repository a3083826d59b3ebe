// The cars that the drag garage sells, and which of them the player has chosen and owns there.
#pragma once

#include <cstdint>
#include <vector>

struct PlayerVehicle {
    int32_t CarId = 0; // the model
    int32_t price = 0; // coins
};

namespace Kelt_API {

const std::vector<PlayerVehicle>& PlayerVehicles();
int32_t GetVehicle(); // the chosen one, by its place in the list
void SetVehicle(int32_t index);
bool IsOwnedVehicle(int32_t index);
void UnlockVehicle(int32_t index);

}

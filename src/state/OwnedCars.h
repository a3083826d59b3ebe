// The cars that the player owns, in the order in which he got them: the one place that adds and removes one.
//
// An id, such as car12_7, has the model's number and a serial number that no other car ever gets.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct NewCar {
    int32_t carId = 0; // the model
    int32_t buyPrice = 0;
    int32_t damage = 0; // 0 to 10, like the next two
    int32_t dirt = 0;
    int32_t paintAndRust = 0;
    int32_t fuel = 100;  // percent
    int32_t mileage = 0; // km
};

class SceneObject;

namespace OwnedCars {

std::vector<std::string> Ids();
int32_t EverAdded();
bool HasOwnedModel(int32_t carId); // now or at any time before

int32_t ModelOf(std::string_view id); // -1 when no car has such an id

// Both return its id.
std::string Add(const NewCar& car);
std::string Take(SceneObject& car, int32_t price); // one that stands in the world, as it is
void Remove(std::string_view id);                  // with all that only this car needed

}

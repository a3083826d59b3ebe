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
bool Has(std::string_view id);
int32_t EverAdded();
bool HasOwnedModel(int32_t carId); // now or at any time before

int32_t ModelOf(std::string_view id); // -1 when no car has such an id

std::string NextId(int32_t carId); // of the next car, if it is of that model

// Both return its id. Take is for a car that stands in the world, as it is; it throws when the player has
// that car already, so that whoever has just charged him takes his payment back.
std::string Add(const NewCar& car);
std::string Take(SceneObject& car, int32_t price);

void Remove(std::string_view id); // with all that only this car needed
void Unlist(std::string_view id); // only from the list

}

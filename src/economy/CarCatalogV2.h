// The car models of the second economy: what they are called, what they cost and who may offer them.
#pragma once

#include "economy/MarketLocation.h"
#include "economy/TierV2.h"

#include <cstdint>
#include <memory_resource>
#include <string>
#include <string_view>
#include <vector>

namespace Economy {

struct CarModelDefV2 {
    int32_t slot = 0; // place in the catalogue, from 1
    std::string id;   // lower-case words joined by "_"
    std::string displayName;
    int32_t year = 0;
    int32_t max = 0; // coins for a car in perfect condition
    TierV2 tier = TierV2::A;
    int32_t tuningClass = 0;
    int32_t collectionGems = 0; // for the first one sold
    bool optional = false;      // has no drivable car
    bool canRepaint = true;
    int32_t ourCarId = -1; // the `CarId` of the drivable car, or -1

    int32_t Min() const { return max / 2; }
    bool Usable() const { return ourCarId >= 0; }
};

// Cars on offer point to their model's row, so a catalogue mustn't grow or shrink while they exist.
namespace CarCatalogV2 {

std::vector<CarModelDefV2> CreateDefault();

bool AllowedAt(const CarModelDefV2& def, MarketLocation loc);

// The first row that matches, or null.
const CarModelDefV2* FindById(const std::vector<CarModelDefV2>& catalog, std::string_view id);
const CarModelDefV2* FindByCarId(const std::vector<CarModelDefV2>& catalog, int32_t carId);
const CarModelDefV2* FindBySlot(const std::vector<CarModelDefV2>& catalog, int32_t slot);

// The models that can stand in the world as a car.
std::pmr::vector<const CarModelDefV2*>
UsableModels(const std::vector<CarModelDefV2>& catalog,
             std::pmr::memory_resource* memory = std::pmr::get_default_resource());

// Changes fields of models from {"model id": {"max": 20000, "tier": "B"}} and returns what it refused.
std::vector<std::string> ApplyOverrides(std::vector<CarModelDefV2>& catalog, std::string_view json);

}

}

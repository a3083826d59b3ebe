// What the tuning garage sells on pages that work alike: one row for each kind, in PartKind.cpp.
//
// A new kind is a row there, a price list on the cars, and a page in panels/tuning.xml with a PartShop.
#pragma once

#include "engine/ui/Sprite.h"
#include "state/cars/CarKeys.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Hearthforge {

class CarCustomization;

struct PartKind {
    static std::span<const PartKind> All();
    static const PartKind& Of(std::string_view item); // throws when there is none
    static constexpr int32_t None = -1;               // of its parts

    const char* category; // of a payment in reports
    const char* item;     // there, and in panels
    const char* done;     // said when it is bought
    const char* view;     // of the garage's camera

    // By their numbers; without any only a FreeChoice is sold.
    struct Part {
        std::string name;
        int32_t price = 0;
    };
    std::vector<Part> (*Parts)(const CarCustomization& car) = nullptr;
    SpritePtr (*Picture)(const CarCustomization& car, int32_t part) = nullptr;
    bool (*TryOn)(CarCustomization& car, int32_t part) = nullptr; // false: the car has no place for it
    const CarKey<int32_t>* fitted = nullptr;
    const CarPartKey* bought = nullptr;
    std::optional<int32_t> standard; // marked on a car whose owner has never chosen; none: no row is
    bool canBeNone = true;

    int32_t (*ChoicePrice)(const CarCustomization& car) = nullptr; // of a FreeChoice; none: it is free

    bool lengthensWait = true;
    bool isReported = true; // with the visit
    bool isToldAfterAdvert = true;
};

}

// What each service and each part has added to the value of an owned car, in the first economy's coins.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

class SceneObject;

namespace AddedValue {

enum Reason : size_t {
    Repair,
    Clean,
    Polish,
    PaintAndRust,
    Fuel,
    BodyPaint,
    Print,
    Wheels,
    Sticker,
    Engine,
    Brakes,
    Interior,
    Suspension,
    Spoiler,
    TowingHook,
    Hood,
    FrontLip,
    SideSkirts,
    RoofTop,
    Reasons
};

// Whoever lists the car counts a spoiler that was taken off again; whoever looks at it doesn't.
enum class RemovedSpoiler { Counts, CountsNot };

// `price` is that of the car without them.
std::array<int32_t, Reasons> Of(const SceneObject& car, int32_t price,
                                RemovedSpoiler removed = RemovedSpoiler::CountsNot);

// The price of an owned car and all that was added to it: what its owner can be sure of.
int32_t WorthOf(const SceneObject& car);

}

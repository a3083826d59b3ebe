// A purchase, a sale or any other payment, written whole or not at all:
//
//     AllOrNothing purchase;
//     Prefs::SetInt("Money", money - price);
//     GiveCar();
//     purchase.Keep();
//
// Without Keep, so also when a step throws, every key gets back the value it had. One that is kept inside
// another still goes back with the outer one. It belongs to one call: a routine ends it before it waits.
#pragma once

#include "engine/prefs/Prefs.h"

class AllOrNothing {
public:
    explicit AllOrNothing(PrefStore& store = Prefs::Store());
    ~AllOrNothing();
    AllOrNothing(const AllOrNothing&) = delete;
    AllOrNothing& operator=(const AllOrNothing&) = delete;

    void Keep() { isKept = true; }

private:
    PrefStore& store;
    size_t firstWrite;
    bool isKept = false;
};

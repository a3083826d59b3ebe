// Whom the player can hire in the second economy: one row for each, in WorkerKind.cpp.
//
// A new one is a value here and a row there; his pay in the economy's profile, a figure of his name in
// EconomyV2/WorkerNpcs, a product in the store, and what he does of his own accord in WorkersV2Runner.
#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace Economy {
struct WorkerValues;
}

namespace WorkersV2 {

enum class Worker : int32_t { Seller, Washer, Driver, Count };

struct WorkerKind {
    static std::span<const WorkerKind> All();
    static const WorkerKind& Of(Worker worker) { return All()[size_t(worker)]; }

    Worker worker;
    const char* name; // of his keys and his figure, and in reports
    const char *roleTerm, *role;
    const char *titleTerm, *title;
    const char *textTerm, *text;
    const char* textForGood;
    std::string_view product; // in the store: him for good
    int32_t (*DayGems)(const Economy::WorkerValues& values);
    std::string (*Missing)(); // what he needs first, as the player is told; empty: nothing
    Vec3 place;               // from the office's door, to its right and its front
};

}

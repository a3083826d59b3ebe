// The second economy's vouchers, which pay for services in place of coins. Dear ones take several.
#pragma once

#include "engine/core/Ref.h"
#include "startup/Analytics/EconReason.h"
#include "store/FreeKind.h"

#include <optional>
#include <string_view>

class SceneObject;

namespace VouchersV2 {

enum class Kind : int32_t { Repair, Paint, Wash };

extern Ref<SceneObject> PopupCar; // the car that the popup of free services is about

std::string_view Key(Kind kind); // under which the save counts them
int32_t Count(Kind kind);
int32_t Needed(const SceneObject* car, Kind kind);
void Add(Kind kind, int32_t n, const EconReason& reason);
bool TryUse(Kind kind, int32_t n, const EconReason& reason); // false: too few, and none is taken

std::optional<Kind> From(FreeKind pass); // what stands for the first economy's pass

}

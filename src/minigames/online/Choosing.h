// Lists through which one goes with two buttons, round and round.
#pragma once

#include "engine/core/Ref.h"

#include <functional>
#include <string>
#include <vector>

class Button;

namespace Choosing {

inline int32_t Next(int32_t index, size_t count, int32_t step)
{
    const auto size = int32_t(count);
    return size > 0 ? (index + step + size) % size : 0;
}

void Bind(const Ref<Button>& next, const Ref<Button>& previous, const std::function<void(int32_t)>& choose);

// The region that was played in last, in a list of them, and a new one: the line begins anew.
int32_t StoredRegion(const std::vector<std::string>& regions);
void UseRegion(const std::vector<std::string>& regions, int32_t index);

}

// The layers of scene objects by name, for rays, cameras and lamps that mean only some of them.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace Layers {

inline constexpr int Default = 0;
inline constexpr int IgnoredByRays = 2; // "Ignore Raycast": rays meet it only when they name it
inline constexpr int Interface = 5;     // "UI"

inline constexpr uint32_t All = ~0u;
inline constexpr uint32_t ForRays = ~(1u << IgnoredByRays);

int Named(std::string_view name); // a new name gets the next free number; there are 32
const std::string& NameOf(int layer);
uint32_t Mask(std::initializer_list<std::string_view> names);

}

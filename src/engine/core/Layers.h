// The layers of scene objects, for rays, cameras and lamps that mean only some of them. There are 32; the
// catalogue of the game's content names those that aren't the engine's own.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace Layers {

inline constexpr int Default = 0;
inline constexpr int IgnoredByRays = 2; // "Ignore Raycast": rays meet it only when they name it
inline constexpr int Soft = 3;          // "Soft": bodies go through it, walkers and rays don't
inline constexpr int Interface = 5;     // "UI"

inline constexpr uint32_t All = ~0u;
inline constexpr uint32_t ForRays = ~(1u << IgnoredByRays);
inline constexpr uint32_t ForBodies = ForRays & ~(1u << Soft); // what can stop or carry them

void Define(int number, std::string_view name); // throws when it isn't from 0 to 31
int Named(std::string_view name);               // throws when there is none
const std::string& NameOf(int layer);
uint32_t Mask(std::initializer_list<std::string_view> names);

}

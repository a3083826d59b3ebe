#include "engine/core/Layers.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace {

std::array<std::string, 32>& Names()
{
    static std::array<std::string, 32> names = [] {
        std::array<std::string, 32> known;
        known[Layers::Default] = "Default";
        known[Layers::IgnoredByRays] = "Ignore Raycast";
        known[Layers::Interface] = "UI";
        return known;
    }();
    return names;
}

}

int Layers::Named(std::string_view name)
{
    if (name.empty())
        return Default;
    auto place = std::ranges::find(Names(), name);
    if (place == Names().end()) {
        place = std::ranges::find(Names(), "");
        if (place == Names().end())
            throw std::length_error("there is no room for another layer: " + std::string(name));
        *place = name;
    }
    return int(place - Names().begin());
}

const std::string& Layers::NameOf(int layer)
{
    return Names().at(size_t(layer));
}

uint32_t Layers::Mask(std::initializer_list<std::string_view> names)
{
    uint32_t mask = 0;
    for (const std::string_view name : names)
        mask |= 1u << Named(name);
    return mask;
}

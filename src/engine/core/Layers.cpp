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
        known[Layers::Soft] = "Soft";
        known[Layers::Interface] = "UI";
        return known;
    }();
    return names;
}

}

void Layers::Define(int number, std::string_view name)
{
    if (number < 0 || number >= int(Names().size()))
        throw std::out_of_range("layer " + std::string(name) + " needs a number from 0 to 31");
    Names()[size_t(number)] = name;
}

int Layers::Named(std::string_view name)
{
    const auto place = std::ranges::find(Names(), name);
    if (name.empty() || place == Names().end())
        throw std::invalid_argument("there is no layer \"" + std::string(name) + "\"");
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

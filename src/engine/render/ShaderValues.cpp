/*
 * Gives each name a small number once and keeps the values that shaders share. A property's number
 * is its index in the list of names and in the globals alike, so reading a global needs no search
 * by name. Keywords have their own list and get a bit each. Numbers and bits follow the order of
 * first use, so they hold for one run only.
 */
#include "engine/render/ShaderValues.h"

#include <algorithm>
#include <deque>
#include <stdexcept>
#include <unordered_map>
#include <vector>

namespace {

struct PropertyNames {
    // The empty name takes 0, the number of a default PropertyId.
    std::unordered_map<std::string, uint16_t> numbers{{"", 0}};
    std::deque<std::string> names{""};
};

PropertyNames& Properties() // made on first use: ids are static objects all over the game
{
    static PropertyNames properties;
    return properties;
}

}

PropertyId::PropertyId(std::string_view name)
{
    PropertyNames& properties = Properties();
    // A new name gets the count of names before it, which is its index once it is appended: the
    // first real one gets 1.
    const auto [found, isNew] =
        properties.numbers.try_emplace(std::string(name), uint16_t(properties.names.size()));
    if (isNew)
        properties.names.emplace_back(name);
    number = found->second;
}

const std::string& PropertyId::Name() const
{
    return Properties().names[number];
}

KeywordSet Keyword(std::string_view name)
{
    static std::vector<std::string> names;
    const auto found = std::ranges::find(names, name);
    const size_t index = size_t(found - names.begin());
    if (found == names.end()) {
        if (names.size() == 32)
            throw std::length_error("no room for the shader keyword " + std::string(name));
        names.emplace_back(name);
    }
    // The third keyword ever asked for has index 2 and so the bit 4.
    return KeywordSet(1) << index;
}

namespace ShaderGlobals {

static std::deque<Global> globals;
static KeywordSet keywords;

static Global& At(PropertyId name)
{
    // Growing a deque at its end leaves references to its elements valid, so what Get returned
    // earlier still holds.
    if (name.Number() >= globals.size())
        globals.resize(name.Number() + size_t(1));
    return globals[name.Number()];
}

void SetVector(PropertyId name, const Vec4& value)
{
    Global& global = At(name);
    // An equal value leaves the version as it is, so whoever compares versions sees no change.
    if (global.vector != value) {
        global.vector = value;
        ++global.version;
    }
}

void SetFloat(PropertyId name, float value)
{
    SetVector(name, {value, 0, 0, 0});
}
void SetTexture(PropertyId name, std::shared_ptr<Texture> texture)
{
    At(name).texture = std::move(texture);
}
void SetKeyword(KeywordSet keyword, bool on)
{
    keywords = on ? keywords | keyword : keywords & ~keyword;
}

const Global& Get(PropertyId name)
{
    return At(name);
}
KeywordSet Keywords()
{
    return keywords;
}

}

// The named values that shaders read: each name becomes a small number once, and global values are set here.
#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

class Texture;

class PropertyId {
public:
    PropertyId() = default;
    explicit PropertyId(std::string_view name);
    const std::string& Name() const;
    uint16_t Number() const { return number; }
    auto operator<=>(const PropertyId&) const = default;

private:
    uint16_t number = 0;
};

// Switches that make another program of a shader; a set of at most 32 in the whole game.
using KeywordSet = uint32_t;
KeywordSet Keyword(std::string_view name);

// Values that every shader sees which declares a uniform of that name.
namespace ShaderGlobals {

void SetVector(PropertyId name, const Vec4& value);
void SetFloat(PropertyId name, float value);
void SetTexture(PropertyId name, std::shared_ptr<Texture> texture);
void SetKeyword(KeywordSet keyword, bool on);

struct Global {
    Vec4 vector{0, 0, 0, 0};
    uint32_t version = 1; // of the vector
    std::shared_ptr<Texture> texture;
};
const Global& Get(PropertyId name);
KeywordSet Keywords();

}

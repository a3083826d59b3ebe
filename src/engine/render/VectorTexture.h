// Vectors that are too many to travel with each instance, in a texture: bones, and the values of rich
// materials.
#pragma once

#include "engine/render/ShaderValues.h"
#include "engine/render/Texture.h"

#include <algorithm>
#include <span>
#include <vector>

class VectorTexture {
public:
    static constexpr int Width = 768; // whole bones of three vectors; Common.glsl reads them so

    explicit VectorTexture(std::string_view nameInShaders) : name(nameInShaders) {}

    void Clear() { used = 0; }
    uint32_t Count() const { return uint32_t(used); }
    void Add(std::span<const Vec4> more) { std::ranges::copy(more, Add(more.size()).begin()); }
    std::span<Vec4> Add(size_t count); // to be filled
    void Upload();
    void Show() const; // to all shaders

private:
    PropertyId name;
    std::vector<Vec4> vectors; // whole rows of the texture
    size_t used = 0;
    std::shared_ptr<Texture> texture;
};

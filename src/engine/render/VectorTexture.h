// Vectors that are too many to travel with each instance, in a texture: bones, and the values of rich
// materials.
#pragma once

#include "engine/render/ShaderValues.h"
#include "engine/render/Texture.h"

#include <span>
#include <vector>

class VectorTexture {
public:
    static constexpr int Width = 768; // whole bones of three vectors; Common.glsl reads them so

    explicit VectorTexture(std::string_view nameInShaders) : name(nameInShaders) {}

    void Clear() { vectors.clear(); }
    uint32_t Count() const { return uint32_t(vectors.size()); }
    void Add(std::span<const Vec4> more) { vectors.insert(vectors.end(), more.begin(), more.end()); }
    void Upload();
    void Show() const; // to all shaders

private:
    PropertyId name;
    std::vector<Vec4> vectors;
    std::shared_ptr<Texture> texture;
};

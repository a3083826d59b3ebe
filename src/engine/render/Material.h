// What a surface looks like: a shader with colours, numbers, textures and keywords under their names.
//
// Materials are shared. An object that changes its own gets a copy first, which keeps the name; since numbers
// travel with each instance, copies that differ only in those are still drawn together.
#pragma once

#include "engine/render/Shader.h"

#include <span>
#include <vector>

// Puts a value, as authored, where the shader finds it among an instance's vectors.
void PackValue(const Shader::ValueSlot& slot, const Vec4& value, std::span<Vec4> vectors);

// Named numbers, as authored. A renderer may have some of its own that go over its materials'.
class MaterialValues {
public:
    void SetColor(PropertyId name, const Color& color)
    {
        SetVector(name, {color.r, color.g, color.b, color.a});
    }
    void SetVector(PropertyId name, const Vec4& value);
    void SetFloat(PropertyId name, float value) { SetVector(name, {value, 0, 0, 0}); }
    const Vec4* Find(PropertyId name) const;
    void Clear() { entries.clear(); }
    bool IsEmpty() const { return entries.empty(); }

    // Writes those that the shader knows over an instance's vectors.
    void Pack(const Shader& shader, std::span<Vec4> vectors) const;

private:
    struct Entry {
        PropertyId name;
        Vec4 value;
    };
    std::vector<Entry> entries;
};

class Material {
public:
    // From assets/materials/<name>.xml. One that is missing or broken is reported and shows a magenta
    // checker.
    static const std::shared_ptr<Material>& Find(std::string_view name);

    Material(std::string materialName, Shader& materialShader);

    const std::string& Name() const { return name; }
    Shader& GetShader() const { return *shader; }
    void SetShader(Shader& newShader); // values, textures and keywords stay

    bool Has(PropertyId property) const; // whether the shader knows it
    Color GetColor(PropertyId property) const;
    Vec4 GetVector(PropertyId property) const;
    float GetFloat(PropertyId property) const { return GetVector(property).x; }
    std::shared_ptr<Texture> GetTexture(PropertyId property) const;
    bool IsOn(KeywordSet keyword) const { return (keywords & keyword) != 0; }

    void SetColor(PropertyId property, const Color& color)
    {
        SetVector(property, {color.r, color.g, color.b, color.a});
    }
    void SetVector(PropertyId property, const Vec4& value);
    void SetFloat(PropertyId property, float value) { SetVector(property, {value, 0, 0, 0}); }
    void SetTexture(PropertyId property, std::shared_ptr<Texture> texture);
    void SetKeyword(KeywordSet keyword, bool on);

    // For drawing: its values as shaders have them, and a number that is equal where shader, keywords and
    // textures are.
    std::span<const Vec4> Packed() const;
    uint64_t Look() const;
    KeywordSet Keywords() const { return keywords; }
    void BindTextures() const;

private:
    void Prepare() const;

    struct TextureEntry {
        PropertyId name;
        std::shared_ptr<Texture> texture;
    };
    std::string name;
    Shader* shader;
    KeywordSet keywords = 0;
    MaterialValues values;
    std::vector<TextureEntry> textures;

    mutable bool isPrepared = false;
    mutable uint64_t look = 0;
    mutable std::vector<Vec4> packed;
};

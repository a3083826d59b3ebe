/*
 * Holds named values as they were authored and turns them into what shaders read. Find loads a
 * material from XML once and keeps it under its name. Setters only store and mark the material as
 * unprepared; the next Packed or Look runs Prepare, which lays out the values and computes the
 * number that tells looks apart. BindTextures needs no preparing and reads the texture entries
 * directly.
 */
#include "engine/render/Material.h"

#include "engine/content/Content.h"
#include "engine/content/Problems.h"
#include "engine/content/XmlFile.h"
#include "engine/core/ValueTypes.h"
#include "engine/render/Srgb.h"

#include <algorithm>
#include <filesystem>
#include <unordered_map>

void MaterialValues::SetVector(PropertyId name, const Vec4& value)
{
    for (Entry& entry : entries)
        if (entry.name == name) {
            entry.value = value;
            return;
        }
    entries.push_back({name, value});
}

const Vec4* MaterialValues::Find(PropertyId name) const
{
    for (const Entry& entry : entries)
        if (entry.name == name)
            return &entry.value;
    return nullptr;
}

// A float fills just one component, so several can share a vector, while colours and vectors take
// a whole one. Colours turn from sRGB to linear here and nowhere earlier, so the getters still
// return them as authored.
void PackValue(const Shader::ValueSlot& slot, const Vec4& value, std::span<Vec4> vectors)
{
    Vec4& vector = vectors[slot.vector];
    if (slot.type == Shader::ValueSlot::Type::Float)
        vector[slot.component] = value.x;
    else if (slot.type == Shader::ValueSlot::Type::Color)
        vector = Srgb::ToLinear(Color{value.x, value.y, value.z, value.w});
    else
        vector = value;
}

// Names that the shader doesn't know are passed over but stay stored, so they count again after a
// change to a shader that has them.
void MaterialValues::Pack(const Shader& shader, std::span<Vec4> vectors) const
{
    for (const Entry& entry : entries)
        if (const Shader::ValueSlot* slot = shader.FindValue(entry.name))
            PackValue(*slot, entry.value, vectors);
}

// The shader decides how the text is read, so it must be set on the material before. False means
// an unknown name or text that doesn't fit the slot's type, and ReadMaterial then refuses the
// file.
static bool ReadProperty(Material& material, const char* name, std::string_view text)
{
    const PropertyId property(name);
    if (property == PropertyId("keywords")) {
        material.SetKeyword(Keyword(text), true);
        return true;
    }
    for (const Shader::TextureSlot& slot : material.GetShader().Textures())
        if (slot.name == property) {
            material.SetTexture(property,
                                Texture::Load(fmt::format("assets/{}", text), {.content = slot.content}));
            return true;
        }
    // Null for an unknown name, which fails every branch below.
    const Shader::ValueSlot* slot = material.GetShader().FindValue(property);
    Color color;
    Vec4 vector(0);
    if (slot && slot->type == Shader::ValueSlot::Type::Color && ValueFromText(color, text))
        material.SetColor(property, color);
    else if (slot && slot->type == Shader::ValueSlot::Type::Vector && ValueFromText(vector, text))
        material.SetVector(property, vector);
    else if (slot && slot->type == Shader::ValueSlot::Type::Float && ValueFromText(vector.x, text))
        material.SetFloat(property, vector.x);
    else
        return false;
    return true;
}

// <Material shader="Surface" _BaseColor="#2B2C2E" _Smoothness="0.15" _BaseMap="textures/brick.png"/>
static std::shared_ptr<Material> ReadMaterial(const AssetFile& file)
{
    const XmlFile xml(file.file);
    const pugi::xml_node top = xml.Top();
    Shader* shader = Shader::Find(top.attribute("shader").value());
    if (!shader)
        Refuse("{}: there is no shader \"{}\"", xml.PlaceOf(top), top.attribute("shader").value());

    // The name is the file's without folder or extension: "brick" for "materials/brick.xml".
    auto material = std::make_shared<Material>(std::filesystem::path(file.file).stem().string(), *shader);
    for (const pugi::xml_attribute& attribute : top.attributes())
        if (attribute.name() != std::string_view("shader") &&
            !ReadProperty(*material, attribute.name(), attribute.value()))
            Refuse("{}: {} can't be \"{}\"", xml.PlaceOf(top, attribute), attribute.name(),
                   attribute.value());
    return material;
}

static const AssetLoader<Material>
    loader({.name = "material", .folders = {"materials"}, .extensions = {".xml"}, .readsOnMainThread = true},
           &ReadMaterial);

const std::shared_ptr<Material>& Material::Find(std::string_view name)
{
    static std::unordered_map<std::string, std::shared_ptr<Material>> materials;
    // Makes an empty entry for a new name. References into this map survive later insertions, so
    // the returned one stays good as the map grows.
    std::shared_ptr<Material>& material = materials[std::string(name)];
    if (!material)
        material = Content::Load<Material>(name);
    // The substitute is kept in the map too, so a missing material is reported once and not on
    // every call.
    if (!material) {
        Problems::Add(fmt::format("there is no material \"{}\"", name));
        material = std::make_shared<Material>(std::string(name), Shader::StandIn());
    }
    return material;
}

Material::Material(std::string materialName, Shader& materialShader)
    : name(std::move(materialName)), shader(&materialShader)
{
}

// Both the layout of the packed values and the look depend on the shader, so they have to be
// computed again.
void Material::SetShader(Shader& newShader)
{
    shader = &newShader;
    isPrepared = false;
}

bool Material::Has(PropertyId property) const
{
    return shader->FindValue(property) ||
           std::any_of(shader->Textures().begin(), shader->Textures().end(),
                       [property](const Shader::TextureSlot& slot) { return slot.name == property; });
}

// A value that was set wins, then the shader's fallback, then zeros for a name neither knows.
Vec4 Material::GetVector(PropertyId property) const
{
    if (const Vec4* value = values.Find(property))
        return *value;
    const Shader::ValueSlot* slot = shader->FindValue(property);
    return slot ? slot->fallback : Vec4(0);
}

Color Material::GetColor(PropertyId property) const
{
    const Vec4 value = GetVector(property);
    return {value.x, value.y, value.z, value.w};
}

// Null if none was set; the slot's fallback comes in only when binding.
std::shared_ptr<Texture> Material::GetTexture(PropertyId property) const
{
    for (const TextureEntry& entry : textures)
        if (entry.name == property)
            return entry.texture;
    return nullptr;
}

void Material::SetVector(PropertyId property, const Vec4& value)
{
    values.SetVector(property, value);
    isPrepared = false;
}

void Material::SetTexture(PropertyId property, std::shared_ptr<Texture> texture)
{
    isPrepared = false;
    for (TextureEntry& entry : textures)
        if (entry.name == property) {
            entry.texture = std::move(texture);
            return;
        }
    textures.push_back({property, std::move(texture)});
}

void Material::SetKeyword(KeywordSet keyword, bool on)
{
    // Sets or clears the given bits and leaves the others: 0101 with 0010 on becomes 0111.
    keywords = on ? keywords | keyword : keywords & ~keyword;
    isPrepared = false;
}

// Const, since it only refreshes the mutable results that the setters made stale.
void Material::Prepare() const
{
    packed.assign(size_t(shader->ValueCount()), Vec4(0));
    // Fallbacks go in first and the material's own values over them; the other way round would
    // wipe out what was set.
    for (const Shader::ValueSlot& slot : shader->Values())
        PackValue(slot, slot.fallback, packed);
    values.Pack(*shader, packed);

    look = keywords;
    // Multiplying before each addition makes the order count, so the same two textures in swapped
    // slots give another number. A slot without a texture adds zero.
    for (const Shader::TextureSlot& slot : shader->Textures())
        look = look * 0x9E3779B97F4A7C15u +
               uint64_t(reinterpret_cast<uintptr_t>(GetTexture(slot.name).get()) >> 4);
    // The shader's number takes the top 16 bits; the hash, with its own top folded in, keeps the
    // lower 48. Shader 3 thus gives 0003 and twelve more hexadecimal digits, and looks of one
    // shader lie next to each other in order.
    look = uint64_t(shader->Number()) << 48 | (look ^ look >> 48) << 16 >> 16;
    isPrepared = true;
}

// The span points into this material, so use it before a setter and the next Prepare rewrite the
// values.
std::span<const Vec4> Material::Packed() const
{
    if (!isPrepared)
        Prepare();
    return packed;
}

uint64_t Material::Look() const
{
    if (!isPrepared)
        Prepare();
    return look;
}

void Material::BindTextures() const
{
    int unit = 0;
    for (const Shader::TextureSlot& slot : shader->Textures()) {
        const Texture* own = nullptr;
        for (const TextureEntry& entry : textures)
            if (entry.name == slot.name)
                own = entry.texture.get();
        // Units count up with the shader's slots, and every slot gets a texture, its fallback if
        // need be, so that no unit keeps one from the material drawn before.
        Gpu::BindTexture(unit++, (own ? own : slot.fallback->get())->Object());
    }
}

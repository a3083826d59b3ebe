/*
 * Shares materials between objects until one asks for its own. The second list remembers which
 * copies belong here, so Own copies a slot's material once and returns the same copy afterwards.
 * Copying the slots copies those materials again and leaves the rest shared.
 */
#include "engine/render/MaterialSlots.h"

#include <algorithm>

MaterialSlots::MaterialSlots(std::vector<std::shared_ptr<Material>> list) : materials(std::move(list)) {}

MaterialSlots::MaterialSlots(const MaterialSlots& other)
{
    *this = other;
}

MaterialSlots& MaterialSlots::operator=(const MaterialSlots& other)
{
    // Otherwise clearing the list of copies would empty the very one searched below.
    if (this == &other)
        return *this;
    materials = other.materials;
    own.clear();
    for (size_t slot = 0; slot < materials.size(); ++slot)
        if (std::ranges::find(other.own, materials[slot]) != other.own.end())
            Own(slot);
    return *this;
}

void MaterialSlots::Set(size_t slot, std::shared_ptr<Material> material)
{
    // Only ever grows.
    materials.resize(std::max(materials.size(), slot + 1));
    materials[slot] = std::move(material);
}

const std::shared_ptr<Material>& MaterialSlots::Own(size_t slot)
{
    // Throws for a slot that doesn't exist; an empty slot stays empty.
    std::shared_ptr<Material>& material = materials.at(slot);
    if (material && std::ranges::find(own, material) == own.end()) {
        material = std::make_shared<Material>(*material);
        own.push_back(material);
    }
    return material;
}

bool ValueFromText(MaterialSlots& slots, std::string_view text)
{
    std::vector<std::shared_ptr<Material>> materials;
    while (!text.empty()) {
        const size_t end = std::min(text.find(' '), text.size());
        // Blanks in a row give an empty name, which is skipped.
        if (end > 0)
            materials.push_back(Material::Find(text.substr(0, end)));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    slots = MaterialSlots(std::move(materials));
    return true;
}

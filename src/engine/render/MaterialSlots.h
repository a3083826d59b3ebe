// The materials that an object is drawn with, one for each part of its mesh.
//
// They are shared with other objects until this one asks for its own: the first time makes a copy that keeps
// the name. An object's clone gets copies of those in turn, so that painting one car never paints another.
#pragma once

#include "engine/render/Material.h"

class MaterialSlots {
public:
    MaterialSlots() = default;
    MaterialSlots(std::vector<std::shared_ptr<Material>> materials); // NOLINT: a list is what this is
    MaterialSlots(const MaterialSlots& other);
    MaterialSlots& operator=(const MaterialSlots& other);

    size_t Count() const { return materials.size(); }
    const std::vector<std::shared_ptr<Material>>& All() const { return materials; }
    const std::shared_ptr<Material>& At(size_t slot) const { return materials[slot]; }

    // Shared with others from now on. Slots up to a new one are empty.
    void Set(size_t slot, std::shared_ptr<Material> material);
    const std::shared_ptr<Material>& Own(size_t slot);

private:
    std::vector<std::shared_ptr<Material>> materials;
    std::vector<std::shared_ptr<Material>> own; // copies that belong to this object, in a slot or put aside
};

bool ValueFromText(MaterialSlots& slots, std::string_view text); // names with blanks between

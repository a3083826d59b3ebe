#include "engine/core/Ref.h"

#include <vector>

constinit RefTable::Slot RefTable::slots[Capacity] = {};

namespace {

uint32_t usedSlots = 1; // the first one is none
std::vector<uint32_t>& FreeSlots()
{
    static std::vector<uint32_t> slots;
    return slots;
}

}

Referable::Referable()
{
    if (FreeSlots().empty()) {
        if (usedSlots == RefTable::Capacity)
            throw std::length_error("too many scene objects and components");
        id.slot = usedSlots++;
        RefTable::slots[id.slot].generation = 1;
    } else {
        id.slot = FreeSlots().back();
        FreeSlots().pop_back();
    }
    id.generation = RefTable::slots[id.slot].generation;
    RefTable::slots[id.slot].object = this;
}

Referable::~Referable()
{
    ForgetReferences();
}

void Referable::ForgetReferences()
{
    if (id.slot == 0)
        return;
    RefTable::Slot& slot = RefTable::slots[id.slot];
    slot.object = nullptr;
    if (++slot.generation != 0) // a slot whose generations are used up is never given again
        FreeSlots().push_back(id.slot);
    id = RefId();
}

MissingObject::MissingObject() : std::runtime_error("a reference leads to nothing") {}

void RefTable::ThrowMissing()
{
    throw MissingObject();
}

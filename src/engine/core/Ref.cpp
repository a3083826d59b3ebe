#include "engine/core/Ref.h"

#include "engine/core/Kind.h"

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

// "const Kind &KindOf() [T = Hearthforge::Wallet]"
void ThrowNotRegistered(const char* function)
{
    std::string name = function;
    name = name.substr(name.find("T = ") + 4);
    name.pop_back();
    throw std::logic_error(name + " has no KIND in its .cpp");
}

void RefTable::ThrowMissing(const Kind* wanted)
{
    throw MissingObject("a reference leads to no " + std::string(wanted ? wanted->ShortName() : "object"));
}

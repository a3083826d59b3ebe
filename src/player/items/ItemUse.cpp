#include "player/items/ItemUse.h"

#include "player/items/ItemScript.h"

#include <array>
#include <stdexcept>

namespace Hearthforge {

// Made when the first kind is listed, whichever file that is in.
static std::array<ItemUse::Action, size_t(ItemType::Homeless) + 1>& Actions()
{
    static std::array<ItemUse::Action, size_t(ItemType::Homeless) + 1> actions{};
    return actions;
}

ItemUse::ItemUse(ItemType type, Action action)
{
    ItemUse::Action& listed = Actions().at(size_t(type));
    if (listed)
        throw std::logic_error("two uses for one kind of thing");
    listed = action;
}

ItemUse::Action ItemUse::Of(ItemType type)
{
    return Actions().at(size_t(type));
}

}

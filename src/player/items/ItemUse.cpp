#include "player/items/ItemUse.h"

#include <map>
#include <stdexcept>

namespace Hearthforge {

// Made when the first kind is listed, whichever file that is in.
static std::map<ItemType, ItemUse::Action>& Actions()
{
    static std::map<ItemType, ItemUse::Action> actions;
    return actions;
}

ItemUse::ItemUse(ItemType type, Action action)
{
    if (!Actions().try_emplace(type, action).second)
        throw std::logic_error("two uses for one kind of thing");
}

ItemUse::Action ItemUse::Of(ItemType type)
{
    const auto found = Actions().find(type);
    return found == Actions().end() ? nullptr : found->second;
}

}

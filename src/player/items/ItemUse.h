// What the use of each kind of thing does. Every subsystem lists its own kinds, in its own .cpp:
//
//     static const ItemUse doors(ItemType::Door, [](ItemScript& item) { item.Get<DoorScript>()->TryToOpen();
//     });
//
// Whether the player may use a thing at all is settled before, by ItemRefusals. A kind that nobody has listed
// does nothing.
#pragma once

#include <cstdint>

namespace Hearthforge {

class ItemScript;
enum class ItemType : int32_t;

class ItemUse {
public:
    using Action = void (*)(ItemScript& item);

    ItemUse(ItemType type, Action action);
    static Action Of(ItemType type); // none: nothing happens
};

}

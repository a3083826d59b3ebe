// Why the player can't use a thing just now. All such rules stand together here, so that what a thing does
// needn't ask again.
#pragma once

#include <optional>
#include <string>

namespace Hearthforge {

class ItemScript;

struct ItemRefusal {
    std::string message;      // none: it is refused in silence
    bool keepsPrompt = false; // nothing has happened at all

    static std::optional<ItemRefusal> Of(const ItemScript& item); // none: it can be used
};

}

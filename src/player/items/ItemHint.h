// What the prompt says below the name of a thing, where the name alone isn't enough.
#pragma once

#include <string>

namespace Hearthforge {

class ItemScript;

std::string HintFor(const ItemScript& item);

}

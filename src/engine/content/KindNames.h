// The kinds under the names that templates use: "Hearthforge.GameCanvas", or "GameCanvas" where no other kind
// has that short name.
#pragma once

#include <string_view>

class Kind;

const Kind& KindNamed(std::string_view name);     // throws when there is none, or more than one
const Kind* FindKindNamed(std::string_view name); // none then

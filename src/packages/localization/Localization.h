// Texts in the language of the game, by terms.
#pragma once

#include <string>
#include <string_view>

namespace Localization {

const std::string& Text(std::string_view term); // empty: it has none

}

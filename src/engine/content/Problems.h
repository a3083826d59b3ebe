// What is wrong with the game's content, each fault with file and line: logged when it is found, and kept for
// the content check. The same fault is reported once.
#pragma once

#include <fmt/core.h>

#include <stdexcept>
#include <string>
#include <vector>

namespace Problems {

void Add(const std::string& text);
const std::vector<std::string>& All();

}

// Ends the reading of one value or element; whoever reads the file adds the place.
template <class... Arguments>
[[noreturn]] void Refuse(fmt::format_string<Arguments...> reason, Arguments&&... arguments)
{
    throw std::runtime_error(fmt::format(reason, std::forward<Arguments>(arguments)...));
}

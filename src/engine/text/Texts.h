// The game's texts in the player's language, from assets/texts/<language>.po.
//
//     Texts::Get("V2_Workers", "WORKERS")     a code with its English
//     Texts::GetOrTerm("Auction Finished!")   a sentence that is its own term
//
// The chosen language is kept in the preferences. Main thread only.
#pragma once

#include "engine/core/Event.h"

#include <string>
#include <string_view>
#include <vector>

namespace Texts {

std::string Get(std::string_view term, std::string_view fallback = ""); // the fallback: without a translation
const std::string* Find(std::string_view term); // none without one; until the language changes
std::string GetOrTerm(std::string_view term);
std::string Fill(std::string text, std::string_view value, int place = 0); // where "{0}" stands

const std::string& Language(); // "English" until another is chosen
std::vector<std::string> Languages();
bool IsLanguageChosen();
bool SetLanguage(std::string_view name); // false when there is no such language
Event<>& LanguageChanged();

}

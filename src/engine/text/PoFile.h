// Translations in gettext's PO format, so that translators can use the tools they know.
//
// A term is the English sentence that the code shows. Where the code uses a short code, the entry has that as
// its context, and its English as the id:
//
//     msgctxt "fuel1"
//     msgid "Your tank is full already."
//     msgstr "Dein Tank ist schon voll."
//
// Entries without a translation and those marked as fuzzy read as missing. Plural forms aren't supported.
#pragma once

#include "engine/core/TextMap.h"

#include <string>
#include <string_view>
#include <vector>

struct PoFile {
    TextMap<std::string> texts;      // by term
    std::vector<std::string> errors; // "German.po:12: ..."; an entry with an error is left out
};

PoFile ReadPoFile(std::string_view content, std::string_view name);

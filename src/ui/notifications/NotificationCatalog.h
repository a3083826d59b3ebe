// Short titles and icons for the game's messages, found by the message's text in English or as it was
// translated.
#pragma once

#include "ui/notifications/NotificationItem.h"

#include <string>
#include <string_view>
#include <vector>

namespace NotificationCatalog {

struct Entry {
    std::string_view Term;  // of the title; empty: the message itself is the title
    std::string_view Title; // in English
    NotificationKind Kind;
    std::string_view Icon;
    std::vector<std::string_view> Texts; // that select the entry
    std::string_view Chip = {};
    std::string_view Prefix = {}; // other texts that begin or end so do, too
    std::string_view Suffix = {};
};

extern const std::vector<Entry> All;

const Entry* Find(std::string_view text); // none: the catalogue doesn't know it
std::string Title(const Entry& entry, std::string_view message);

}

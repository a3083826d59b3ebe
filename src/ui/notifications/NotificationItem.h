// A message of the notification band: what it says, how it looks and how long it stays.
#pragma once

#include "ui/notifications/NotificationKind.h"

#include <string>
#include <string_view>

namespace NotificationCatalog {
struct Entry;
}

struct NotificationItem {
    std::string key; // messages with the same one are the same message
    std::string title;
    std::string icon;
    std::string chip; // "3/5", "+1"; empty: none
    NotificationKind kind = NotificationKind::Ok;
    float seconds = 0;
    float progress = -1; // 0 to 1; below: it has none
    bool standing = false;
    bool waitsForPopups = false;
    int32_t count = 1;        // how many of the same it stands for
    std::string message = {}; // what it was made from, without a count
    const NotificationCatalog::Entry* entry = nullptr;

    // A count and a total at the end of the text become chip and progress. The kind is for texts that the
    // catalogue doesn't know. Nobody need translate a whole sentence or its term: the title is in the
    // player's language.
    static NotificationItem Make(std::string_view text, NotificationKind kind);
    void Translate(); // the title, after the language has changed
};

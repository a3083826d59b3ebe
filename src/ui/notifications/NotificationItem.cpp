/*
 * Turns a text into an item for the band. A count at its end comes off first, because the
 * catalogue lists its texts without one; then the entry found for the rest sets kind, icon and
 * time, or else the caller's kind does. The message is kept, so that the title can be made again
 * in another language.
 */
#include "ui/notifications/NotificationItem.h"

#include "base/NumberText.h"
#include "base/Unicode.h"
#include "engine/text/Texts.h"
#include "ui/notifications/NotificationCatalog.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>

namespace {

// Longer texts that no one has shortened stay longer.
constexpr float ReadAtOnce = 24;
constexpr float SecondsPerUnit = 0.04f;
constexpr float LongestExtra = 2.5f;

struct Progress {
    int32_t count;
    int32_t total;
};

// Shortens the text even if no number comes back, so TakeProgress works on a copy until it is
// sure.
std::optional<int32_t> TakeLastNumber(std::string_view& text)
{
    text = Trim(text);
    // Without any other character this is npos + 1, which is 0: the whole text is the number.
    const size_t start = text.find_last_not_of("0123456789") + 1;
    const std::optional<int32_t> number = TextToInt32(text.substr(start));
    text = text.substr(0, start);
    return number;
}

// Takes " 3/5" off the end. Numbers that are too long for a count are a part of the message.
std::optional<Progress> TakeProgress(std::string_view& text)
{
    std::string_view rest = text;
    const std::optional<int32_t> total = TakeLastNumber(rest);
    rest = Trim(rest);
    if (!total || !rest.ends_with('/'))
        return {};
    rest.remove_suffix(1);
    const std::optional<int32_t> count = TakeLastNumber(rest);
    const std::string_view message = Trim(rest);
    // "Tires 3/5" becomes "Tires" with 3 of 5; "A3/5" and a bare "3/5" stay whole.
    if (!count || message.size() == rest.size()) // no blank before the count
        return {};
    text = message;
    return Progress{*count, *total};
}

}

NotificationItem NotificationItem::Make(std::string_view text, NotificationKind kind)
{
    NotificationItem item;
    text = Trim(text);
    if (const std::optional<Progress> progress = TakeProgress(text)) {
        const auto [count, total] = *progress;
        item.chip = fmt::format("{}/{}", count, total);
        item.progress = total > 0 ? std::clamp(float(count) / float(total), 0.0f, 1.0f) : 0;
    }

    item.message = text;
    item.entry = NotificationCatalog::Find(text);
    item.Translate();
    if (const NotificationCatalog::Entry* entry = item.entry) {
        item.kind = entry->Kind;
        item.icon = entry->Icon;
        if (item.chip.empty())
            item.chip = entry->Chip;
        // The icon keeps entries with the same term apart, such as the four of NOTIF_ALREADY_DONE.
        item.key = fmt::format("{}|{}", entry->Term.empty() ? text : entry->Term, entry->Icon);
        item.seconds = StyleOf(item.kind).seconds;
        return item;
    }

    const NotificationStyle style = StyleOf(kind);
    item.kind = kind;
    item.icon = style.icon;
    item.key = text;
    const float beyond = float(ToUtf16(item.title).size()) - ReadAtOnce;
    // 34 units are 10 beyond the limit and add 0.4 seconds; from 87 on it is 2.5.
    item.seconds = style.seconds + std::clamp(beyond * SecondsPerUnit, 0.0f, LongestExtra);
    return item;
}

void NotificationItem::Translate()
{
    title = entry ? NotificationCatalog::Title(*entry, message) : Texts::GetOrTerm(message);
}

/*
 * Holds the look of each kind in one switch. Info leaves it by break and shares the last return
 * with numbers outside the enum, so each call gets a style.
 */
#include "ui/notifications/NotificationKind.h"

static constexpr Color Rgb(int red, int green, int blue)
{
    return {float(red) / 255, float(green) / 255, float(blue) / 255, 1};
}

NotificationStyle StyleOf(NotificationKind kind)
{
    switch (kind) {
    case NotificationKind::Ok:
        return {2.6f, "check", Rgb(52, 196, 110)};
    case NotificationKind::Error:
        return {3.2f, "warn", Rgb(240, 71, 60)};
    case NotificationKind::Hint:
        return {3.5f, "info", Rgb(245, 169, 21)};
    case NotificationKind::Info:
        break;
    case NotificationKind::Night:
        return {4.5f, "info", Rgb(138, 116, 245)};
    }
    return {3.0f, "info", Rgb(47, 155, 240)};
}

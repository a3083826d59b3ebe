// Tells the player while the disk refuses the save, so that nobody plays on for nothing.
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/prefs/Prefs.h"
#include "ui/notifications/NotificationBand.h"

static constexpr double SecondsUntilAgain = 60;

static void TellOfRefusedSave()
{
    static double nextTelling = 0; // 0: all is well, as far as the player knows
    if (!NotificationBand::Exists())
        return;
    if (!Prefs::Store().IsRefused()) {
        if (nextTelling > 0)
            NotificationBand::Show("The game is saved again!", NotificationKind::Ok);
        nextTelling = 0;
    } else if (Clock::UnscaledTime() >= nextTelling) {
        NotificationBand::Show("The game can't be saved!", NotificationKind::Error);
        nextTelling = Clock::UnscaledTime() + SecondsUntilAgain;
    }
}

static const Loop::Hook hook(Loop::Moment::End, 0, &TellOfRefusedSave);

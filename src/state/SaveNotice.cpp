// Tells the player while the disk refuses the save, so that nobody plays on for nothing, and at the start
// what has become of a damaged one.
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "ui/loading/DPLoadScreen.h"
#include "ui/notifications/NotificationBand.h"
#include "ui/panels/PopupQueue.h"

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

static void TellOfDamagedSave()
{
    if (!NotificationBand::Exists() || DPLoadScreen::IsBeforeScene() || PopupQueue::IsPlayerBusy())
        return;
    const auto tell = [](const char* term, const char* english) {
        NotificationBand::Show(Texts::Get(term, english), NotificationKind::Error);
    };
    switch (Prefs::Store().TakeDamage()) {
    case PrefDamage::None:
        break;
    case PrefDamage::Repaired:
        tell("SAVE_REPAIRED", "Your save was damaged and has been repaired");
        break;
    case PrefDamage::Partly:
        tell("SAVE_PARTLY", "Your save was damaged: a part of it is missing");
        break;
    case PrefDamage::Lost:
        tell("SAVE_LOST", "Your save was damaged beyond repair: this is a new game");
        break;
    }
}

static const Loop::Hook refused(Loop::Moment::End, 0, &TellOfRefusedSave);
static const Loop::Hook damaged(Loop::Moment::End, 0, &TellOfDamagedSave);

// The night: the player's eyes close, a day passes, and they open again. It runs on himself, since his house
// may be built anew meanwhile.
#include "engine/core/SceneObject.h"
#include "engine/ui/ElementClipPlayer.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "meta/FirstUseHint.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "world/DayNightManager.h"

namespace Hearthforge {

static const ItemUse beds(ItemType::Bed, [](ItemScript& item) {
    HeroPlayerScript::Instance->Sleep();
    FirstUseHint::MarkUsed(ItemType::Bed);
    item.eventToInvokeWhenInteract.Raise();
});

static SceneObject* Lids()
{
    return GameCanvas::Instance ? GameCanvas::Instance->image_Blinking.Get() : nullptr;
}

static void MoveLids(const char* clip)
{
    SceneObject* lids = Lids();
    if (!lids)
        return;
    lids->SetActive(true);
    lids->Get<ElementClipPlayer>()->SetSpeed(1);
    lids->Get<ElementClipPlayer>()->Play(clip);
}

void HeroPlayerScript::Sleep()
{
    if (!isAsleep)
        StartRoutine(SleepUntilMorning());
}

// Nor does he press anything on the screen.
void HeroPlayerScript::SetAsleep(bool asleep)
{
    isAsleep = asleep;
    if (GameCanvas* hud = GameCanvas::Instance.Get()) {
        if (asleep)
            hud->SuspendPlay("Sleep", HudBehind::All);
        else
            hud->ResumePlay("Sleep");
    }
    if (const SceneObject* lids = Lids())
        lids->Get<Picture>()->takesTouches = asleep;
}

bool HeroPlayerScript::AreEyesShut() const
{
    return isAsleep && Lids() && Lids()->Get<Picture>()->takesTouches;
}

Routine HeroPlayerScript::SleepUntilMorning()
{
    SetAsleep(true);
    MoveLids("GotoSleep");
    co_await Wait::Seconds{2};
    Heal();
    // Whatever goes wrong in the night, he wakes up.
    Guarded("Sleep", [] { DayNightManager::Instance->Sleep(); });
    Rest();
    MoveLids("Blink");
    co_await Wait::Seconds{0.9f}; // until then it's dark, and he would answer what he can't see
    if (const SceneObject* lids = Lids())
        lids->Get<Picture>()->takesTouches = false; // he can answer the morning's news as soon as he sees it
    co_await Wait::Seconds{1.6f};
    SetAsleep(false);
}

}

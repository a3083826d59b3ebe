/*
 * Turns game events into sounds from the set that GameAudio holds and passes them to GameAudio to
 * play. Plain events go straight through. Coin, earned and spent share one gate, PlayMoneySound,
 * whose timestamp also decides in OnFrame whether a waiting experience sound is heard at all. Sale
 * success and the buyer's cheer are put off with CallLater and end in private methods that do the
 * playing. Each delayed sound has one slot, so asking again replaces the earlier request.
 */
#include "state/AudioManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSounds.h"

KIND(Hearthforge::AudioManager, Component)
{
    FIELD(saleSuccessDelay);
    OPERATION(Play_ButtonClick);
    OPERATION(Play_ObjectiveCompleted);
    OPERATION(Play_ObjectiveAssigned);
    OPERATION(Play_audioClip_Coin);
    OPERATION(Play_MoneyEarned);
    OPERATION(Play_MoneySpent);
    OPERATION(Play_Experience);
    OPERATION(Play_SaleSuccess);
    OPERATION(Play_BuyerCheer);
    OPERATION(Play_BuyerNegotiation);
    OPERATION(Play_ForgotToOpenDealership);
    OPERATION(Play_Audio_Cleaning);
    OPERATION(Play_Audio_Reparing);
    OPERATION(Play_Audio_Building);
    OPERATION(Stop_Audio_Cleaning);
    OPERATION(Stop_Audio_Reparing);
    OPERATION(Stop_Audio_Building);
    OPERATION(Play_Audio_PressAndHoldMaintainDone);
    OPERATION(Play_Door_Wooden_Open);
    OPERATION(Play_Door_Close);
    OPERATION(Play_Door_TryOpen);
    OPERATION(Play_Door_UnLock);
    OPERATION(Play_Audio_Cabinet_Open);
    OPERATION(Play_Audio_Drawer_Open);
    OPERATION(Play_Item_Grab);
    OPERATION(Play_Item_Close);
    OPERATION(Play_Note_Reading);
    OPERATION(Play_audioClip_PaperCrease);
    OPERATION(Play_audioClip_Eat);
    OPERATION(Play_audioClip_Drink);
    OPERATION(Play_audioClip_Mana);
    OPERATION(Play_Jump);
    OPERATION(Play_Audio_Breathing);
    // Private, yet listed with the rest: CallLater and CancelCalls ask for these two by a string,
    // so renaming a method means changing its string too.
    OPERATION(PlaySaleSuccessNow);
    OPERATION(PlayBuyerCheerNow);
}

namespace Hearthforge {

Ref<AudioManager> AudioManager::Instance;

// Static, so that callers needn't look for an instance; with none in the scene the click is
// silent.
void AudioManager::Click()
{
    if (Instance)
        Instance->Play_ButtonClick();
}

void AudioManager::OnCreated()
{
    Instance = this;
}

void AudioManager::OnFrame()
{
    // Unscaled time, because the two stored times are unscaled as well; mixing in scaled time
    // would break the comparisons. A negative pending time means that nothing waits.
    const double now = Clock::UnscaledTime();
    if (pendingExperienceTime < 0 || now < pendingExperienceTime)
        return;
    // Cleared before the check below, so an experience sound that loses to money is dropped and
    // not tried again next frame.
    pendingExperienceTime = -1;
    // Money at 10.0 and experience at 10.0: due at 10.1, only 0.1 s after the money, so it stays
    // silent. With the money at 9.7 the gap is 0.4 s and it plays.
    if (now - lastMoneySoundTime >= 0.3)
        GameAudio::Play(Sounds().experience);
}

GameSounds& AudioManager::Sounds() const
{
    return GameAudio::Sounds();
}

void AudioManager::PlayMoneySound(const std::shared_ptr<GameSound>& sound)
{
    const double now = Clock::UnscaledTime();
    // A sound that is turned away doesn't move the timestamp, so a long burst is thinned out and
    // not silenced: after one at 5.00, one at 5.10 is skipped and one at 5.16 is heard.
    if (now - lastMoneySoundTime < 0.15)
        return;
    lastMoneySoundTime = now;
    GameAudio::Play(sound);
}

void AudioManager::Play_Experience()
{
    // Only notes when it is due; OnFrame plays it. Each further call moves the time on, so several
    // within 0.1 s of each other give one sound, 0.1 s after the last.
    pendingExperienceTime = Clock::UnscaledTime() + 0.1;
}

void AudioManager::Play_SaleSuccess()
{
    // Without this, two sales in quick succession would be heard twice; now the delay starts again
    // with the later one.
    CancelCalls("PlaySaleSuccessNow");
    CallLater("PlaySaleSuccessNow", saleSuccessDelay);
}

void AudioManager::PlaySaleSuccessNow()
{
    GameAudio::Play(Sounds().saleSuccess);
}

void AudioManager::Play_BuyerCheer(bool female, float delay)
{
    // There is one flag for the voice, which is enough because the call that would have used the
    // old value is cancelled next.
    pendingBuyerCheerFemale = female;
    CancelCalls("PlayBuyerCheerNow");
    // A negative delay counts as none.
    CallLater("PlayBuyerCheerNow", std::max(delay, 0.0f));
}

void AudioManager::PlayBuyerCheerNow()
{
    GameAudio::Play(Sounds().buyerCheer, pendingBuyerCheerFemale);
}

void AudioManager::Play_BuyerNegotiation(bool female, bool accepted)
{
    GameAudio::Play(accepted ? Sounds().buyerAccept : Sounds().buyerRefuse, female);
}

void AudioManager::Play_ButtonClick()
{
    GameAudio::Play(Sounds().buttonClick);
}

void AudioManager::Play_ObjectiveCompleted()
{
    GameAudio::Play(Sounds().objectiveCompleted);
}

void AudioManager::Play_ObjectiveAssigned()
{
    GameAudio::Play(Sounds().objectiveAssigned);
}

void AudioManager::Play_audioClip_Coin()
{
    PlayMoneySound(Sounds().coin);
}

void AudioManager::Play_MoneyEarned()
{
    PlayMoneySound(Sounds().moneyEarned);
}

void AudioManager::Play_MoneySpent()
{
    PlayMoneySound(Sounds().moneySpent);
}

void AudioManager::Play_ForgotToOpenDealership()
{
    GameAudio::Play(Sounds().playerForgotDealership);
}

void AudioManager::Play_Audio_Cleaning()
{
    GameAudio::Play(Sounds().cleaning);
}

void AudioManager::Play_Audio_Reparing()
{
    GameAudio::Play(Sounds().repairing);
}

void AudioManager::Play_Audio_Building()
{
    GameAudio::Play(Sounds().building);
}

void AudioManager::Stop_Audio_Cleaning()
{
    // StopTool isn't told which sound to stop, so the three Stop methods do the same thing.
    GameAudio::StopTool();
}

void AudioManager::Stop_Audio_Reparing()
{
    GameAudio::StopTool();
}

void AudioManager::Stop_Audio_Building()
{
    GameAudio::StopTool();
}

void AudioManager::Play_Audio_PressAndHoldMaintainDone()
{
    GameAudio::Play(Sounds().pressAndHoldDone);
}

void AudioManager::Play_Door_Wooden_Open()
{
    GameAudio::Play(Sounds().doorOpen);
}

void AudioManager::Play_Door_Close()
{
    GameAudio::Play(Sounds().doorClose);
}

void AudioManager::Play_Door_TryOpen()
{
    GameAudio::Play(Sounds().doorTryOpen);
}

void AudioManager::Play_Door_UnLock()
{
    GameAudio::Play(Sounds().doorUnlock);
}

void AudioManager::Play_Audio_Cabinet_Open()
{
    GameAudio::Play(Sounds().cabinetOpen);
}

void AudioManager::Play_Audio_Drawer_Open()
{
    GameAudio::Play(Sounds().drawerOpen);
}

void AudioManager::Play_Item_Grab()
{
    GameAudio::Play(Sounds().itemGrab);
}

void AudioManager::Play_Item_Close()
{
    GameAudio::Play(Sounds().itemClose);
}

void AudioManager::Play_Note_Reading()
{
    GameAudio::Play(Sounds().noteReading);
}

void AudioManager::Play_audioClip_PaperCrease()
{
    GameAudio::Play(Sounds().paperCrease);
}

void AudioManager::Play_audioClip_Eat()
{
    GameAudio::Play(Sounds().eat);
}

void AudioManager::Play_audioClip_Drink()
{
    GameAudio::Play(Sounds().drink);
}

void AudioManager::Play_audioClip_Mana()
{
    GameAudio::Play(Sounds().mana);
}

void AudioManager::Play_Jump()
{
    GameAudio::Play(Sounds().jump);
}

}

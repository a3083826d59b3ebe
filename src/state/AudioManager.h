// The game's sounds by what happens: whoever calls names an event and never a clip.
#pragma once

#include "engine/core/Component.h"

#include <memory>

struct GameSound;
struct GameSounds;

namespace Hearthforge {

class AudioManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<AudioManager> Instance;

    float saleSuccessDelay = 0.25f;

    static void Click(); // of a button, where there is sound

    GameSounds& Sounds() const;

    void Play_ButtonClick();
    void Play_ObjectiveCompleted();
    void Play_ObjectiveAssigned();

    // Rewards come in bursts: within 0.15 s only the first is heard, and experience waits for its own turn.
    void Play_audioClip_Coin();
    void Play_MoneyEarned();
    void Play_MoneySpent();
    void Play_Experience();
    void Play_SaleSuccess();

    void Play_BuyerCheer(bool female, float delay);
    void Play_BuyerNegotiation(bool female, bool accepted);
    void Play_ForgotToOpenDealership();

    // Work that goes on until it is stopped.
    void Play_Audio_Cleaning();
    void Play_Audio_Reparing();
    void Play_Audio_Building();
    void Stop_Audio_Cleaning();
    void Stop_Audio_Reparing();
    void Stop_Audio_Building();
    void Play_Audio_PressAndHoldMaintainDone();

    void Play_Door_Wooden_Open();
    void Play_Door_Close();
    void Play_Door_TryOpen();
    void Play_Door_UnLock();
    void Play_Audio_Cabinet_Open();
    void Play_Audio_Drawer_Open();

    void Play_Item_Grab();
    void Play_Item_Close();
    void Play_Note_Reading();
    void Play_audioClip_PaperCrease();
    void Play_audioClip_Eat();
    void Play_audioClip_Drink();
    void Play_audioClip_Mana();

    void Play_Jump();
    void Play_Audio_Breathing() {} // the player breathes without a sound

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void PlayMoneySound(const std::shared_ptr<GameSound>& sound);
    void PlaySaleSuccessNow();
    void PlayBuyerCheerNow();

    double lastMoneySoundTime = -1; // unscaled, like the next
    double pendingExperienceTime = -1;
    bool pendingBuyerCheerFemale = false;
};

}

// The player's wallet, what he is busy with, and how he plays.
//
// Spend, SpendGems and Get move money, gems and experience: each writes the save, says why, and shows and
// sounds it. Whoever sells something uses the Till, which asks first whether there is enough.
#pragma once

#include "engine/core/Component.h"
#include "engine/input/Input.h"
#include "startup/Analytics/EconReason.h"
#include "state/CollactableType.h"

namespace Hearthforge {

// What the save holds, for quick looks.
struct PlayerValues {
    float Health = 0;
    int32_t Money = 0;
    int32_t Experience = 0;
    std::string Name;
    int32_t PlayerLevel = 0;
    int32_t Gems = 0;
};

class AdvancedGameManager final : public Component {
    MEMBERS_BY_NAME

public:
    enum class Mode : int32_t {
        Free,
        InInventoryLocating,
        InMechanicSelecting,
        ReadingNote,
        InSellerList,
        InCarSeller
    };
    enum class ControllerType : int32_t { PC, Mobile };

    static Ref<AdvancedGameManager> Instance;

    static bool playsByTouch; // in every scene, whatever it says
    static bool IsTouchPlay() // also in menus, where nobody plays
    {
        return Instance ? Instance->controllerType == ControllerType::Mobile : playsByTouch;
    }

    Ref<SceneObject> CameraMain;
    PlayerValues playerValues;
    ControllerType controllerType = ControllerType::PC;
    bool HungrinessActive = false;
    bool ThirstActive = false;
    float HungerSpeed = 1;
    float ThirstSpeed = 2;
    Mode CurrentMode = Mode::Free;
    int32_t StartingMoneyAmount = 1000; // of a save that has no money yet
    int32_t StartingExpAmount = 1;
    Key InteractingKey = Key::E;
    Key RepairingKey = Key::R;
    Key GrabbingKey = Key::F;

    static void Spend(int32_t price, const EconReason& reason = {});
    static void SpendGems(int32_t price, const EconReason& reason = {});
    using Component::Get;
    static void Get(CollactableType type, int32_t amount, const EconReason& reason = {});

    void UpdatePlayerValues(); // after somebody else has written to the save
    void Set_ProfileName(const std::string& name);
    void DailyStart(); // the player opens his eyes

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    static int32_t Move(std::string_view key, int32_t amount, int32_t fallback = 0);
    static void ShowStatus();
};

}

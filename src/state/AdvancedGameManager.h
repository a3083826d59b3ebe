// The player's wallet, what he is busy with, and how he plays.
#pragma once

#include "engine/core/Component.h"
#include "engine/input/Input.h"

namespace Hearthforge {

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
    static bool IsTouchPlay() { return Instance && Instance->controllerType == ControllerType::Mobile; }

    ControllerType controllerType = ControllerType::PC;
    Mode CurrentMode = Mode::Free;
    Key InteractingKey = Key::E;
    Key RepairingKey = Key::R;
    Key GrabbingKey = Key::F;

protected:
    void OnCreated() override;
};

}

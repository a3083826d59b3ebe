// The player on foot.
#pragma once

#include "engine/core/Component.h"

class CharacterMover;

namespace Hearthforge {

class FirstPersonController;

class HeroPlayerScript final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<HeroPlayerScript> Instance;

    Ref<FirstPersonController> firstPersonController;
    Ref<CharacterMover> characterController;
    float Health = 100;
    float Stamina = 1000;
    float TotalStamina = 1000; // what he began with
    bool isHoldingBox = false;
    static bool isToolColliding; // the tool in his hand touches a car

    void DeactivatePlayer();
    void ActivatePlayer();

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    void IncreaseStamina();
};

}

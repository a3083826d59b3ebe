#include "player/HeroPlayerScript.h"

#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/physics/CharacterMover.h"
#include "hud/GameCanvas.h"
#include "player/FirstPersonController.h"

KIND(Hearthforge::HeroPlayerScript, Component)
{
    ORDER(-1); // what he aims at is known before he walks
    FIELD(firstPersonController);
    FIELD(characterController);
    FIELD(Health);
    FIELD(Stamina);
    OPERATION(DeactivatePlayer);
    OPERATION(ActivatePlayer);
    OPERATION(IncreaseStamina);
}

namespace Hearthforge {

Ref<HeroPlayerScript> HeroPlayerScript::Instance;
bool HeroPlayerScript::isToolColliding = false;

void HeroPlayerScript::OnCreated()
{
    Instance = this;
}

void HeroPlayerScript::OnStarted()
{
    TotalStamina = Stamina;
    CallRepeatedly("IncreaseStamina", 1, 0.25f);
}

void HeroPlayerScript::IncreaseStamina()
{
    if (Stamina >= TotalStamina || Input::IsHeld(Key::LeftShift))
        return;
    Stamina += 1;
    if (GameCanvas::Instance)
        GameCanvas::Instance->UpdateStamina();
}

void HeroPlayerScript::DeactivatePlayer()
{
    firstPersonController->SetEnabled(false);
    characterController->SetEnabled(false);
}

void HeroPlayerScript::ActivatePlayer()
{
    Object().SetLocalRotation(Quat(1, 0, 0, 0));
    firstPersonController->SetEnabled(true);
    characterController->SetEnabled(true);
}

}

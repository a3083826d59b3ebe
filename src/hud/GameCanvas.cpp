#include "hud/GameCanvas.h"

#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/ui/Picture.h"
#include "player/HeroPlayerScript.h"

KIND(Hearthforge::GameCanvas, Component)
{
    FIELD(isPaused);
    FIELD(Image_Stamina);
    OPERATION(Show_Warning_Not);
    OPERATION(UpdateStamina);
}

namespace Hearthforge {

Ref<GameCanvas> GameCanvas::Instance;

void GameCanvas::OnCreated()
{
    Instance = this;
}

void GameCanvas::Show_Warning_Not(const std::string& text, bool /*positive*/)
{
    Log::Info(text);
}

void GameCanvas::UpdateStamina()
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (Image_Stamina && hero)
        Image_Stamina->SetFillAmount(hero->Stamina / hero->TotalStamina);
}

}

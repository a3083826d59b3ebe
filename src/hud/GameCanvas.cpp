#include "hud/GameCanvas.h"

#include "engine/core/Members.h"
#include "engine/ui/Picture.h"
#include "player/HeroPlayerScript.h"
#include "ui/NotificationBand.h"

KIND(Hearthforge::GameCanvas, Component)
{
    FIELD(isPaused);
    FIELD(Image_Stamina);
    FIELD(Panel_WarningPanel);
    FIELD(NotificationTop);
    FIELD(StickyNotificationTop);
    FIELD(NotificationMinimap);
    FIELD(DealershipTxt);
    OPERATION(Show_Warning_Not);
    OPERATION(UpdateStamina);
}

namespace Hearthforge {

Ref<GameCanvas> GameCanvas::Instance;

void GameCanvas::OnCreated()
{
    Instance = this;
    NotificationBand::Create(*this);
}

void GameCanvas::Show_Warning_Not(const std::string& text, bool positive)
{
    NotificationBand::Show(text, positive ? NotificationBand::Kind::Ok : NotificationBand::Kind::Error);
}

void GameCanvas::UpdateStamina()
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (Image_Stamina && hero)
        Image_Stamina->SetFillAmount(hero->Stamina / hero->TotalStamina);
}

}

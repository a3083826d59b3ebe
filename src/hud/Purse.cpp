#include "hud/Purse.h"

#include "engine/core/Handlers.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "startup/QorPlayerPref.h"
#include "ui/Utils.h"
#include "ui/menus/MenuScript.h"

using Hearthforge::GameCanvas;

static void OpenStore(void (GameCanvas::*show)())
{
    if (GameCanvas* hud = GameCanvas::Instance.Get())
        (hud->*show)();
    else if (MenuScript::Instance)
        MenuScript::Instance->ShowIapPopup();
}

KIND(Purse, Component)
{
    FIELD(coins);
    FIELD(gems);
    HANDLER(GetCoins, OpenStore(&GameCanvas::ShowIapPopup));
    HANDLER(GetGems, OpenStore(&GameCanvas::ShowIapPopupGems));
}

void Purse::OnEnabled()
{
    OnFrame();
}

void Purse::OnFrame()
{
    coins->SetText(Utils::FormatPrice(QorPlayerPref::Money.Get(), false));
    gems->SetText(Utils::FormatPrice(QorPlayerPref::Gems.Get(), false));
}

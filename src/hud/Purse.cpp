#include "hud/Purse.h"

#include "engine/core/Handlers.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "startup/QorPlayerPref.h"
#include "ui/Utils.h"
#include "ui/notifications/NotificationBand.h"

using Hearthforge::GameCanvas;

KIND(Purse, Component)
{
    FIELD(coins);
    FIELD(gems);
    HANDLER(GetCoins, GameCanvas::Instance->ShowIapPopup());
    HANDLER(GetGems, GameCanvas::Instance->ShowIapPopupGems());
}

void Purse::OnEnabled()
{
    NotificationBand::KeepClearOf(*Get<Rectangle>());
    OnFrame();
}

void Purse::OnFrame()
{
    coins->SetText(Utils::FormatPrice(QorPlayerPref::Money.Get(), false));
    gems->SetText(Utils::FormatPrice(QorPlayerPref::Gems.Get(), false));
}

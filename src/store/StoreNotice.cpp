#include "store/StoreNotice.h"

#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "ui/menus/MenuScript.h"

void StoreNotice::Tell(std::string_view term, bool isGood)
{
    const std::string text = Texts::GetOrTerm(term);
    if (Hearthforge::GameCanvas::Instance)
        Hearthforge::GameCanvas::Instance->Show_Warning_Not(text, isGood);
    else if (MenuScript::Instance)
        MenuScript::Instance->ShowNotification(text);
}

#include "store/StoreNotice.h"

#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "packages/store/StoreService.h"
#include "ui/menus/MenuScript.h"

void StoreNotice::Tell(std::string_view term, bool isGood)
{
    const std::string text = Texts::GetOrTerm(term);
    if (Hearthforge::GameCanvas::Instance)
        Hearthforge::GameCanvas::Instance->Show_Warning_Not(text, isGood);
    else if (MenuScript::Instance)
        MenuScript::Instance->ShowNotification(text);
}

void StoreNotice::TellFailure(int32_t reason)
{
    if (StoreService::FailureReason(reason) != StoreService::FailureReason::UserCancelled)
        Tell("Not available right now.", false);
}

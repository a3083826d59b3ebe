/*
 * Shows short messages on the game's canvas if there is one, else in the main menu, else nowhere,
 * and queues offers only while the store is connected.
 */
#include "store/StoreNotice.h"

#include "hud/GameCanvas.h"
#include "packages/store/StoreService.h"
#include "ui/menus/MenuScript.h"
#include "ui/panels/PopupQueue.h"

#include <utility>

void StoreNotice::Tell(std::string_view term, bool isGood)
{
    const std::string text(term);
    if (Hearthforge::GameCanvas::Instance)
        Hearthforge::GameCanvas::Instance->Show_Warning_Not(text, isGood);
    else if (MenuScript::Instance)
        MenuScript::Instance->ShowNotification(text);
}

void StoreNotice::TellFailure(int32_t reason)
{
    using Reason = StoreService::FailureReason;
    // A missing connection is passed over only once the store is initialized; before that it is
    // told like other failures.
    const bool isKnown = Reason(reason) == Reason::UserCancelled ||
                         (Reason(reason) == Reason::StoreNotConnected && StoreService::IsInitialized());
    if (!isKnown)
        Tell("Not available right now.", false);
}

void StoreNotice::Offer(PanelHandle offer, std::optional<std::string> trigger)
{
    if (StoreService::IsConnected())
        PopupQueue::Show(offer, {}, std::move(trigger));
}

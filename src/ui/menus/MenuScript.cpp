#include "ui/menus/MenuScript.h"

#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/device/Browser.h"
#include "engine/ui/ElementClipPlayer.h"
#include "engine/ui/Label.h"
#include "startup/QorConstants.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "state/cars/CarsInfo.h"
#include "store/StoreNotice.h"
#include "ui/Utils.h"
#include "ui/loading/DPLoadScreen.h"
#include "ui/notifications/NotificationItem.h"
#include "ui/panels/PopupQueue.h"

KIND(MenuScript, Component)
{
    FIELD(DealershipNames);
    FIELD(Text_Money);
    FIELD(Text_Gems);
    FIELD(NotificationTop);
    FIELD(community);
    FIELD(NotificationTopText);
    OPERATION(GoToGameplay);
    OPERATION(GoToLobby);
    OPERATION(OpenDiscordLink);
    OPERATION(ShowIapPopup);
    OPERATION(HideIapPopup);
    OPERATION(HideNotification);
}

Ref<MenuScript> MenuScript::Instance;

void MenuScript::OnCreated()
{
    Instance = this;
    // The scene before may have been left in a pause.
    Clock::SetScale(1);
    Audio::SetListenerVolume(1);
}

void MenuScript::OnStarted()
{
    if (DealershipNames && Progress::DealershipName.Exists())
        DealershipNames->SetText(Progress::DealershipName.Get());
    if (community)
        community->SetActive(!QorConstants::Get().communityUrl.empty());
    if (!EconomyService::IsV2())
        QueueOffers();
    UpdateStatus();
    Hearthforge::CarsInfo::ScaleBestTiers();
}

void MenuScript::QueueOffers()
{
    if (Random::Shared().Below(2) == 1)
        return StoreNotice::Offer(ProPack);
    StoreNotice::Offer(StarterPack);
    StoreNotice::Offer(FirstPack);
}

void MenuScript::UpdateStatus()
{
    Text_Money->SetText(Utils::FormatPrice(QorPlayerPref::Money.Get(), false));
    Text_Gems->SetText(Utils::FormatPrice(QorPlayerPref::Gems.Get(), false));
}

void MenuScript::GoToGameplay()
{
    Progress::AwaitsOffers.Set(1);
    DPLoadScreen::Instance().LeaveFor("Gameplay");
}

void MenuScript::GoToLobby()
{
    DPLoadScreen::Instance().LoadLevel("Menu", "LoadScreen");
}

void MenuScript::ShowNotification(const std::string& NotifMsg)
{
    NotificationTop->SetActive(true);
    NotificationTopText->SetText(NotificationItem::Make(NotifMsg, NotificationKind::Info).title);
    if (ElementClipPlayer* clips = NotificationTop->Get<ElementClipPlayer>())
        clips->Play("TaskTop");
}

void MenuScript::HideNotification()
{
    NotificationTop->SetActive(false);
}

void MenuScript::OpenDiscordLink()
{
    Browser::Open(QorConstants::Get().communityUrl);
}

void MenuScript::ShowIapPopup()
{
    PopupQueue::ShowNow(IapPopup);
}

void MenuScript::HideIapPopup()
{
    IapPopup.SetActive(false);
}

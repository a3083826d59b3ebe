// The main menu: who plays, what he has, and the way into the town.
#pragma once

#include "engine/core/Component.h"
#include "ui/panels/PanelHandle.h"

#include <string>

class ElementClipPlayer;
class Label;

class MenuScript final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<MenuScript> Instance;

    Ref<Label> DealershipNames, Text_Money, Text_Gems;
    Ref<SceneObject> NotificationTop, community;
    Ref<Label> NotificationTopText;
    PanelHandle IapPopup{PanelId::IapPopup};
    PanelHandle StarterPack{PanelId::StarterPack}, FirstPack{PanelId::FirstPack}, ProPack{PanelId::ProPack};

    void UpdateStatus();
    void GoToGameplay();
    void GoToLobby(); // to drive with others
    void ShowNotification(const std::string& NotifMsg);
    void HideNotification();
    void OpenDiscordLink(); // the players' own pages
    void ShowIapPopup();
    void HideIapPopup();

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    void QueueOffers();
};

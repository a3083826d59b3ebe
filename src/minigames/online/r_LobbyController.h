// Finds company: it looks for a room that still gathers players or opens one, shows who is there, and starts
// the ride when there are enough.
#pragma once

#include "engine/core/Component.h"

#include <string>

class Button;
class Label;
class Picture;

struct r_LobbyControllerUI {
    Ref<SceneObject> m_PlayerListContent;
    Ref<SceneObject> m_PlayerListEntry; // a template
    Ref<Button> m_SearchGameButton, m_LeaveLobbyButton;
    Ref<SceneObject> m_MenuPanel, m_LobbyPanel;
    Ref<Picture> m_GameMapImage;
    Ref<Label> m_GameInformationText, playerCount;
    Ref<SceneObject> hint; // what a room waits for
};

class r_LobbyController final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<r_LobbyController> instance;

    r_LobbyControllerUI m_LobbyUI;
    float m_SearchGameTime = 2, m_StartGameTime = 5, m_RejoinLobbyStartTime = 10; // seconds
    int32_t m_RequiredPlayers = 2;
    bool m_StartingGame = false, m_RejoinLobby = false;

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    static bool InGameLobby(); // a room that gathers players
    void SetLobbyMenu(bool state) const;
    void EnterLobby();
    void LeaveLobby();
    void ListLobbyPlayers();
    void AddLocalPlayerToList(const std::string& name, bool isSelf);
    void DisplayGameInformation();
    Routine SearchGame();
    Routine StartGame();
};

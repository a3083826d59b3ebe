#include "minigames/online/r_LobbyController.h"

#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "minigames/online/OnlyOne.h"
#include "minigames/online/r_AudioController.h"
#include "minigames/online/r_CreateRoomController.h"
#include "minigames/online/r_LobbyEntry.h"
#include "minigames/online/r_PhotonHandler.h"
#include "packages/rooms/RoomClient.h"

#include <fmt/format.h>

#include <utility>

RECORD(r_LobbyControllerUI)
{
    FIELD(m_PlayerListContent);
    FIELD(m_PlayerListEntry);
    FIELD(m_SearchGameButton);
    FIELD(m_LeaveLobbyButton);
    FIELD(m_MenuPanel);
    FIELD(m_LobbyPanel);
    FIELD(m_GameMapImage);
    FIELD(m_GameInformationText);
    FIELD(playerCount);
    FIELD(hint);
}
KIND(r_LobbyController, Component)
{
    FIELD(m_LobbyUI);
    FIELD(m_SearchGameTime);
    FIELD(m_StartGameTime);
    FIELD(m_RejoinLobbyStartTime);
    FIELD(m_RequiredPlayers);
}

Ref<r_LobbyController> r_LobbyController::instance;

bool r_LobbyController::InGameLobby()
{
    const RoomClient& client = RoomClient::Instance();
    return client.IsInRoom() && client.Room().properties.roomState == "InLobby";
}

void r_LobbyController::OnCreated()
{
    OnlyOne::TakeOver(instance, *this);
    RoomClient::Events& events = RoomClient::Instance().events;
    const auto renew = [this] {
        if (RoomClient::Instance().IsInRoom()) {
            ListLobbyPlayers();
            DisplayGameInformation();
        }
    };
    events.joinedRoom.Add(this, renew);
    events.playersChanged.Add(this, renew);
    events.masterChanged.Add(this, [this] { // who counts down for all now
        if (std::exchange(m_StartingGame, false))
            StopAllRoutines();
    });
    m_LobbyUI.m_SearchGameButton->onClick.Add(this, [this] {
        StartRoutine(SearchGame());
        m_LobbyUI.m_PlayerListContent->ForEachChild([](SceneObject& row) { row.Destroy(); });
        AddLocalPlayerToList(RoomClient::Instance().Me().name, true);
        SetLobbyMenu(true);
        DisplayGameInformation();
        r_AudioController::PlayClickSound();
    });
    m_LobbyUI.m_LeaveLobbyButton->onClick.Add(this, [this] {
        LeaveLobby();
        r_AudioController::PlayClickSound();
    });
}

void r_LobbyController::OnStarted()
{
    if (!InGameLobby())
        return;
    m_RejoinLobby = true;
    EnterLobby();
}

void r_LobbyController::OnFrame()
{
    if (InGameLobby() && !m_StartingGame &&
        RoomClient::Instance().Room().players.size() >= size_t(m_RequiredPlayers))
        StartRoutine(StartGame());
}

void r_LobbyController::SetLobbyMenu(bool state) const
{
    m_LobbyUI.m_LobbyPanel->SetActive(state);
    m_LobbyUI.m_MenuPanel->SetActive(!state);
}

void r_LobbyController::EnterLobby()
{
    Log::Info("We entered the lobby");
    SetLobbyMenu(true);
    RoomClient::Instance().Call(0, RoomWire::Procedure::ListLobbyPlayers);
    ListLobbyPlayers();
    DisplayGameInformation();
}

void r_LobbyController::LeaveLobby()
{
    StopAllRoutines();
    m_StartingGame = m_RejoinLobby = false;
    RoomClient::Instance().LeaveRoom();
    SetLobbyMenu(false);
}

// --- who is there ------------------------------------------------------------------------------------------

void r_LobbyController::ListLobbyPlayers()
{
    const RoomClient& client = RoomClient::Instance();
    m_LobbyUI.m_PlayerListContent->ForEachChild([](SceneObject& row) { row.Destroy(); });
    for (const RoomWire::Player& player : client.Room().players)
        AddLocalPlayerToList(player.name, player.id == client.Me().id);
    for (size_t seat = client.Room().players.size(); seat < client.Room().limit; ++seat)
        m_LobbyUI.m_PlayerListEntry->Instantiate(m_LobbyUI.m_PlayerListContent.Get())
            ->Get<r_LobbyEntry>()
            ->SetupFreeSeat();
    m_LobbyUI.playerCount->SetText(fmt::format("{}/{}", client.Room().players.size(), client.Room().limit));
}

void r_LobbyController::AddLocalPlayerToList(const std::string& name, bool isSelf)
{
    const auto place = int32_t(m_LobbyUI.m_PlayerListContent->ChildCount());
    m_LobbyUI.m_PlayerListEntry->Instantiate(m_LobbyUI.m_PlayerListContent.Get())
        ->Get<r_LobbyEntry>()
        ->SetupLobbyPlayer(name, place, isSelf);
}

void r_LobbyController::DisplayGameInformation()
{
    const RoomClient& client = RoomClient::Instance();
    m_LobbyUI.hint->SetActive(client.IsInRoom());
    if (!client.IsInRoom()) {
        m_LobbyUI.m_GameInformationText->SetTerm("Searching...");
        m_LobbyUI.m_GameMapImage->Object().SetActive(false);
        return;
    }
    const RoomWire::Properties& properties = client.Room().properties;
    m_LobbyUI.m_GameInformationText->SetText(properties.gameMap);
    const r_CreateRoomController* page = r_CreateRoomController::instance.Get();
    const bool isKnown = page && size_t(properties.gameMapImage) < page->m_GameMaps.size();
    m_LobbyUI.m_GameMapImage->Object().SetActive(isKnown);
    if (isKnown)
        m_LobbyUI.m_GameMapImage->SetSprite(page->m_GameMaps[size_t(properties.gameMapImage)].m_MapImage);
}

// --- finding company ---------------------------------------------------------------------------------------

Routine r_LobbyController::SearchGame()
{
    RoomClient& client = RoomClient::Instance();
    while (!client.IsInRoom()) { // the server may go meanwhile, and come back
        client.JoinLobby("FreeRide");
        co_await Wait::RealSeconds{m_SearchGameTime};
        if (!client.IsInLobby("FreeRide") || !r_PhotonHandler::instance)
            continue;
        if (client.Rooms().empty())
            r_PhotonHandler::instance->CreateQuickRoom(fmt::format("Room {}", Random::Shared().Below(999)));
        else
            r_PhotonHandler::instance->FindRandomRoom();
    }
}

Routine r_LobbyController::StartGame()
{
    Log::Info("Starting Game");
    m_StartingGame = true;
    co_await Wait::RealSeconds{m_RejoinLobby ? m_RejoinLobbyStartTime : m_StartGameTime};
    RoomClient& client = RoomClient::Instance();
    if (!InGameLobby() || client.Room().players.size() < size_t(m_RequiredPlayers)) {
        m_StartingGame = false;
        co_return;
    }
    if (client.IsMaster()) {
        RoomWire::Properties properties = client.Room().properties;
        properties.roomState = "InGame";
        client.SetProperties(properties);
    }
    r_PhotonHandler::instance->LoadGame();
}

#include "minigames/online/r_PhotonHandler.h"

#include "engine/content/Scenes.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "minigames/online/OnlyOne.h"
#include "minigames/online/ServerPopup.h"
#include "minigames/online/r_CreateRoomController.h"
#include "minigames/online/r_LobbyController.h"
#include "minigames/online/r_RoomBrowserController.h"
#include "packages/rooms/RoomClient.h"
#include "startup/QorPlayerPref.h"
#include "ui/loading/DPLoadScreen.h"

#include <utility>

KIND(r_PhotonHandler, Component) {}

Ref<r_PhotonHandler> r_PhotonHandler::instance;
bool r_PhotonHandler::hasLostRide = false;

static constexpr const char* Lobby = "Menu";
static constexpr const char* SharedMap = "GameSceneMap";
static constexpr double SecondsBetweenTries = 4;

void r_PhotonHandler::OnCreated()
{
    OnlyOne::TakeOver(instance, *this);
    RoomClient::Instance().isQueuePaused = !RoomClient::Instance().IsInRoom(); // a room goes on gathering
    Listen();
}

void r_PhotonHandler::OnStarted()
{
    Object().KeepAcrossScenes();
}

void r_PhotonHandler::Listen()
{
    RoomClient::Events& events = RoomClient::Instance().events;
    events.connected.Add(this, [] { Log::Info("Region: {}", RoomClient::Instance().Region()); });
    events.connectedToMaster.Add(this, [this] { OnConnectedToMaster(); });
    events.failed.Add(this, [this](int32_t failure) { OnFailed(failure); });
    events.disconnected.Add(this, [this](int32_t why) { OnDisconnected(why); });
    events.joinedLobby.Add(this, [](const std::string& name) { Log::Info("Joined lobby {}", name); });
    events.roomListChanged.Add(this, [this] { OnRoomList(); });
    events.joinedRoom.Add(this, [this] { OnJoinedRoom(); });
    events.masterChanged.Add(this, [this] { OnMasterChanged(); });
    events.sceneLoading.Add(this, [this](const std::string& scene) { Follow(scene); });
}

// Any other scene is his own again.
void r_PhotonHandler::OnFrame()
{
    const std::string& scene = Scene::Active()->Name();
    if (scene != Lobby && scene != SharedMap && scene != "LoadScreen")
        return End();
    if (nextTry >= 0 && Clock::RealTime() >= nextTry)
        ConnectToPhoton();
    RoomClient::Instance().Pump();
    // However he lost his room, and be it while the map was loading: nobody stays there alone.
    if (scene == SharedMap && !RoomClient::Instance().IsInRoom() && !std::exchange(isReturning, true))
        DPLoadScreen::Instance().LoadLevel(Lobby, "LoadScreen");
}

void r_PhotonHandler::End()
{
    RoomClient::Instance().Disconnect();
    hasLostRide = false;
    QorPlayerPref::IsMultiplayer.Set(false);
    QorPlayerPref::CurrentGameplayType.Set(GameplayType::Dealership);
    if (instance)
        instance->Object().Destroy();
}

// --- connecting --------------------------------------------------------------------------------------------

void r_PhotonHandler::ConnectToPhoton()
{
    nextTry = -1;
    RoomClient::Instance().Connect(QorPlayerPref::DriverName.Get(), QorPlayerPref::Region.Get());
    ServerPopup::Wait();
}

void r_PhotonHandler::OnConnectedToMaster()
{
    RoomClient::Instance().JoinLobby("FreeRide");
    QorPlayerPref::Region.Set(RoomClient::Instance().Region());
    ServerPopup::Hide();
    if (Scene::Active()->Name() == Lobby && std::exchange(hasLostRide, false))
        ServerPopup::TellOfLostRide();
}

// It tries again as long as he waits for it.
void r_PhotonHandler::OnDisconnected(int32_t why)
{
    if (RoomClient::Loss(why) == RoomClient::Loss::OtherVersion)
        return ServerPopup::TellOfVersion();
    hasLostRide |= Scene::Active()->Name() == SharedMap;
    nextTry = Clock::RealTime() + SecondsBetweenTries;
    ServerPopup::Wait();
}

// --- rooms -------------------------------------------------------------------------------------------------

void r_PhotonHandler::OnRoomList() const
{
    if (r_RoomBrowserController::instance) {
        Log::Info("Room Count: {}", RoomClient::Instance().Rooms().size());
        r_RoomBrowserController::instance->RefreshRoomBrowser();
    }
}

void r_PhotonHandler::CreateRoom(const std::string& name, uint8_t limit)
{
    RoomClient::Instance().CreateRoom(name, limit, r_CreateRoomController::RoomOptions(false));
}

void r_PhotonHandler::CreateQuickRoom(const std::string& name)
{
    RoomClient::Instance().JoinOrCreateRoom(name, r_CreateRoomController::QuickLimit,
                                            r_CreateRoomController::RoomOptions(true));
}

void r_PhotonHandler::FindRandomRoom()
{
    RoomClient::Instance().JoinRandomRoom();
}

void r_PhotonHandler::OnFailed(int32_t failure)
{
    using RoomWire::Failure;
    const auto why = Failure(failure);
    if (why == Failure::NobodyThere)
        return CreateQuickRoom(QorPlayerPref::DriverName.Get() + " Room");
    static constexpr const char* Texts[]{"Try again in a moment.",
                                         "This room is gone.",
                                         "This room is full.",
                                         "This room is closed.",
                                         "There is a room of that name already.",
                                         "There are too many rooms. Join one!",
                                         "Only whoever opened the room can do that."};
    ServerPopup::Tell(Texts[size_t(failure) < std::size(Texts) ? size_t(failure) : 0]);
    RoomClient::Instance().JoinLobby("FreeRide"); // a list that is as it should be
}

void r_PhotonHandler::OnJoinedRoom()
{
    RoomClient& client = RoomClient::Instance();
    ServerPopup::Hide();
    client.isQueuePaused = false;
    if (!client.Room().scene.empty())
        return Follow(client.Room().scene);
    const std::string& roomState = client.Room().properties.roomState;
    if (roomState == "InLobby" || roomState == "InGame")
        LoadGame();
}

// A ride that the last one hasn't started any more is his to start. A room that gathers players waits.
void r_PhotonHandler::OnMasterChanged()
{
    const RoomWire::JoinedRoom& room = RoomClient::Instance().Room();
    if (room.scene.empty() || (room.scene == Lobby && room.properties.roomState == "InGame"))
        LoadGame();
}

void r_PhotonHandler::LoadGame()
{
    RoomClient& client = RoomClient::Instance();
    if (!client.IsMaster() || client.Room().properties.gameMap != GameMap::Shared)
        return;
    client.LoadScene(SharedMap);
}

// What the room tells waits until its scene is there.
void r_PhotonHandler::Follow(const std::string& scene)
{
    if (scene != SharedMap && scene != Lobby)
        return;
    RoomClient::Instance().isQueuePaused = true;
    if (scene == SharedMap) {
        QorPlayerPref::CurrentGameplayType.Set(GameplayType::MiamiCity);
        QorPlayerPref::IsMultiplayer.Set(true);
        QorPlayerPref::Save();
    }
    DPLoadScreen::Instance().LoadLevel(scene, "LoadScreen");
}

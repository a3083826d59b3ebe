// Keeps the line to the room server, from the lobby to the shared map and back: it connects, follows the room
// from scene to scene, and tells the player when something fails.
#pragma once

#include "engine/core/Component.h"

#include <cstdint>
#include <string>

class r_PhotonHandler final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<r_PhotonHandler> instance;

    void ConnectToPhoton();
    void CreateRoom(const std::string& name, uint8_t limit); // as typed
    void CreateQuickRoom(const std::string& name); // unless there is one now in which he finds company
    void FindRandomRoom();
    void LoadGame();

    static void End(); // whoever leaves for the rest of the game

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    void Listen();
    void OnConnectedToMaster();
    void OnRoomList() const;
    void OnJoinedRoom();
    void OnMasterChanged();
    void OnFailed(int32_t failure);
    void OnDisconnected(int32_t why);
    void Follow(const std::string& scene);

    static bool hasLostRide; // and is to hear of it in the lobby, which has a keeper of its own
    double nextTry = -1;     // below 0: none is wanted
    bool isReturning = false;
};

// A room in the list, with the button that leads into it.
#pragma once

#include "engine/core/Component.h"
#include "packages/rooms/RoomWire.h"

#include <vector>

class Button;
class Label;

class r_RoomBrowserItem final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> m_RoomNameText, m_MapNameText, m_PlayersText;
    Ref<Button> m_JoinRoomButton;
    std::vector<Ref<SceneObject>> seats; // as many as a room can have, then those that are taken
    std::vector<Ref<SceneObject>> taken;

    void SetupRoom(const RoomWire::RoomLine& room);
    void JoinRoom();

private:
    RoomWire::RoomLine m_RoomInfo;
};

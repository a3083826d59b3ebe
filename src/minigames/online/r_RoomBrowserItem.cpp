#include "minigames/online/r_RoomBrowserItem.h"

#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "minigames/online/ServerPopup.h"
#include "minigames/online/r_AudioController.h"
#include "packages/rooms/RoomClient.h"

#include <fmt/format.h>

KIND(r_RoomBrowserItem, Component)
{
    FIELD(m_RoomNameText);
    FIELD(m_MapNameText);
    FIELD(m_PlayersText);
    FIELD(m_JoinRoomButton);
    FIELD(seats);
    FIELD(taken);
}

void r_RoomBrowserItem::SetupRoom(const RoomWire::RoomLine& room)
{
    m_RoomInfo = room;
    m_RoomNameText->SetText(room.name);
    m_MapNameText->SetText(room.properties.gameMap);
    m_PlayersText->SetText(fmt::format("{}/{}", room.players, room.limit));
    for (size_t i = 0; i < seats.size(); ++i) {
        seats[i]->SetActive(i < room.limit);
        taken[i]->SetActive(i < room.players);
    }
    m_JoinRoomButton->SetInteractable(room.players < room.limit);
    m_JoinRoomButton->Object().GetBelow<Label>(true)->SetTerm(room.players < room.limit ? "Join" : "Full");
    m_JoinRoomButton->onClick.Add(this, [this] { JoinRoom(); });
}

void r_RoomBrowserItem::JoinRoom()
{
    r_AudioController::PlayClickSound();
    if (m_RoomInfo.players >= m_RoomInfo.limit) {
        Log::Info("Room is full");
        return;
    }
    ServerPopup::Wait();
    RoomClient::Instance().JoinRoom(m_RoomInfo.name);
}

// The page on which a player opens a room of his own: map, limit, region and name.
#pragma once

#include "engine/core/Component.h"
#include "minigames/online/GameMap.h"
#include "packages/rooms/RoomWire.h"

#include <vector>

class Button;
class Label;
class Picture;
class TextField;

struct r_CreateRoomControllerUI {
    Ref<Picture> m_MapImage;
    Ref<TextField> m_RoomNameInput;
    Ref<Button> m_CreateRoomButton, m_NextGameMapButton, m_PreviousGameMapButton, m_NextPlayerLimitButton,
        m_PreviousPlayerLimitButton, m_NextRegionButton, m_PreviousRegionButton;
    Ref<Label> m_GameMapText, m_PlayerLimitText, m_RegionText;
};

class r_CreateRoomController final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<r_CreateRoomController> instance;
    static constexpr uint8_t QuickLimit = 8;

    std::vector<int32_t> m_PlayerLimit;
    std::vector<std::string> m_Regions;
    std::vector<GameMap> m_GameMaps;
    r_CreateRoomControllerUI m_RoomUI;

    // Of a room that is found for him, or of one as he has chosen.
    static RoomWire::Properties RoomOptions(bool quick);

    void UpdateUI();
    void CheckCurrentRegion();

protected:
    void OnCreated() override;

private:
    void HandleButtons();

    int32_t m_CurrentPlayerLimit = 0, m_CurrentRegion = 0, m_CurrentGameMap = 0;
};

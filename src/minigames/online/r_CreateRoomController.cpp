#include "minigames/online/r_CreateRoomController.h"

#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/TextField.h"
#include "minigames/online/Choosing.h"
#include "minigames/online/OnlyOne.h"
#include "minigames/online/ServerPopup.h"
#include "minigames/online/r_AudioController.h"
#include "minigames/online/r_PhotonHandler.h"

#include <fmt/format.h>

RECORD(GameMap)
{
    FIELD(m_MapName);
    FIELD(m_MapImage);
}
RECORD(r_CreateRoomControllerUI)
{
    FIELD(m_MapImage);
    FIELD(m_RoomNameInput);
    FIELD(m_CreateRoomButton);
    FIELD(m_NextGameMapButton);
    FIELD(m_PreviousGameMapButton);
    FIELD(m_NextPlayerLimitButton);
    FIELD(m_PreviousPlayerLimitButton);
    FIELD(m_NextRegionButton);
    FIELD(m_PreviousRegionButton);
    FIELD(m_GameMapText);
    FIELD(m_PlayerLimitText);
    FIELD(m_RegionText);
}
KIND(r_CreateRoomController, Component)
{
    FIELD(m_PlayerLimit);
    FIELD(m_Regions);
    FIELD(m_GameMaps);
    FIELD(m_RoomUI);
}

Ref<r_CreateRoomController> r_CreateRoomController::instance;

void r_CreateRoomController::OnCreated()
{
    OnlyOne::TakeOver(instance, *this);
    HandleButtons();
    UpdateUI();
}

void r_CreateRoomController::HandleButtons()
{
    Choosing::Bind(m_RoomUI.m_NextGameMapButton, m_RoomUI.m_PreviousGameMapButton, [this](int32_t step) {
        m_CurrentGameMap = Choosing::Next(m_CurrentGameMap, m_GameMaps.size(), step);
        UpdateUI();
    });
    Choosing::Bind(
        m_RoomUI.m_NextPlayerLimitButton, m_RoomUI.m_PreviousPlayerLimitButton, [this](int32_t step) {
            m_CurrentPlayerLimit = Choosing::Next(m_CurrentPlayerLimit, m_PlayerLimit.size(), step);
            UpdateUI();
        });
    Choosing::Bind(m_RoomUI.m_NextRegionButton, m_RoomUI.m_PreviousRegionButton, [this](int32_t step) {
        m_CurrentRegion = Choosing::Next(m_CurrentRegion, m_Regions.size(), step);
        Choosing::UseRegion(m_Regions, m_CurrentRegion);
        UpdateUI();
    });
    m_RoomUI.m_CreateRoomButton->onClick.Add(this, [this] {
        if (!r_PhotonHandler::instance)
            return;
        const int32_t limit =
            m_PlayerLimit.empty() ? QuickLimit : m_PlayerLimit[size_t(m_CurrentPlayerLimit)];
        ServerPopup::Wait();
        r_PhotonHandler::instance->CreateRoom(m_RoomUI.m_RoomNameInput->Text(), uint8_t(limit));
        r_AudioController::PlayClickSound();
    });
}

void r_CreateRoomController::UpdateUI()
{
    if (!m_GameMaps.empty()) {
        const GameMap& map = m_GameMaps[size_t(m_CurrentGameMap)];
        m_RoomUI.m_GameMapText->SetText(map.m_MapName);
        m_RoomUI.m_MapImage->SetSprite(map.m_MapImage);
    }
    if (!m_PlayerLimit.empty())
        m_RoomUI.m_PlayerLimitText->SetText(
            fmt::format("{} {}", m_PlayerLimit[size_t(m_CurrentPlayerLimit)], Texts::GetOrTerm("Players")));
    if (!m_Regions.empty())
        m_RoomUI.m_RegionText->SetText(m_Regions[size_t(m_CurrentRegion)]);
}

void r_CreateRoomController::CheckCurrentRegion()
{
    m_CurrentRegion = Choosing::StoredRegion(m_Regions);
    Choosing::UseRegion(m_Regions, m_CurrentRegion);
    UpdateUI();
}

RoomWire::Properties r_CreateRoomController::RoomOptions(bool quick)
{
    const r_CreateRoomController* page = instance.Get();
    if (!page || page->m_GameMaps.empty())
        return {std::string(GameMap::Shared), 0, quick ? "InLobby" : "InGame"};
    const int32_t map =
        quick ? Random::Shared().Below(int32_t(page->m_GameMaps.size())) : page->m_CurrentGameMap;
    return {page->m_GameMaps[size_t(map)].m_MapName, map, quick ? "InLobby" : "InGame"};
}

#include "minigames/online/r_RoomBrowserController.h"

#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "hud/HudPart.h"
#include "minigames/online/Choosing.h"
#include "minigames/online/r_AudioController.h"
#include "minigames/online/r_RoomBrowserItem.h"
#include "packages/rooms/RoomClient.h"

KIND(r_RoomBrowserController, Component)
{
    FIELD(m_RoomBrowserContent);
    FIELD(m_RoomBrowserItem);
    FIELD(nothingThere);
    FIELD(m_RoomBrowserRefreshButton);
    FIELD(m_NextRegionButton);
    FIELD(m_PreviousRegionButton);
    FIELD(m_RegionText);
    FIELD(m_Regions);
}

Ref<r_RoomBrowserController> r_RoomBrowserController::instance;

void r_RoomBrowserController::OnCreated()
{
    instance = this;
    m_RoomBrowserRefreshButton->onClick.Add(this, [] {
        RoomClient::Instance().JoinLobby("FreeRide");
        r_AudioController::PlayClickSound();
    });
    Choosing::Bind(m_NextRegionButton, m_PreviousRegionButton, [this](int32_t step) {
        m_CurrentRegion = Choosing::Next(m_CurrentRegion, m_Regions.size(), step);
        Choosing::UseRegion(m_Regions, m_CurrentRegion);
        UpdateUI();
    });
    UpdateUI();
}

void r_RoomBrowserController::UpdateUI()
{
    if (!m_Regions.empty())
        m_RegionText->SetText(m_Regions[size_t(m_CurrentRegion)]);
}

void r_RoomBrowserController::CheckCurrentRegion()
{
    m_CurrentRegion = Choosing::StoredRegion(m_Regions);
    Choosing::UseRegion(m_Regions, m_CurrentRegion);
    UpdateUI();
    RefreshRoomBrowser();
}

void r_RoomBrowserController::RefreshRoomBrowser()
{
    m_RoomBrowserContent->ForEachChild([](SceneObject& row) { row.Destroy(); });
    const std::vector<RoomWire::RoomLine>& rooms = RoomClient::Instance().Rooms();
    HudPart::Show(nothingThere, rooms.empty());
    for (const RoomWire::RoomLine& room : rooms)
        if (room.limit > 0)
            m_RoomBrowserItem->Instantiate(m_RoomBrowserContent.Get())
                ->Get<r_RoomBrowserItem>()
                ->SetupRoom(room);
}

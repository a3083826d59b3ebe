// The page that lists the rooms of a region.
#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

class Button;
class Label;

class r_RoomBrowserController final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<r_RoomBrowserController> instance;

    Ref<SceneObject> m_RoomBrowserContent;
    Ref<SceneObject> m_RoomBrowserItem; // a template
    Ref<SceneObject> nothingThere;
    Ref<Button> m_RoomBrowserRefreshButton, m_NextRegionButton, m_PreviousRegionButton;
    Ref<Label> m_RegionText;
    std::vector<std::string> m_Regions;

    void RefreshRoomBrowser();
    void CheckCurrentRegion();

protected:
    void OnCreated() override;

private:
    void UpdateUI();

    int32_t m_CurrentRegion = 0;
};

// The lobby's pages, and the name by which others know the player.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"

#include <string>
#include <vector>

class Button;
class Label;
class TextField;

enum class r_MenuType : int32_t { Empty, Username, RoomBrowser, CreateRoom };
ENUM_NAMES(r_MenuType, {"Empty", r_MenuType::Empty}, {"Username", r_MenuType::Username},
           {"RoomBrowser", r_MenuType::RoomBrowser}, {"CreateRoom", r_MenuType::CreateRoom});

struct m_MenuItem {
    r_MenuType m_MenuType = r_MenuType::Empty;
    Ref<SceneObject> m_Panel;
    Ref<Button> m_OpenButton, m_CloseButton;
    bool m_OnStart = false;
};

class r_MenuController final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<m_MenuItem> m_MenuPanels;
    Ref<SceneObject> m_MenuButtonsPanel;
    Ref<TextField> m_UsernameInput;
    Ref<Button> m_ApplyUsernameButton;
    Ref<Label> m_UsernameText;

    void BackToMenu();
    void FindRandomRoom();

protected:
    void OnStarted() override;

private:
    void DisableAllPanels();
    void SetupMenuPanel(bool show);
    void CheckUsername();
    void HandleButtons();
    void SaveUsername(const std::string& name);
    void Open(const m_MenuItem& page);
};

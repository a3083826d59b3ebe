#include "minigames/online/r_MenuController.h"

#include "engine/core/Handlers.h"
#include "engine/core/Random.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextField.h"
#include "hud/HudPart.h"
#include "minigames/online/ServerPopup.h"
#include "minigames/online/r_AudioController.h"
#include "minigames/online/r_CreateRoomController.h"
#include "minigames/online/r_PhotonHandler.h"
#include "minigames/online/r_RoomBrowserController.h"
#include "packages/rooms/RoomClient.h"
#include "startup/QorPlayerPref.h"
#include "ui/loading/DPLoadScreen.h"

#include <fmt/format.h>

RECORD(m_MenuItem)
{
    FIELD(m_MenuType);
    FIELD(m_Panel);
    FIELD(m_OpenButton);
    FIELD(m_CloseButton);
    FIELD(m_OnStart);
}
KIND(r_MenuController, Component)
{
    FIELD(m_MenuPanels);
    FIELD(m_MenuButtonsPanel);
    FIELD(m_UsernameInput);
    FIELD(m_ApplyUsernameButton);
    FIELD(m_UsernameText);
    OPERATION(BackToMenu);
    OPERATION(FindRandomRoom);
}

void r_MenuController::OnStarted()
{
    // Who comes back into a room that gathers players stays in it.
    const RoomClient& client = RoomClient::Instance();
    if (client.IsInRoom() && client.Room().properties.roomState == "InLobby")
        ServerPopup::Hide();
    else {
        RoomClient::Instance().Disconnect();
        if (r_PhotonHandler::instance)
            r_PhotonHandler::instance->ConnectToPhoton();
    }
    DisableAllPanels();
    SetupMenuPanel(true);
    CheckUsername();
    HandleButtons();
}

void r_MenuController::DisableAllPanels()
{
    for (const m_MenuItem& page : m_MenuPanels)
        HudPart::Show(page.m_Panel, false);
}

void r_MenuController::SetupMenuPanel(bool show)
{
    for (const m_MenuItem& page : m_MenuPanels)
        if (page.m_OnStart)
            HudPart::Show(page.m_Panel, show);
}

void r_MenuController::CheckUsername()
{
    const std::string name = QorPlayerPref::DriverName.Get();
    for (const m_MenuItem& page : m_MenuPanels)
        if (page.m_OnStart && page.m_CloseButton)
            page.m_CloseButton->Object().SetActive(!name.empty());
    if (name.empty())
        return m_UsernameInput->SetText(fmt::format("Player{}", 1 + Random::Shared().Below(998)));
    m_MenuButtonsPanel->SetActive(true);
    SetupMenuPanel(false);
    m_UsernameInput->SetText(name);
    m_UsernameText->SetText(name);
}

void r_MenuController::HandleButtons()
{
    m_ApplyUsernameButton->onClick.Add(this, [this] {
        if (!m_UsernameInput->Text().empty())
            SaveUsername(m_UsernameInput->Text());
        r_AudioController::PlayClickSound();
    });
    for (const m_MenuItem& page : m_MenuPanels) {
        if (page.m_OpenButton)
            page.m_OpenButton->onClick.Add(this, [this, &page] { Open(page); });
        if (page.m_CloseButton)
            page.m_CloseButton->onClick.Add(this, [this] {
                DisableAllPanels();
                r_AudioController::PlayClickSound();
                m_MenuButtonsPanel->SetActive(true);
            });
    }
}

void r_MenuController::Open(const m_MenuItem& page)
{
    DisableAllPanels();
    m_MenuButtonsPanel->SetActive(false);
    r_AudioController::PlayClickSound();
    HudPart::Show(page.m_Panel, true);
    if (page.m_MenuType == r_MenuType::Username)
        m_UsernameInput->Focus();
    if (page.m_MenuType == r_MenuType::RoomBrowser && r_RoomBrowserController::instance)
        r_RoomBrowserController::instance->CheckCurrentRegion();
    if (page.m_MenuType == r_MenuType::CreateRoom && r_CreateRoomController::instance)
        r_CreateRoomController::instance->CheckCurrentRegion();
}

// The server cleans names and tells them to the others: it hears of a new one with a new greeting.
void r_MenuController::SaveUsername(const std::string& name)
{
    QorPlayerPref::DriverName.Set(name);
    QorPlayerPref::Save();
    m_UsernameText->SetText(name);
    DisableAllPanels();
    m_MenuButtonsPanel->SetActive(true);
    RoomClient::Instance().Disconnect();
    if (r_PhotonHandler::instance)
        r_PhotonHandler::instance->ConnectToPhoton();
}

void r_MenuController::BackToMenu()
{
    r_PhotonHandler::End();
    QorPlayerPref::Region.Delete();
    DPLoadScreen::Instance().LoadLevel("MainMenuScene", "LoadScreen");
}

void r_MenuController::FindRandomRoom()
{
    if (!RoomClient::Instance().IsConnected() || !r_PhotonHandler::instance)
        return;
    ServerPopup::Wait();
    r_PhotonHandler::instance->FindRandomRoom();
}

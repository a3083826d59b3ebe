#include "minigames/online/ServerPopup.h"

#include "engine/core/Handlers.h"
#include "engine/ui/Label.h"
#include "packages/rooms/RoomClient.h"

KIND(ServerPopup, Component)
{
    FIELD(title);
    FIELD(text);
    FIELD(waiting);
    FIELD(told);
    HANDLER(Close, ServerPopup::Hide());
}

Ref<ServerPopup> ServerPopup::instance;

void ServerPopup::OnCreated()
{
    instance = this;
}

void ServerPopup::Wait()
{
    if (!instance)
        return;
    const RoomClient::Loss farewell = RoomClient::Instance().latestFarewell;
    if (farewell == RoomClient::Loss::ServerEnded)
        return instance->Show("The server has closed", "It goes on by itself when it opens again.", true);
    if (farewell == RoomClient::Loss::ServerFull)
        return instance->Show("The server is full", "It goes on by itself when somebody leaves.", true);
    instance->Show("Looking for the server", "It goes on by itself as soon as one answers.", true);
}

void ServerPopup::TellOfVersion()
{
    if (instance)
        instance->Show("The server has another version", "Update the game to drive with others.", true);
}

void ServerPopup::Tell(std::string_view why)
{
    if (instance)
        instance->Show("That didn't work", why, false);
}

void ServerPopup::TellOfLostRide()
{
    if (instance)
        instance->Show("You lost the others", "The connection was interrupted.", false);
}

void ServerPopup::Hide()
{
    if (instance)
        instance->Object().SetActive(false);
}

void ServerPopup::Show(std::string_view newTitle, std::string_view newText, bool isWaiting)
{
    Object().SetActive(true);
    title->SetTerm(newTitle);
    text->SetTerm(newText);
    waiting->SetActive(isWaiting);
    told->SetActive(!isWaiting);
}

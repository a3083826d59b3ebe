// Covers the lobby while it waits for the server, and says why something didn't happen. There is always a way
// on.
#pragma once

#include "engine/core/Component.h"

#include <string_view>

class Label;

class ServerPopup final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<ServerPopup> instance;

    Ref<Label> title, text;
    Ref<SceneObject> waiting, told; // the buttons of each

    static void Wait();                     // until the server answers
    static void TellOfVersion();            // it never will
    static void Tell(std::string_view why); // a term
    static void TellOfLostRide();
    static void Hide();

protected:
    void OnCreated() override;

private:
    void Show(std::string_view newTitle, std::string_view newText, bool isWaiting);
};

// A player in the list of those who are there.
#pragma once

#include "engine/core/Component.h"

#include <string_view>

class Label;
class Picture;

class r_LobbyEntry final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> m_PlayerNameText, initial;
    Ref<Picture> face;
    Ref<SceneObject> self; // the sign of whoever looks

    void SetupLobbyPlayer(std::string_view name, int32_t place, bool isSelf);
    void SetupFreeSeat();
};

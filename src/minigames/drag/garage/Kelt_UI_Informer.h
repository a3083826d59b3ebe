// The message line of the drag garage.
#pragma once

#include "engine/core/Component.h"

#include <string_view>

class Label;

class Kelt_UI_Informer final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<Kelt_UI_Informer> instance;

    Ref<SceneObject> content;
    Ref<Label> infoText;

    void Info(std::string_view info);        // for 1.5 seconds
    static void Tell(std::string_view term); // in the player's language, where there is such a line

protected:
    void OnCreated() override { instance = this; }
    void OnFrame() override;

private:
    float timer = 0;
};

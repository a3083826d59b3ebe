// The panel of the tuning garage: a menu of what is sold there, and the page that was chosen. When the panel
// closes, whoever closes it, the car leaves the stage.
#pragma once

#include "engine/core/Component.h"

#include <string>

class Label;

namespace Hearthforge {

class TuningMenu final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> menu;
    Ref<SceneObject> wait; // tells how long the car stays here
    Ref<Label> waitText;

    // Where the garage's camera looks from, and by how many metres the car stands beside the picture's
    // middle.
    static void LookFrom(const std::string& view, float aside = 0);

    void Open(Ref<SceneObject> page);
    void ShowMenu();

protected:
    void OnEnabled() override { ShowMenu(); }
    void OnFrame() override;
    void OnDisabled() override;

private:
    Ref<SceneObject> openPage;
};

}

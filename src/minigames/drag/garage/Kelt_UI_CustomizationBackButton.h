// Leads from the drag garage's parts back to its cars, unless there is still something in the cart.
#pragma once

#include "engine/core/Component.h"

class Kelt_UI_CustomizationBackButton final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> mainMenuPanel;

protected:
    void OnCreated() override;

private:
    void OnClick() const;
};

// Where a panel belongs in a scene: its instance stands right after its slot. Buttons of the scene drive the
// panel through it.
#pragma once

#include "engine/core/Component.h"
#include "ui/panels/PanelId.h"

class PanelSlot final : public Component {
    MEMBERS_BY_NAME

public:
    PanelId id = PanelId::None;

    static PanelSlot* Find(PanelId id); // hidden ones too

    void Show();
    void Hide();
    void SetActive(bool value);
    void Call(const std::string& typeDotMethod); // of a component on the panel itself, which stays as it is

protected:
    void OnCreated() override;
    void OnDestroyed() override;
};

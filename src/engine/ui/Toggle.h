// A switch that is on or off.
#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Selectable.h"

class Toggle final : public Selectable {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> shownWhenOn;
    Ref<SceneObject> shownWhenOff;
    Event<bool> onValueChanged;

    bool IsOn() const { return isOn; }
    void SetOn(bool on);
    void SetOnSilently(bool on);

protected:
    void OnEnabled() override;
    void OnClicked(const Pointer& pointer) override;

private:
    void Show() const;
    bool isOn = false;
};

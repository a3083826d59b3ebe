// The page of the office's menu with all cars of the player, in the order of their spots.
#pragma once

#include "engine/core/Component.h"

class MyCarElement;

class MyCarsContent final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<MyCarsContent> instance;

    Ref<SceneObject> MyCarTemplate; // a row
    Ref<SceneObject> ContentMyCars;
    Ref<SceneObject> noCars;                // shown in their place
    Ref<MyCarElement> SelectedMyCarElement; // whose popup is open
    Ref<SceneObject> TeleportPopup;

    void BuyTeleport();
    void BuyRewardedTeleport();

protected:
    void OnCreated() override { instance = this; }
    void OnEnabled() override;

private:
    Routine ShowMyCars();
};

// The cars that people in the town sell today, in the first economy. Whoever is listed keeps his car for the
// player.
#pragma once

#include "engine/core/Component.h"

class LocalCarListElement;

class LocalCarsList final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<LocalCarsList> instance;

    Ref<SceneObject> LocalListElement; // the row's template
    Ref<SceneObject> CarListContent;
    Ref<LocalCarListElement> SelectedLocalListElement; // whose popup is open
    Ref<SceneObject> TeleportPopup;

    void ClearList();
    void CreateList();
    void BuyTeleport();
    void BuyRewardedTeleport();
    void RefreshLocalCarList(); // for an advert

protected:
    void OnCreated() override { instance = this; }
    void OnEnabled() override { CreateList(); }
};

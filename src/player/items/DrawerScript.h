// A drawer that the player pulls out, and what lies in it.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class DrawerScript final : public Component {
    MEMBERS_BY_NAME

public:
    bool isOpened = false;
    bool isLocked = false;
    int32_t KeyID_ToOpen = 0;
    double LastTimeTry = -1;
    Ref<SceneObject> itemInDrawer; // can't be reached before the drawer is open

    void Interact();

protected:
    void OnStarted() override;

private:
    bool Unlock(); // false: he lacks the key
    void ActivateInsideCollider();
};

}

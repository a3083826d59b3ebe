// A cupboard that the player opens once, and what stands in it.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class CabinetScript final : public Component {
    MEMBERS_BY_NAME

public:
    bool isOpened = false;
    Ref<SceneObject> itemInCabinet; // can't be reached before the cupboard is open

    void Open();

protected:
    void OnStarted() override;

private:
    void ActivateInsideCollider();
};

}

// The button that opens the statistics. A dot on it says that they have changed since.
#pragma once

#include "engine/core/Component.h"

#include <string>

class PlayerStatsOpener final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> popupPrefab, newDot;

    void Open();
    static std::string Signature(); // of the figures that count as news

protected:
    void OnEnabled() override { nextCheck = 0; }
    void OnFrame() override;

private:
    Ref<SceneObject> popup;
    double nextCheck = 0; // in unscaled time
};

// The HUD's hub in the gameplay scene.
#pragma once

#include "engine/core/Component.h"

#include <string>

class Picture;
class Label;

namespace Hearthforge {

class GameCanvas final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<GameCanvas> Instance;

    bool isPaused = false;
    Ref<Picture> Image_Stamina;

    // Hidden, since the notification band speaks for them.
    Ref<SceneObject> Panel_WarningPanel, NotificationTop, StickyNotificationTop, NotificationMinimap;
    Ref<Label> DealershipTxt;

    void Show_Warning_Not(const std::string& text, bool positive);
    void UpdateStamina();

protected:
    void OnCreated() override;
};

}

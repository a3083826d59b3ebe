// Shows messages one after the other in as many slots as it has.
#pragma once

#include "engine/core/Component.h"
#include "minigames/drift/NotificationProperties.h"

#include <deque>
#include <vector>

class Notification;

class NotificationDisplay final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> slotTemplate;
    Ref<SceneObject> parent;
    int32_t max = 1;

    void Show(const NotificationProperties& properties);

protected:
    void OnStarted() override;
    void OnLateFrame() override;

private:
    std::deque<NotificationProperties> queue;
    std::vector<Ref<Notification>> instances;
};

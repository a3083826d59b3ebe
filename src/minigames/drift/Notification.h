// A short message on the screen of a driving scene, in a slot that is used again.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "minigames/drift/NotificationProperties.h"

class ElementClipPlayer;
class Label;
class Picture;

class Notification final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> messageText, amountText;
    Ref<Picture> icon; // of coins
    float visibleDuration = 2;
    Ref<ElementClipPlayer> animator; // with "Enter" and "Exit"

    void Show(const NotificationProperties& properties);
    void Clear();

protected:
    void OnCreated() override;

private:
    Routine Showing(float duration);

    Color defaultTextColor{1}, defaultAmountColor{1};
};

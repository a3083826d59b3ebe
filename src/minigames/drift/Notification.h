// A short message on the screen of a driving scene, in a slot that is used again.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <optional>
#include <string>

class ElementClipPlayer;
class Label;
class Picture;

struct NotificationProperties {
    std::string message;
    std::string amount{};
    float duration = 0; // seconds; 0: as long as the slot shows all others
    std::optional<Color> messageColor{}, amountColor{};
    bool prioritize = false; // it takes the place of what is there and waits
    bool goldSprite = false;
};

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

// One line of a talk: who says it, and what.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/Sprite.h"

#include <string>
#include <string_view>

class Label;
class Picture;

class MessageBubble final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> speakerLabel;
    Ref<SceneObject> simpleTextGO; // the plain form
    Ref<Label> simpleText;
    Ref<SceneObject> richGO; // the form with a price of its own
    Ref<Label> prefixText, priceText;
    Ref<Picture> moneyIcon;
    std::string moneyIconName = "MoneyIcon";

    void SetPlain(std::string_view speaker, std::string_view message); // the speaker by his term
    void SetPriceLine(std::string_view speaker, const std::string& prefix, int32_t price);
    void SetPriceLine(std::string_view speaker, const std::string& prefix, const SpritePtr& icon,
                      int32_t price);

protected:
    void OnLateFrame() override;

private:
    void ShowForm(std::string_view speaker, bool isRich) const;

    bool isFaded = false;
};

// A talk about the price of a car, as bubbles below each other: what the talks with sellers and with buyers
// have in common.
#pragma once

#include "engine/core/Component.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class Button;
class Label;
class MessageBubble;
class ScrollView;

class BargainChat : public Component {
    MEMBERS_BY_NAME

public:
    Ref<ScrollView> scrollRect;
    Ref<SceneObject> chatContent; // where the bubbles are
    Ref<MessageBubble> youBubblePrefab;
    std::string moneyIconName = "MoneyIcon";
    Ref<SceneObject> optionButtons;  // shown while it is the player's turn
    Ref<Button> tapToContinueButton; // a talk may do without
    Ref<Label> tapToContinueText;    // blinks meanwhile
    Ref<SceneObject> BargainBtn;     // hidden once a price is agreed

    // The term's text with the price at its "{0}", else behind it.
    static std::string PriceLine(const std::string& term, int32_t price, const std::string& iconName);
    static std::string RandomOfOrDefault(const std::vector<std::string>& terms, const std::string& fallback);

    void ClearChat();
    void SnapToBottom();

protected:
    BargainChat() = default;

    void AddBubble(const Ref<MessageBubble>& kind, std::string_view speaker, std::string_view line);
    void AddYouBubble(std::string_view line);

    void ShowTapButton();
    void HideTapButton();
    void ShowOptionButtons(); // where he may be about to tap on

    // How the first economy decides: after each refusal the other side gives in a little more easily.
    static float MovedRoll(float roll, float chance, int32_t refusals);

private:
    Routine Blink();
    RoutineHandle flashingCoroutine;
};

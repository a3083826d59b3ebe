// A line that players type into.
#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Selectable.h"

class Label;

class TextField final : public Selectable {
    MEMBERS_BY_NAME

public:
    Ref<Label> label;
    Ref<Label> placeholder; // shown while there is no text
    Ref<Graphic> caret;
    Ref<SceneObject> shownWhenFocused;
    int characterLimit = 0; // 0: none
    bool takesDigitsOnly = false;
    Event<std::string> onValueChanged;
    Event<std::string> onEndEdit;

    const std::string& Text() const { return text; }
    void SetText(std::string_view newText);
    void SetTextSilently(std::string_view newText);

    bool IsFocused() const { return isFocused; }
    void Focus();
    void EndEdit();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void OnClicked(const Pointer& pointer) override;

private:
    void Show();
    void Type(std::string_view typed);
    void EraseCharacter();

    std::string text;
    bool isFocused = false;
};

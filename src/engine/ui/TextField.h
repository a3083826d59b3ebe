// A line that players type into. A text longer than the field moves along with the caret.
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
    int characterLimit = 100; // 0: none
    bool takesDigitsOnly = false;
    Event<std::string> onValueChanged;
    Event<std::string> onEndEdit;

    const std::string& Text() const { return text; }
    void SetText(std::string_view newText);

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
    void ShowCaret();
    void Type(std::string_view typed);
    void FollowKeys();
    void Change(std::string newText, size_t newPlace);
    void Erase(size_t begin, size_t end);
    size_t Before(size_t place) const; // the character's begin
    size_t Behind(size_t place) const;

    std::string text;
    size_t caretPlace = 0; // the byte before which it stands
    bool isFocused = false;
};

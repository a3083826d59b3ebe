#include "engine/ui/TextField.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>
#include <cmath>

KIND(TextField, Selectable)
{
    FIELD(text);
    FIELD(label);
    FIELD(placeholder);
    FIELD(caret);
    FIELD(shownWhenFocused);
    FIELD(characterLimit);
    FIELD(takesDigitsOnly);
    FIELD(onValueChanged);
    FIELD(onEndEdit);
}

namespace {

bool BeginsCharacter(char byte)
{
    return (uint8_t(byte) & 0xC0) != 0x80;
}

size_t CountCharacters(std::string_view utf8)
{
    return size_t(std::ranges::count_if(utf8, &BeginsCharacter));
}

}

void TextField::SetText(std::string_view newText)
{
    if (newText == text)
        return;
    SetTextSilently(newText);
    onValueChanged.Raise(text);
}

void TextField::SetTextSilently(std::string_view newText)
{
    text = newText;
    Show();
}

void TextField::Show()
{
    if (label) {
        label->hasTags = false;
        label->SetText(text);
    }
    if (placeholder)
        placeholder->Object().SetActive(text.empty() && !isFocused);
    if (shownWhenFocused)
        shownWhenFocused->SetActive(isFocused);
    if (!caret)
        return;
    caret->Object().SetActive(isFocused);
    if (label)
        caret->Area().SetPosition({label->PreferredSize().x + 3, caret->Area().Position().y});
}

void TextField::Type(std::string_view typed)
{
    std::string longer = text;
    for (size_t i = 0; i < typed.size();) {
        size_t end = i + 1;
        while (end < typed.size() && !BeginsCharacter(typed[end]))
            ++end;
        const bool isWanted = !takesDigitsOnly || (typed[i] >= '0' && typed[i] <= '9');
        const bool hasRoom = characterLimit <= 0 || int(CountCharacters(longer)) < characterLimit;
        if (isWanted && hasRoom && uint8_t(typed[i]) >= ' ')
            longer += typed.substr(i, end - i);
        i = end;
    }
    SetText(longer);
}

void TextField::EraseCharacter()
{
    std::string shorter = text;
    while (!shorter.empty() && !BeginsCharacter(shorter.back()))
        shorter.pop_back();
    if (!shorter.empty())
        shorter.pop_back();
    SetText(shorter);
}

void TextField::Focus()
{
    if (isFocused || !IsInteractable())
        return;
    isFocused = true;
    Input::SetTyping(true);
    Show();
}

void TextField::EndEdit()
{
    if (!isFocused)
        return;
    isFocused = false;
    Input::SetTyping(false);
    Show();
    onEndEdit.Raise(text);
}

void TextField::OnEnabled()
{
    Selectable::OnEnabled();
    Show();
}

void TextField::OnDisabled()
{
    EndEdit();
}

void TextField::OnClicked(const Pointer& /*pointer*/)
{
    Focus();
}

void TextField::OnFrame()
{
    Selectable::OnFrame();
    if (!isFocused)
        return;
    if (!Input::TypedText().empty())
        Type(Input::TypedText());
    if (Input::WentDown(Key::Backspace))
        EraseCharacter();
    if (caret)
        caret->SetAlpha(std::fmod(Clock::UnscaledTime(), 1.0) < 0.55 ? 1.0f : 0.0f);
    const bool isElsewhere = Input::WentDown(Key::MouseLeft) && GetState() == State::Normal;
    if (Input::WentDown(Key::Return) || Input::WentDown(Key::Escape) || isElsewhere)
        EndEdit();
}

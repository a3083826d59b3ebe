#include "engine/ui/TextField.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>
#include <cmath>
#include <utility>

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

Ref<TextField> typedInto; // there is one keyboard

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
    Change(std::string(newText), newText.size());
}

void TextField::Show()
{
    if (label) {
        label->hasTags = false;
        label->wraps = false;
        label->SetText(text);
    }
    if (placeholder)
        placeholder->Object().SetActive(text.empty() && !isFocused);
    if (shownWhenFocused)
        shownWhenFocused->SetActive(isFocused);
    if (caret)
        caret->Object().SetActive(isFocused);
    ShowCaret();
}

// Scrolls as little as it takes to have the caret in sight and no gap behind the text.
void TextField::ShowCaret()
{
    if (!label)
        return;
    constexpr float Gap = 3, CaretRoom = 8;
    const float before = label->WidthOf(std::string_view(text).substr(0, caretPlace));
    const float room = std::max(label->Area().Size().x - CaretRoom, 0.0f);
    const float most = std::max(label->WidthOf(text) - room, 0.0f);
    const float scrolled =
        isFocused ? std::clamp(label->Scrolled(), std::max(before - room, 0.0f), std::min(before, most)) : 0;
    label->ScrollTo(scrolled);
    if (caret)
        caret->Area().SetPosition({before - scrolled + Gap, caret->Area().Position().y});
}

void TextField::Type(std::string_view typed)
{
    std::string longer = text;
    size_t place = caretPlace;
    for (size_t i = 0; i < typed.size();) {
        size_t end = i + 1;
        while (end < typed.size() && !BeginsCharacter(typed[end]))
            ++end;
        const bool isWanted = !takesDigitsOnly || (typed[i] >= '0' && typed[i] <= '9');
        const bool hasRoom = characterLimit <= 0 || int(CountCharacters(longer)) < characterLimit;
        if (isWanted && hasRoom && uint8_t(typed[i]) >= ' ') {
            longer.insert(place, typed.substr(i, end - i));
            place += end - i;
        }
        i = end;
    }
    Change(std::move(longer), place);
}

void TextField::Change(std::string newText, size_t newPlace)
{
    if (newText == text)
        return;
    text = std::move(newText);
    caretPlace = newPlace;
    Show();
    onValueChanged.Raise(text);
}

void TextField::Erase(size_t begin, size_t end)
{
    std::string shorter = text;
    Change(shorter.erase(begin, end - begin), begin);
}

size_t TextField::Before(size_t place) const
{
    while (place > 0 && !BeginsCharacter(text[--place]))
        ;
    return place;
}

size_t TextField::Behind(size_t place) const
{
    while (place < text.size() && ++place < text.size() && !BeginsCharacter(text[place]))
        ;
    return place;
}

void TextField::FollowKeys()
{
    const size_t before = caretPlace;
    if (Input::IsTyped(Key::Left))
        caretPlace = Before(caretPlace);
    if (Input::IsTyped(Key::Right))
        caretPlace = Behind(caretPlace);
    if (Input::IsTyped(Key::Home))
        caretPlace = 0;
    if (Input::IsTyped(Key::End))
        caretPlace = text.size();
    if (caretPlace != before)
        ShowCaret();
    if (Input::IsTyped(Key::Backspace))
        Erase(Before(caretPlace), caretPlace);
    if (Input::IsTyped(Key::Delete))
        Erase(caretPlace, Behind(caretPlace));
}

void TextField::Focus()
{
    if (isFocused || !IsInteractable())
        return;
    isFocused = true;
    caretPlace = text.size();
    Input::SetTyping(true);
    Show();
    if (const Ref<TextField> other = std::exchange(typedInto, this))
        other->EndEdit();
}

void TextField::EndEdit()
{
    if (!isFocused)
        return;
    isFocused = false;
    if (typedInto == this) {
        typedInto = nullptr;
        Input::SetTyping(false);
    }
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
    FollowKeys();
    if (caret)
        caret->SetAlpha(std::fmod(Clock::UnscaledTime(), 1.0) < 0.55 ? 1.0f : 0.0f);
    const bool isElsewhere = Input::WentDown(Key::MouseLeft) && GetState() == State::Normal;
    if (Input::WentDown(Key::Return) || Input::WentDown(Key::Escape) || isElsewhere)
        EndEdit();
}

#include "engine/input/Input.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <array>
#include <bitset>
#include <map>
#include <optional>
#include <utility>

namespace {

using Keys = std::bitset<size_t(Key::Count)>;

constexpr int64_t MouseFinger = -1;

// clang-format off
constexpr std::array<std::string_view, size_t(Key::Count)> keyNames{
    "",
    "A", "B", "C", "D", "E", "F", "G", "H", "I", "J", "K", "L", "M",
    "N", "O", "P", "Q", "R", "S", "T", "U", "V", "W", "X", "Y", "Z",
    "0", "1", "2", "3", "4", "5", "6", "7", "8", "9",
    "Space", "Return", "Escape", "Tab", "Backspace", "Delete", "Home", "End", "Up", "Down", "Left", "Right", ",", ".",
    "Left Shift", "Right Shift", "Left Ctrl", "Right Ctrl", "Left Alt", "Right Alt",
    "F1", "F2", "F3", "F4", "F5", "F6", "F7", "F8", "F9", "F10", "F11", "F12",
    "Left Mouse", "Right Mouse", "Middle Mouse"};
// clang-format on

struct Axis {
    std::string_view name;
    float fed = 0;  // since the last frame
    float read = 0; // what this frame sees
};

// What arrives between two frames is gathered, then shown to one frame as a whole.
struct State {
    Keys down, pressed, repeated, released;
    Vec2 mousePosition{0};
    Vec2 mouseMovement{0};
    std::vector<Touch> touches;
    std::string text;
};

std::map<std::string, std::string, std::less<>> caps; // of a layout with other letters
State gathered;
State shown;
std::array<Axis, 5> axes{{{"Horizontal"}, {"Vertical"}, {"Mouse X"}, {"Mouse Y"}, {"Mouse ScrollWheel"}}};
std::optional<Vec2> movedOnTo;   // by the mouse since it clicked: the click counts where it was
std::vector<int64_t> endingNext; // fingers lifted in the frame they came down: it still shows the beginning
int64_t pressingFinger = 0;      // acts as the mouse's left button
bool isMouseFinger = false;
bool isTyping = false;
CursorMode cursor = CursorMode::Free;

// Keys that write something belong to the text field that is typed into.
bool IsHeard(Key key)
{
    return !isTyping || key > Key::Space;
}

Axis* FindAxis(std::string_view name)
{
    const auto found = std::ranges::find(axes, name, &Axis::name);
    return found != axes.end() ? &*found : nullptr;
}

// In a long frame it may be up again by now.
bool IsDown(Key key)
{
    return Input::IsHeld(key) || Input::WentDown(key);
}

// An axis of two keys that each have a twin.
float Pair(Key more, Key alsoMore, Key less, Key alsoLess)
{
    return float(IsDown(more) || IsDown(alsoMore)) - float(IsDown(less) || IsDown(alsoLess));
}

void BeginFrame()
{
    shown = gathered;
    gathered.pressed.reset();
    gathered.repeated.reset();
    gathered.released.reset();
    gathered.mouseMovement = Vec2(0);
    gathered.text.clear();
    if (movedOnTo)
        gathered.mousePosition = *std::exchange(movedOnTo, {});
    std::erase_if(gathered.touches, [](const Touch& touch) { return touch.phase == Touch::Phase::Ended; });
    for (Touch& touch : gathered.touches) {
        const bool isEnding = std::erase(endingNext, touch.finger) > 0;
        touch.phase = isEnding ? Touch::Phase::Ended : Touch::Phase::Held;
        touch.movement = Vec2(0);
    }

    for (Axis& axis : axes)
        axis.read = std::exchange(axis.fed, 0.0f);
    axes[0].read = std::clamp(axes[0].read + Pair(Key::D, Key::Right, Key::A, Key::Left), -1.0f, 1.0f);
    axes[1].read = std::clamp(axes[1].read + Pair(Key::W, Key::Up, Key::S, Key::Down), -1.0f, 1.0f);
    axes[2].read += shown.mouseMovement.x / Input::PixelsPerMouseUnit;
    axes[3].read += shown.mouseMovement.y / Input::PixelsPerMouseUnit;
}

const Loop::Hook beginFrame(Loop::Moment::Begin, -50, &BeginFrame);

}

bool Input::IsHeld(Key key)
{
    return shown.down[size_t(key)] && IsHeard(key);
}

bool Input::IsAltHeld()
{
    return IsDown(Key::LeftAlt) || IsDown(Key::RightAlt);
}

bool Input::WentDown(Key key)
{
    return shown.pressed[size_t(key)] && IsHeard(key);
}

bool Input::IsTyped(Key key)
{
    return WentDown(key) || (shown.repeated[size_t(key)] && IsHeard(key));
}

bool Input::WentUp(Key key)
{
    return shown.released[size_t(key)];
}

std::string_view Input::NameOf(Key key)
{
    return keyNames[size_t(key)];
}

std::string Input::CapOf(std::string_view key)
{
    const auto cap = caps.find(key);
    return cap != caps.end() ? cap->second : "";
}

void Input::FeedCap(std::string_view key, std::string_view cap)
{
    caps.insert_or_assign(std::string(key), cap);
}

Key Input::KeyNamed(std::string_view name)
{
    const auto found = std::ranges::find(keyNames, name);
    return found != keyNames.end() ? Key(found - keyNames.begin()) : Key::None;
}

float Input::Axis(std::string_view name)
{
    if (const ::Axis* axis = FindAxis(name))
        return axis->read;
    static std::vector<std::string> reported;
    if (std::ranges::find(reported, name) == reported.end())
        Log::Error("No input axis \"{}\"", reported.emplace_back(name));
    return 0;
}

Vec2 Input::MousePosition()
{
    return shown.mousePosition;
}

const std::vector<Touch>& Input::Touches()
{
    return shown.touches;
}

const std::string& Input::TypedText()
{
    return shown.text;
}

void Input::SetMouseIsFinger(bool isFinger)
{
    isMouseFinger = isFinger;
}

void Input::SetTyping(bool typing)
{
    isTyping = typing;
}

bool Input::IsTyping()
{
    return isTyping;
}

CursorMode Input::Cursor()
{
    return cursor;
}

void Input::SetCursor(CursorMode mode)
{
    cursor = mode;
}

void Input::AddToAxis(std::string_view name, float value)
{
    if (::Axis* axis = FindAxis(name))
        axis->fed += value;
}

static bool SetKey(Key key, bool isDown)
{
    const size_t index = size_t(key);
    if (gathered.down[index] == isDown) {
        gathered.repeated[index] = isDown;
        return false;
    }
    gathered.down[index] = isDown;
    (isDown ? gathered.pressed : gathered.released)[index] = true;
    return true;
}

void Input::FeedKey(Key key, bool isDown)
{
    if (SetKey(key, isDown) && key == Key::MouseLeft && isMouseFinger)
        FeedTouch(MouseFinger, isDown ? Touch::Phase::Began : Touch::Phase::Ended, gathered.mousePosition);
}

void Input::FeedMouse(const Vec2& position, const Vec2& movement)
{
    const size_t button = size_t(Key::MouseLeft);
    if (gathered.pressed[button] || gathered.released[button])
        movedOnTo = position;
    else
        gathered.mousePosition = position;
    gathered.mouseMovement += movement;
    if (isMouseFinger && gathered.down[size_t(Key::MouseLeft)])
        FeedTouch(MouseFinger, Touch::Phase::Held, position);
}

void Input::FeedWheel(float notches)
{
    AddToAxis("Mouse ScrollWheel", notches * 0.1f);
}

void Input::FeedTouch(int64_t finger, Touch::Phase phase, const Vec2& position)
{
    std::vector<Touch>& touches = gathered.touches;
    auto touch = std::ranges::find_if(touches, [finger](const Touch& known) {
        return known.finger == finger && known.phase != Touch::Phase::Ended;
    });
    if (phase == Touch::Phase::Began && touch == touches.end()) {
        touches.push_back({finger, phase, position, Vec2(0)});
        if (finger != MouseFinger && touches.size() == 1) {
            pressingFinger = finger;
            gathered.mousePosition = position;
            SetKey(Key::MouseLeft, true); // not as a second finger
        }
        return;
    }
    if (touch == touches.end())
        return;
    touch->movement += position - touch->position;
    touch->position = position;
    if (phase != Touch::Phase::Ended)
        return;
    if (touch->phase == Touch::Phase::Began)
        endingNext.push_back(finger);
    else
        touch->phase = Touch::Phase::Ended;
    if (finger != MouseFinger && finger == pressingFinger)
        SetKey(Key::MouseLeft, false);
}

void Input::FeedText(std::string_view utf8)
{
    gathered.text += utf8;
}

void Input::ReleaseAll()
{
    for (size_t key = 0; key < size_t(Key::Count); ++key)
        FeedKey(Key(key), false);
    for (Touch& touch : gathered.touches)
        touch.phase = Touch::Phase::Ended;
}

bool ValueFromText(Key& key, std::string_view text)
{
    key = Input::KeyNamed(text);
    return key != Key::None;
}

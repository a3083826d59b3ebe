// What the player's hands do: keys, mouse, wheel and fingers, as one frame sees them.
//
// Windows, tests and on-screen controls all feed the same events, so a test presses like a player. Positions
// are pixels from the lower left corner of the window.
#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// clang-format off
enum class Key : uint8_t {
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    Space, Return, Escape, Tab, Backspace, Delete, Home, End, Up, Down, Left, Right, Comma, Period,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    MouseLeft, MouseRight, MouseMiddle,
    Count
};
// clang-format on

struct Touch {
    enum class Phase : uint8_t { Began, Held, Ended };

    int64_t finger = 0;
    Phase phase = Phase::Began;
    Vec2 position{0};
    Vec2 movement{0}; // since the last frame
};

enum class CursorMode : uint8_t { Free, Confined, Locked }; // locked: hidden, and only its movement is told

namespace Input {

// Keys; the mouse's buttons are keys too.
bool IsHeld(Key key);
bool IsAltHeld();
bool WentDown(Key key); // in this frame
bool WentUp(Key key);
bool IsTyped(Key key);            // went down, or repeats while it is held as others do on this desktop
std::string_view NameOf(Key key); // as prompts show it
Key KeyNamed(std::string_view name);
std::string CapOf(std::string_view key); // here, of a key by which one steers; empty: it isn't one

// "Horizontal" and "Vertical" (-1 to 1), "Mouse X" and "Mouse Y" (movement in this frame, 20 pixels are 1),
// "Mouse ScrollWheel" (0.1 a notch). An unknown axis reads 0 and is reported once.
float Axis(std::string_view name);
inline constexpr float PixelsPerMouseUnit = 20;

Vec2 MousePosition();
const std::vector<Touch>& Touches();
const std::string& TypedText(); // UTF-8, of this frame

// With a mouse that stands for a finger, its left button is touch 0 as well.
void SetMouseIsFinger(bool isFinger);

// While a text field has the keyboard: letters are text then, and no keys of the game.
void SetTyping(bool isTyping);
bool IsTyping();

CursorMode Cursor();
void SetCursor(CursorMode mode);

// On-screen sticks and pads add to an axis for the frame that comes.
void AddToAxis(std::string_view name, float value);

// Fed by the window, by tests and by nobody else. A key that is down already repeats.
void FeedKey(Key key, bool isDown);
void FeedMouse(const Vec2& position, const Vec2& movement);
void FeedWheel(float notches);
void FeedTouch(int64_t finger, Touch::Phase phase, const Vec2& position);
void FeedCap(std::string_view key, std::string_view cap);
void FeedText(std::string_view utf8);
void ReleaseAll(); // the window lost the keyboard

}

bool ValueFromText(Key& key, std::string_view text); // by its name

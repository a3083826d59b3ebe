// What the keys of other layouts do in the game's window.
#include "engine/device/Window.h"

#include "engine/core/Loop.h"
#include "engine/input/Input.h"

#include <SDL.h>

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

void Press(Window& window, SDL_Scancode place, SDL_Keycode typed, bool isDown, uint16_t with = 0)
{
    SDL_Event event{};
    event.type = isDown ? SDL_KEYDOWN : SDL_KEYUP;
    event.key.keysym = {place, typed, with, 0};
    SDL_PushEvent(&event);
    window.HandleEvents();
    Loop::RunFrame(0.02);
}

}

TEST(Window, HearsTheKeysOfOtherLayouts)
{
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Window window("Keys", 64, 64);
    struct Case {
        const char* what;
        SDL_Scancode place;
        SDL_Keycode typed;
        Vec2 way; // that one walks: aside, ahead
        Key key;
    };
    const Case cases[] = {
        {"English W", SDL_SCANCODE_W, SDLK_w, {0, 1}, Key::None},
        {"French Z, where W lies", SDL_SCANCODE_W, SDLK_z, {0, 1}, Key::Z},
        {"French W", SDL_SCANCODE_Z, SDLK_w, {0, 1}, Key::W},
        {"French 1, which types &", SDL_SCANCODE_1, SDLK_AMPERSAND, {0, 0}, Key::Digit1},
        {"French :, where . lies", SDL_SCANCODE_PERIOD, SDLK_COLON, {0, 0}, Key::Period},
        {"Colemak S, where D lies", SDL_SCANCODE_D, SDLK_s, {1, 0}, Key::None},
        {"Russian Ф, where A lies", SDL_SCANCODE_A, 0x444, {-1, 0}, Key::None},
        {"Russian У, where E lies", SDL_SCANCODE_E, 0x443, {0, 0}, Key::E},
    };
    for (const Case& each : cases) {
        Press(window, each.place, each.typed, true);
        EXPECT_EQ(Vec2(Input::Axis("Horizontal"), Input::Axis("Vertical")), each.way) << each.what;
        if (each.key != Key::None)
            EXPECT_TRUE(Input::IsHeld(each.key)) << each.what;
        Press(window, each.place, SDLK_w, false); // the layout may have changed meanwhile
        EXPECT_EQ(Vec2(Input::Axis("Horizontal"), Input::Axis("Vertical")), Vec2(0)) << each.what;
        EXPECT_FALSE(Input::IsHeld(each.key)) << each.what;
    }

    Input::SetTyping(true);
    Press(window, SDL_SCANCODE_W, SDLK_z, true);
    EXPECT_EQ(Input::Axis("Vertical"), 0) << "he writes, and stands still";
    SDL_SetClipboardText("Sunny Motors");
    Press(window, SDL_SCANCODE_V, SDLK_v, true, KMOD_LCTRL);
    EXPECT_EQ(Input::TypedText(), "Sunny Motors");
}

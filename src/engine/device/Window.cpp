#include "engine/device/Window.h"

#include "engine/audio/Audio.h"
#include "engine/core/Loop.h"
#include "engine/device/Gl.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <csignal>
#include <cstdlib>
#include <pthread.h>
#include <stdexcept>
#include <string>
#include <string_view>
#include <sys/prctl.h>

static SDL_GLContext MakeContext(SDL_Window* window)
{
    struct Version {
        int profile, major, minor;
    };
    for (const Version& version :
         {Version{SDL_GL_CONTEXT_PROFILE_CORE, 3, 3}, Version{SDL_GL_CONTEXT_PROFILE_ES, 3, 0}}) {
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, version.profile);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, version.major);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, version.minor);
        if (SDL_GLContext context = SDL_GL_CreateContext(window))
            return context;
    }
    return nullptr;
}

// Where no display answers, SDL draws into memory, and nobody would see the game.
static bool IsUnseen()
{
    return std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen" && !std::getenv("SDL_VIDEODRIVER");
}

// A dense display may have few points: what doesn't fit hides the title bar, or the buttons below.
static float PartThatFits(int pointsWide, int pointsHigh)
{
    constexpr float BesideBars = 0.88f; // of the desktop and of the window
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) != 0)
        return 1;
    return std::min(
        {1.0f, float(room.w) / float(pointsWide), float(room.h) * BesideBars / float(pointsHigh)});
}

// For whoever is told which keys to use. Where others write in another script, ours stands beside it.
static void ReadCaps()
{
    constexpr std::array<std::pair<SDL_Scancode, const char*>, 4> places{{
        {SDL_SCANCODE_W, "W"},
        {SDL_SCANCODE_A, "A"},
        {SDL_SCANCODE_S, "S"},
        {SDL_SCANCODE_D, "D"},
    }};
    for (const auto& [place, key] : places) {
        const SDL_Keycode letter = SDL_GetKeyFromScancode(place);
        Input::FeedCap(key, letter >= SDLK_a && letter <= SDLK_z ? SDL_GetKeyName(letter) : key);
    }
}

Window::Window(const char* title, int pointsWide, int pointsHigh)
{
    if (SDL_Init(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(std::string("no display: ") + SDL_GetError());
    if (IsUnseen()) {
        SDL_Quit();
        const char* name = std::getenv("DISPLAY");
        throw std::runtime_error(std::string("No display can be reached. DISPLAY is ") +
                                 (name ? name : "not set"));
    }
    const float part = PartThatFits(pointsWide, pointsHigh);
    window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              int(float(pointsWide) * part), int(float(pointsHigh) * part),
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window)
        throw std::runtime_error(std::string("no window: ") + SDL_GetError());
    context = MakeContext(window);
    if (!context) {
        const std::string reason = SDL_GetError();
        SDL_Quit(); // and the window with it
        throw std::runtime_error("The graphics driver has neither OpenGL 3.3 nor OpenGL ES 3.0: " + reason);
    }
    Gl::Load([](const char* name) { return SDL_GL_GetProcAddress(name); });
    Measure();
    MeasureDisplay();
    ReadCaps();
    lastFrame = lastShown = SDL_GetPerformanceCounter();
}

Window::~Window()
{
    SDL_GL_DeleteContext(context);
    SDL_DestroyWindow(window);
    SDL_Quit();
}

void Window::Tell(const char* title, const char* message)
{
    // SDL shows it from a process of its own, which would outlive a game that is ended from outside.
    pthread_atfork(nullptr, nullptr, [] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title, message, nullptr);
}

void Window::MeasureDisplay() const
{
    const int number = SDL_GetWindowDisplayIndex(window);
    const auto resolutionOf = [](const SDL_DisplayMode& mode) {
        return Screen::Resolution{
            mode.w, mode.h, {uint32_t(mode.refresh_rate > 0 ? mode.refresh_rate : 60), 1}};
    };
    Screen::Display display;
    SDL_DisplayMode mode;
    if (SDL_GetDesktopDisplayMode(number, &mode) == 0)
        display.native = resolutionOf(mode);
    for (int i = 0; i < SDL_GetNumDisplayModes(number); ++i)
        if (SDL_GetDisplayMode(number, i, &mode) == 0)
            display.modes.push_back(resolutionOf(mode));
    Screen::SetDisplay(std::move(display));
}

void Window::Measure()
{
    int pointsWide = 0;
    SDL_GetWindowSize(window, &pointsWide, nullptr);
    SDL_GL_GetDrawableSize(window, &width, &height);
    pixelsPerPoint = pointsWide > 0 ? float(width) / float(pointsWide) : 1;
}

static Key KeyOf(SDL_Keycode code)
{
    if (code >= SDLK_a && code <= SDLK_z)
        return Key(int(Key::A) + code - SDLK_a);
    if (code >= SDLK_0 && code <= SDLK_9)
        return Key(int(Key::Digit0) + code - SDLK_0);
    if (code >= SDLK_F1 && code <= SDLK_F12)
        return Key(int(Key::F1) + code - SDLK_F1);
    static constexpr std::array<std::pair<SDL_Keycode, Key>, 21> others{{
        {SDLK_SPACE, Key::Space},
        {SDLK_RETURN, Key::Return},
        {SDLK_ESCAPE, Key::Escape},
        {SDLK_TAB, Key::Tab},
        {SDLK_COMMA, Key::Comma},
        {SDLK_PERIOD, Key::Period},
        {SDLK_BACKSPACE, Key::Backspace},
        {SDLK_DELETE, Key::Delete},
        {SDLK_HOME, Key::Home},
        {SDLK_END, Key::End},
        {SDLK_UP, Key::Up},
        {SDLK_DOWN, Key::Down},
        {SDLK_LEFT, Key::Left},
        {SDLK_RIGHT, Key::Right},
        {SDLK_LSHIFT, Key::LeftShift},
        {SDLK_RSHIFT, Key::RightShift},
        {SDLK_LCTRL, Key::LeftControl},
        {SDLK_RCTRL, Key::RightControl},
        {SDLK_LALT, Key::LeftAlt},
        {SDLK_RALT, Key::RightAlt},
        {SDLK_KP_ENTER, Key::Return},
    }};
    for (const auto& [sdl, key] : others)
        if (sdl == code)
            return key;
    return Key::None;
}

// By what is typed with it; where that is no key of ours, by its place.
static Key KeyOf(const SDL_Keysym& pressed)
{
    if (const Key typed = KeyOf(pressed.sym); typed != Key::None)
        return typed;
    const SDL_Scancode place = pressed.scancode;
    if (place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z)
        return Key(int(Key::A) + place - SDL_SCANCODE_A);
    if (place >= SDL_SCANCODE_1 && place <= SDL_SCANCODE_9)
        return Key(int(Key::Digit1) + place - SDL_SCANCODE_1);
    return place == SDL_SCANCODE_0        ? Key::Digit0
           : place == SDL_SCANCODE_COMMA  ? Key::Comma
           : place == SDL_SCANCODE_PERIOD ? Key::Period
                                          : Key::None;
}

// Other layouts have other letters where W, A, S and D lie side by side. There one steers all the same, as
// with the arrow that is told here.
static Key ArrowAt(SDL_Scancode place)
{
    return place == SDL_SCANCODE_W   ? Key::Up
           : place == SDL_SCANCODE_A ? Key::Left
           : place == SDL_SCANCODE_S ? Key::Down
           : place == SDL_SCANCODE_D ? Key::Right
                                     : Key::None;
}

static bool Steers(Key key)
{
    return key == Key::W || key == Key::A || key == Key::S || key == Key::D;
}

static void HandleKey(const SDL_KeyboardEvent& event)
{
    struct Pressed {
        Key key = Key::None, arrow = Key::None;
    };
    static std::array<Pressed, SDL_NUM_SCANCODES> down; // the layout may change while one is held
    const bool isDown = event.type == SDL_KEYDOWN;
    auto& [key, arrow] = down[event.keysym.scancode];
    if (isDown && event.repeat == 0) {
        key = KeyOf(event.keysym);
        arrow = Input::IsTyping() ? Key::None : ArrowAt(event.keysym.scancode);
        if (arrow != Key::None && Steers(key))
            key = Key::None; // S may lie where others have D
    }
    for (const Key each : {key, arrow})
        if (each != Key::None)
            Input::FeedKey(each, isDown);
    if (isDown && key == Key::V && (event.keysym.mod & KMOD_CTRL) && Input::IsTyping()) {
        char* copied = SDL_GetClipboardText();
        Input::FeedText(copied);
        SDL_free(copied);
    }
}

static Key ButtonOf(uint8_t button)
{
    return button == SDL_BUTTON_LEFT     ? Key::MouseLeft
           : button == SDL_BUTTON_RIGHT  ? Key::MouseRight
           : button == SDL_BUTTON_MIDDLE ? Key::MouseMiddle
                                         : Key::None;
}

// SDL measures in points from the upper left corner, the game in pixels from the lower left.
void Window::Handle(const SDL_Event& event)
{
    const auto touch = [&](Touch::Phase phase) {
        const Vec2 position{event.tfinger.x * float(width), (1 - event.tfinger.y) * float(height)};
        Input::FeedTouch(event.tfinger.fingerId, phase, position);
    };
    switch (event.type) {
    case SDL_QUIT:
        Loop::Quit();
        break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
            Measure();
        } else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
            Input::ReleaseAll();
            Loop::LoseFocus();
        } else if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) {
            SetPaused(true);
        } else if (event.window.event == SDL_WINDOWEVENT_RESTORED) {
            SetPaused(false);
        }
        break;
    case SDL_KEYMAPCHANGED:
        ReadCaps();
        break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        HandleKey(event.key);
        break;
    case SDL_TEXTINPUT:
        Input::FeedText(event.text.text);
        break;
    case SDL_MOUSEMOTION:
        if (event.motion.which != SDL_TOUCH_MOUSEID)
            Input::FeedMouse(Vec2(float(event.motion.x), 0) * pixelsPerPoint +
                                 Vec2(0, float(height) - float(event.motion.y) * pixelsPerPoint),
                             Vec2(float(event.motion.xrel), -float(event.motion.yrel)) * pixelsPerPoint);
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (const Key key = ButtonOf(event.button.button);
            key != Key::None && event.button.which != SDL_TOUCH_MOUSEID)
            Input::FeedKey(key, event.type == SDL_MOUSEBUTTONDOWN);
        break;
    case SDL_MOUSEWHEEL:
        Input::FeedWheel(event.wheel.preciseY);
        break;
    case SDL_FINGERDOWN:
        touch(Touch::Phase::Began);
        break;
    case SDL_FINGERMOTION:
        touch(Touch::Phase::Held);
        break;
    case SDL_FINGERUP:
        touch(Touch::Phase::Ended);
        break;
    default:
        break;
    }
}

void Window::HandleEvents()
{
    SDL_Event event;
    while (SDL_PollEvent(&event))
        Handle(event);
    constexpr int Milliseconds = 100;
    while (isPaused && !Loop::IsQuitting())
        if (SDL_WaitEventTimeout(&event, Milliseconds))
            Handle(event);
        else if (whileMinimized)
            whileMinimized();
    FollowScreen();
}

void Window::SetPaused(bool pause)
{
    if (pause == isPaused)
        return;
    isPaused = pause;
    if (pause) {
        wasSilent = Audio::SetPaused(true);
        Loop::Pause();
    } else {
        Audio::SetPaused(wasSilent);
        Loop::Resume();
        SecondsOfFrame(); // the pause isn't a part of the next one
    }
}

void Window::FollowScreen()
{
    const int wantedRate = Screen::IsFullScreen() ? int(std::lround(Screen::Current().rate.Hertz())) : 0;
    if (fullScreenRate != wantedRate) {
        fullScreenRate = wantedRate;
        // A display is only switched for another rate, and never beside others: SDL shrinks their common
        // desktop to the new mode, and the game dies of what no longer fits.
        const int number = SDL_GetWindowDisplayIndex(window);
        SDL_DisplayMode desktop{}, closest{};
        SDL_GetDesktopDisplayMode(number, &desktop);
        const SDL_DisplayMode wanted{0, desktop.w, desktop.h, wantedRate, nullptr};
        const bool changesRate = wantedRate > 0 && SDL_GetNumVideoDisplays() == 1 &&
                                 SDL_GetClosestDisplayMode(number, &wanted, &closest) &&
                                 closest.w == desktop.w && closest.h == desktop.h &&
                                 closest.refresh_rate != desktop.refresh_rate;
        if (changesRate)
            SDL_SetWindowDisplayMode(window, &closest);
        SDL_SetWindowFullscreen(window, wantedRate == 0 ? 0
                                        : changesRate   ? SDL_WINDOW_FULLSCREEN
                                                        : SDL_WINDOW_FULLSCREEN_DESKTOP);
    }
    if (verticalSync != Screen::VerticalSync()) {
        verticalSync = Screen::VerticalSync();
        SDL_GL_SetSwapInterval(verticalSync);
    }
    // Else an input method, as for Chinese, keeps the letters that he walks with.
    if (takesText != Input::IsTyping()) {
        takesText = Input::IsTyping();
        takesText ? SDL_StartTextInput() : SDL_StopTextInput();
    }
    if (cursor != int(Input::Cursor())) {
        cursor = int(Input::Cursor());
        SDL_SetRelativeMouseMode(Input::Cursor() == CursorMode::Locked ? SDL_TRUE : SDL_FALSE);
        SDL_SetWindowMouseGrab(window, Input::Cursor() == CursorMode::Free ? SDL_FALSE : SDL_TRUE);
    }
}

double Window::SecondsOfFrame()
{
    const uint64_t now = SDL_GetPerformanceCounter();
    const double seconds = double(now - lastFrame) / double(SDL_GetPerformanceFrequency());
    lastFrame = now;
    return seconds;
}

void Window::Show()
{
    SDL_GL_SwapWindow(window);
    if (const int rate = Screen::TargetFrameRate(); rate > 0) {
        const uint64_t frequency = SDL_GetPerformanceFrequency();
        const uint64_t due = lastShown + frequency / uint64_t(rate);
        const uint64_t now = SDL_GetPerformanceCounter();
        if (now < due)
            SDL_Delay(uint32_t((due - now) * 1000 / frequency));
    }
    lastShown = SDL_GetPerformanceCounter();
}

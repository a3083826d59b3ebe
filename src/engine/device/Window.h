// The game's window with its OpenGL context; it feeds the input and follows what Screen asks for.
//
//     Window window("Brassmeadow", 1280, 720);
//     while (!Loop::IsQuitting()) {
//         window.HandleEvents();
//         Renderer::SetOutput(RenderTarget::ForWindow(window.Width(), window.Height()));
//         Loop::RunFrame(window.SecondsOfFrame());
//         window.Show();
//     }
#pragma once

#include <cstdint>
#include <functional>

struct SDL_Window;
union SDL_Event;

class Window {
public:
    // In points, which a dense display makes of several pixels. Throws where there is no display or no
    // OpenGL.
    Window(const char* title, int pointsWide, int pointsHigh);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    void HandleEvents();     // waits in here while the window is minimised
    double SecondsOfFrame(); // since the last call
    void Show();             // what was drawn, and waits until the next frame is due

    // In a box of its own, also without a window; waits until the player has read it.
    static void Tell(const char* title, const char* message);

    std::function<void()> whileMinimized; // ten times a second

    int Width() const { return width; } // pixels
    int Height() const { return height; }

private:
    void MeasureDisplay() const;
    void Measure();
    void Handle(const SDL_Event& event);
    void FollowScreen();
    void SetPaused(bool pause);

    SDL_Window* window = nullptr;
    void* context = nullptr;
    int width = 0, height = 0;
    float pixelsPerPoint = 1; // more than 1 on high density displays
    int fullScreenRate = 0;   // 0: not full screen
    int verticalSync = -1;
    int cursor = 0;
    bool takesText = true; // SDL begins so
    bool isPaused = false;
    bool wasSilent = false; // before that
    uint64_t lastFrame = 0;
    uint64_t lastShown = 0;
};

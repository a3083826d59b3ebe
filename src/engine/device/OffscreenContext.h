// An OpenGL context without window or display, for tests, tools and machines without a screen.
#pragma once

enum class GlFlavour { Desktop, Embedded }; // OpenGL 3.3 core, OpenGL ES 3.0

class OffscreenContext {
public:
    explicit OffscreenContext(GlFlavour flavour = GlFlavour::Desktop); // throws when no driver gives one
    ~OffscreenContext();
    OffscreenContext(const OffscreenContext&) = delete;
    OffscreenContext& operator=(const OffscreenContext&) = delete;

private:
    void* display;
    void* context;
};

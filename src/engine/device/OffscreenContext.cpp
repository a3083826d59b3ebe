#include "engine/device/OffscreenContext.h"

#include "engine/device/Gl.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>

#include <stdexcept>

// Mesa's surfaceless platform needs neither a display nor a graphics card; other drivers offer their devices.
static EGLDisplay OpenDisplay()
{
    const auto getDisplay =
        reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
    const auto queryDevices =
        reinterpret_cast<PFNEGLQUERYDEVICESEXTPROC>(eglGetProcAddress("eglQueryDevicesEXT"));
    if (getDisplay) {
        EGLDisplay display = getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        if (display && eglInitialize(display, nullptr, nullptr))
            return display;
        EGLDeviceEXT devices[8];
        EGLint count = 0;
        if (queryDevices)
            queryDevices(8, devices, &count);
        for (EGLint i = 0; i < count; ++i) {
            display = getDisplay(EGL_PLATFORM_DEVICE_EXT, devices[i], nullptr);
            if (display && eglInitialize(display, nullptr, nullptr))
                return display;
        }
    }
    throw std::runtime_error("no graphics driver can draw without a window: is libegl-mesa0 installed?");
}

OffscreenContext::OffscreenContext(GlFlavour flavour) : display(OpenDisplay())
{
    const bool isEmbedded = flavour == GlFlavour::Embedded;
    eglBindAPI(isEmbedded ? EGL_OPENGL_ES_API : EGL_OPENGL_API);

    const EGLint wanted[] = {EGL_SURFACE_TYPE, 0, EGL_RENDERABLE_TYPE,
                             isEmbedded ? EGL_OPENGL_ES3_BIT : EGL_OPENGL_BIT, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint count = 0;
    eglChooseConfig(display, wanted, &config, 1, &count);

    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, isEmbedded ? 0 : 3,
                              EGL_NONE};
    context = count > 0 ? eglCreateContext(display, config, EGL_NO_CONTEXT, version) : EGL_NO_CONTEXT;
    if (!context || !eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context)) {
        eglTerminate(display);
        throw std::runtime_error(isEmbedded ? "the graphics driver has no OpenGL ES 3.0"
                                            : "the graphics driver has no OpenGL 3.3");
    }
    Gl::Load([](const char* name) { return reinterpret_cast<void*>(eglGetProcAddress(name)); });
}

OffscreenContext::~OffscreenContext()
{
    eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(display, context);
    eglTerminate(display);
}

#include "engine/device/Gl.h"

#include <cstring>
#include <stdexcept>
#include <string>

namespace Gl {

#define GL_FUNCTION(name) decltype(&::gl##name) name;
GL_FUNCTIONS(GL_FUNCTION)
#undef GL_FUNCTION
decltype(&::glMultiDrawElementsIndirect) MultiDrawElementsIndirect;

static bool isEmbedded;

static void* Require(void* (*find)(const char*), const char* name)
{
    void* function = find(name);
    if (!function)
        throw std::runtime_error(std::string("the graphics driver has no ") + name);
    return function;
}

void Load(void* (*find)(const char*))
{
#define GL_FUNCTION(name) name = reinterpret_cast<decltype(&::gl##name)>(Require(find, "gl" #name));
    GL_FUNCTIONS(GL_FUNCTION)
#undef GL_FUNCTION
    isEmbedded = std::strstr(reinterpret_cast<const char*>(GetString(GL_VERSION)), "OpenGL ES") != nullptr;
    const bool drawsMany = HasExtension("GL_ARB_multi_draw_indirect") && HasExtension("GL_ARB_base_instance");
    MultiDrawElementsIndirect =
        drawsMany ? reinterpret_cast<decltype(MultiDrawElementsIndirect)>(find("glMultiDrawElementsIndirect"))
                  : nullptr;
}

bool IsEmbedded()
{
    return isEmbedded;
}

bool HasExtension(const char* name)
{
    GLint count = 0;
    GetIntegerv(GL_NUM_EXTENSIONS, &count);
    for (GLint i = 0; i < count; ++i)
        if (std::strcmp(reinterpret_cast<const char*>(GetStringi(GL_EXTENSIONS, GLuint(i))), name) == 0)
            return true;
    return false;
}

}

const char* Gl::DeviceName()
{
    const GLubyte* name = GetString ? GetString(GL_RENDERER) : nullptr;
    return name ? reinterpret_cast<const char*>(name) : "";
}

// What OpenGL is set to now. Whoever draws changes it through here, so that nothing is set twice and every
// change is counted.
#pragma once

#include "engine/device/Gl.h"

#include <cstdint>
#include <span>
#include <utility>

enum class Blend : uint8_t { None, Alpha, Add, Multiply };
enum class Cull : uint8_t { Back, Front, None };

struct RasterState {
    Blend blend = Blend::None;
    Cull cull = Cull::Back;
    bool testsDepth = true;
    bool writesDepth = true;
    bool writesColor = true;
    bool operator==(const RasterState&) const = default;
};

struct GpuCounters {
    uint32_t drawCalls = 0;
    uint32_t triangles = 0;
    uint32_t stateChanges = 0;
};

// One draw among many, as graphics cards read it.
struct DrawCommand {
    uint32_t indexCount = 0;
    uint32_t instances = 0;
    uint32_t firstIndex = 0;
    uint32_t firstCorner = 0;
    uint32_t firstInstance = 0;
};

namespace Gpu {

// After a context was made current, or after code that calls OpenGL itself.
void ForgetState();

void UseProgram(GLuint program);
void SetState(const RasterState& state);
void BindVertexArray(GLuint vertexArray);
void BindTexture(int unit, GLuint texture);
inline constexpr int CubeUnit = 14; // shaders read reflections from here
void BindCube(GLuint texture);      // and makes it the one to change
void BindForChange(GLuint texture); // on a unit that no shader reads: textures may be made amid a draw
void BindFramebuffer(GLuint framebuffer, int width, int height);
void SetViewport(int x, int y, int width, int height);
void SetEncoding(bool linearToSrgb); // whether writing to an sRGB target converts; always so in OpenGL ES

void DrawIndexed(uint32_t firstIndex, uint32_t indexCount, uint32_t instances);
// In one call, from the buffer of draws that is bound, in which the first of these has a number.
void DrawMany(std::span<const DrawCommand> draws, uint32_t first);
void DrawVertices(uint32_t count); // triangles whose corners the shader makes up

extern GpuCounters counters;

enum class Kind : uint8_t { Buffer, Texture, Renderbuffer, Framebuffer, VertexArray, Program };

// Any thread may let go of an object; it is deleted by the next call of DeleteReleased.
void Release(Kind kind, GLuint object);
void DeleteReleased();

// The owner of one OpenGL object.
template <Kind kind>
class Owned {
public:
    Owned() = default;
    explicit Owned(GLuint newObject) : object(newObject) {}
    Owned(Owned&& other) noexcept : object(std::exchange(other.object, 0)) {}
    Owned& operator=(Owned&& other) noexcept
    {
        std::swap(object, other.object);
        return *this;
    }
    ~Owned()
    {
        if (object)
            Release(kind, object);
    }
    operator GLuint() const { return object; }

private:
    GLuint object = 0;
};

using Buffer = Owned<Kind::Buffer>;
using TextureObject = Owned<Kind::Texture>;
using Renderbuffer = Owned<Kind::Renderbuffer>;
using Framebuffer = Owned<Kind::Framebuffer>;
using VertexArray = Owned<Kind::VertexArray>;
using Program = Owned<Kind::Program>;

Buffer MakeBuffer();
TextureObject MakeTexture();
Renderbuffer MakeRenderbuffer();
Framebuffer MakeFramebuffer();
VertexArray MakeVertexArray();

}

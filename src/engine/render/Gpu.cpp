#include "engine/render/Gpu.h"

#include <array>
#include <mutex>
#include <vector>

namespace Gpu {

GpuCounters counters;

static constexpr int TextureUnits = 16;
static constexpr GLuint Unknown = ~0u;

static struct {
    GLuint program;
    GLuint vertexArray;
    GLuint framebuffer;
    std::array<int, 4> viewport;
    std::array<GLuint, TextureUnits> textures;
    GLuint cube;
    int activeUnit;
    bool encodes;
    RasterState raster;
} now;

// Stores the value and tells whether it is a change.
template <class T>
static bool Change(T& stored, const T& value)
{
    if (stored == value)
        return false;
    stored = value;
    ++counters.stateChanges;
    return true;
}

static void Switch(GLenum capability, bool on)
{
    (on ? Gl::Enable : Gl::Disable)(capability);
}

// A picture's own alpha says how much brighter than white it is: what lies over it only weakens that.
static void ApplyBlend(Blend blend)
{
    Switch(GL_BLEND, blend != Blend::None);
    if (blend == Blend::Alpha)
        Gl::BlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
    else if (blend == Blend::Add)
        Gl::BlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
    else if (blend == Blend::Multiply)
        Gl::BlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
}

static void ApplyCull(Cull cull)
{
    Switch(GL_CULL_FACE, cull != Cull::None);
    Gl::CullFace(cull == Cull::Front ? GL_FRONT : GL_BACK);
}

static void ForgetBindings()
{
    now.program = now.vertexArray = now.framebuffer = now.cube = Unknown;
    now.textures.fill(Unknown);
    now.activeUnit = -1;
}

void ForgetState()
{
    ForgetBindings();
    now.viewport = {};
    now.encodes = true;
    now.raster = RasterState();
    if (!Gl::IsEmbedded()) {
        Gl::Enable(GL_FRAMEBUFFER_SRGB);
        Gl::Enable(GL_TEXTURE_CUBE_MAP_SEAMLESS);
    }
    Gl::FrontFace(GL_CW); // the game's triangles run clockwise, and projection keeps them so
    Gl::DepthFunc(GL_LEQUAL);
    Gl::Enable(GL_DEPTH_TEST);
    Gl::DepthMask(GL_TRUE);
    Gl::ColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    ApplyBlend(now.raster.blend);
    ApplyCull(now.raster.cull);
    Gl::PixelStorei(GL_UNPACK_ALIGNMENT, 1);
    Gl::PixelStorei(GL_PACK_ALIGNMENT, 1);
}

static void ActivateUnit(int unit)
{
    if (now.activeUnit == unit)
        return;
    now.activeUnit = unit;
    Gl::ActiveTexture(GLenum(GL_TEXTURE0 + unit));
}

void UseProgram(GLuint program)
{
    if (Change(now.program, program))
        Gl::UseProgram(program);
}

void SetState(const RasterState& state)
{
    if (Change(now.raster.blend, state.blend))
        ApplyBlend(state.blend);
    if (Change(now.raster.cull, state.cull))
        ApplyCull(state.cull);
    if (Change(now.raster.testsDepth, state.testsDepth))
        Switch(GL_DEPTH_TEST, state.testsDepth);
    if (Change(now.raster.writesDepth, state.writesDepth))
        Gl::DepthMask(state.writesDepth);
    if (Change(now.raster.writesColor, state.writesColor))
        Gl::ColorMask(state.writesColor, state.writesColor, state.writesColor, state.writesColor);
}

void BindVertexArray(GLuint vertexArray)
{
    if (Change(now.vertexArray, vertexArray))
        Gl::BindVertexArray(vertexArray);
}

void BindTexture(int unit, GLuint texture)
{
    if (Change(now.textures[size_t(unit)], texture)) {
        ActivateUnit(unit);
        Gl::BindTexture(GL_TEXTURE_2D, texture);
    }
}

void BindCube(GLuint texture)
{
    ActivateUnit(CubeUnit);
    if (Change(now.cube, texture))
        Gl::BindTexture(GL_TEXTURE_CUBE_MAP, texture);
}

void BindForChange(GLuint texture)
{
    BindTexture(TextureUnits - 1, texture);
    ActivateUnit(TextureUnits - 1);
}

void BindFramebuffer(GLuint framebuffer, int width, int height)
{
    if (Change(now.framebuffer, framebuffer))
        Gl::BindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    SetViewport(0, 0, width, height);
}

void SetViewport(int x, int y, int width, int height)
{
    if (Change(now.viewport, {x, y, width, height}))
        Gl::Viewport(x, y, width, height);
}

void SetEncoding(bool linearToSrgb)
{
    if (!Gl::IsEmbedded() && Change(now.encodes, linearToSrgb))
        Switch(GL_FRAMEBUFFER_SRGB, linearToSrgb);
}

void DrawIndexed(uint32_t firstIndex, uint32_t indexCount, uint32_t instances)
{
    ++counters.drawCalls;
    counters.triangles += indexCount / 3 * instances;
    Gl::DrawElementsInstanced(GL_TRIANGLES, GLsizei(indexCount), GL_UNSIGNED_INT,
                              reinterpret_cast<const void*>(firstIndex * sizeof(uint32_t)),
                              GLsizei(instances));
}

void DrawMany(std::span<const DrawCommand> draws, uint32_t first)
{
    ++counters.drawCalls;
    for (const DrawCommand& draw : draws)
        counters.triangles += draw.indexCount / 3 * draw.instances;
    Gl::MultiDrawElementsIndirect(GL_TRIANGLES, GL_UNSIGNED_INT,
                                  reinterpret_cast<const void*>(first * sizeof(DrawCommand)),
                                  GLsizei(draws.size()), 0);
}

void DrawVertices(uint32_t count)
{
    static const VertexArray empty = MakeVertexArray();
    BindVertexArray(empty);
    ++counters.drawCalls;
    counters.triangles += count / 3;
    Gl::DrawArrays(GL_TRIANGLES, 0, GLsizei(count));
}

// Never destroyed, since static objects let go of theirs while the process ends.
static std::mutex& releaseMutex = *new std::mutex;
static auto& released = *new std::vector<std::pair<Kind, GLuint>>;

void Release(Kind kind, GLuint object)
{
    const std::lock_guard lock(releaseMutex);
    released.emplace_back(kind, object);
}

void DeleteReleased()
{
    const std::lock_guard lock(releaseMutex);
    if (released.empty())
        return;
    ForgetBindings(); // a new object may get the number of a deleted one
    for (const auto& [kind, object] : released)
        switch (kind) {
        case Kind::Buffer:
            Gl::DeleteBuffers(1, &object);
            break;
        case Kind::Texture:
            Gl::DeleteTextures(1, &object);
            break;
        case Kind::Renderbuffer:
            Gl::DeleteRenderbuffers(1, &object);
            break;
        case Kind::Framebuffer:
            Gl::DeleteFramebuffers(1, &object);
            break;
        case Kind::VertexArray:
            Gl::DeleteVertexArrays(1, &object);
            break;
        case Kind::Program:
            Gl::DeleteProgram(object);
            break;
        }
    released.clear();
}

template <class Made>
static Made Make(void (*generate)(GLsizei, GLuint*))
{
    GLuint object = 0;
    generate(1, &object);
    return Made(object);
}

Buffer MakeBuffer()
{
    return Make<Buffer>(Gl::GenBuffers);
}
TextureObject MakeTexture()
{
    return Make<TextureObject>(Gl::GenTextures);
}
Renderbuffer MakeRenderbuffer()
{
    return Make<Renderbuffer>(Gl::GenRenderbuffers);
}
Framebuffer MakeFramebuffer()
{
    return Make<Framebuffer>(Gl::GenFramebuffers);
}
VertexArray MakeVertexArray()
{
    return Make<VertexArray>(Gl::GenVertexArrays);
}

}

// One renderer for all benches, into a picture that nobody sees. Software drivers draw in the caller's time;
// without their drawing, what is measured is our own work.
#pragma once

#include "engine/device/Gl.h"
#include "engine/device/OffscreenContext.h"
#include "engine/render/Renderer.h"
#include "engine/render/Uploads.h"

inline void StartRenderer(int width, int height)
{
    static const OffscreenContext context;
    static const bool isStarted = [] {
        Renderer::Start();
        Uploads::Finish();
        Gl::DrawElementsInstanced = [](GLenum, GLsizei, GLenum, const void*, GLsizei) {};
        Gl::MultiDrawElementsIndirect = [](GLenum, GLenum, const void*, GLsizei, GLsizei) {};
        Gl::DrawArrays = [](GLenum, GLint, GLsizei) {};
        Gl::BlitFramebuffer = [](GLint, GLint, GLint, GLint, GLint, GLint, GLint, GLint, GLbitfield, GLenum) {
        };
        Gl::ClearBufferfv = [](GLenum, GLint, const GLfloat*) {};
        return true;
    }();
    (void)isStarted;
    Renderer::SetOutput(RenderTarget({.width = width, .height = height, .hasDepth = false}));
}

// OpenGL's functions, found at run time: what OpenGL 3.3 core and OpenGL ES 3.0 have in common.
#pragma once

#define GL_GLEXT_PROTOTYPES // for the functions' types; none is linked
#include <GL/glcorearb.h>

#define GL_FUNCTIONS(DO)                                                                                     \
    DO(ActiveTexture)                                                                                        \
    DO(AttachShader)                                                                                         \
    DO(BindBuffer)                                                                                           \
    DO(BindBufferBase)                                                                                       \
    DO(BindFramebuffer)                                                                                      \
    DO(BindRenderbuffer)                                                                                     \
    DO(BindTexture)                                                                                          \
    DO(BindVertexArray)                                                                                      \
    DO(BlendFuncSeparate)                                                                                    \
    DO(BlitFramebuffer)                                                                                      \
    DO(BufferData)                                                                                           \
    DO(BufferSubData)                                                                                        \
    DO(CheckFramebufferStatus)                                                                               \
    DO(ClearBufferfv)                                                                                        \
    DO(ColorMask)                                                                                            \
    DO(CompileShader)                                                                                        \
    DO(CopyTexSubImage2D)                                                                                    \
    DO(CreateProgram)                                                                                        \
    DO(CreateShader)                                                                                         \
    DO(CullFace)                                                                                             \
    DO(DeleteBuffers)                                                                                        \
    DO(DeleteFramebuffers)                                                                                   \
    DO(DeleteProgram)                                                                                        \
    DO(DeleteRenderbuffers)                                                                                  \
    DO(DeleteShader)                                                                                         \
    DO(DeleteTextures)                                                                                       \
    DO(DeleteVertexArrays)                                                                                   \
    DO(DepthFunc)                                                                                            \
    DO(DepthMask)                                                                                            \
    DO(Disable)                                                                                              \
    DO(DisableVertexAttribArray)                                                                             \
    DO(DrawArrays)                                                                                           \
    DO(DrawElementsInstanced)                                                                                \
    DO(Enable)                                                                                               \
    DO(EnableVertexAttribArray)                                                                              \
    DO(Finish)                                                                                               \
    DO(FramebufferRenderbuffer)                                                                              \
    DO(FramebufferTexture2D)                                                                                 \
    DO(FrontFace)                                                                                            \
    DO(GenBuffers)                                                                                           \
    DO(GenFramebuffers)                                                                                      \
    DO(GenRenderbuffers)                                                                                     \
    DO(GenTextures)                                                                                          \
    DO(GenVertexArrays)                                                                                      \
    DO(GenerateMipmap)                                                                                       \
    DO(GetActiveUniform)                                                                                     \
    DO(GetIntegerv)                                                                                          \
    DO(GetProgramInfoLog)                                                                                    \
    DO(GetProgramiv)                                                                                         \
    DO(GetShaderInfoLog)                                                                                     \
    DO(GetShaderiv)                                                                                          \
    DO(GetString)                                                                                            \
    DO(GetStringi)                                                                                           \
    DO(GetUniformBlockIndex)                                                                                 \
    DO(GetUniformLocation)                                                                                   \
    DO(LinkProgram)                                                                                          \
    DO(PixelStorei)                                                                                          \
    DO(PolygonOffset)                                                                                        \
    DO(ReadPixels)                                                                                           \
    DO(RenderbufferStorageMultisample)                                                                       \
    DO(ShaderSource)                                                                                         \
    DO(TexImage2D)                                                                                           \
    DO(TexParameteri)                                                                                        \
    DO(TexSubImage2D)                                                                                        \
    DO(Uniform1fv)                                                                                           \
    DO(Uniform1i)                                                                                            \
    DO(Uniform4fv)                                                                                           \
    DO(UniformBlockBinding)                                                                                  \
    DO(UseProgram)                                                                                           \
    DO(VertexAttrib4fv)                                                                                      \
    DO(VertexAttribDivisor)                                                                                  \
    DO(VertexAttribIPointer)                                                                                 \
    DO(VertexAttribPointer)                                                                                  \
    DO(Viewport)

namespace Gl {

#define GL_FUNCTION(name) extern decltype(&::gl##name) name;
GL_FUNCTIONS(GL_FUNCTION)
#undef GL_FUNCTION

// Many draws in one call, each with instances of its own: none with drivers that can't.
extern decltype(&::glMultiDrawElementsIndirect) MultiDrawElementsIndirect;

// After a context was made current. Throws when a function is missing.
void Load(void* (*find)(const char* name));

bool IsEmbedded(); // an ES context
bool HasExtension(const char* name);
const char* DeviceName(); // of the graphics card; empty before there is a context

}

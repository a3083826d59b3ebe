#include "engine/render/CubeTexture.h"

CubeTexture::CubeTexture(int pixels, ColorFormat format) : size(pixels), object(Gpu::MakeTexture())
{
    const bool isFloat = format == ColorFormat::Float;
    Gpu::BindCube(object);
    for (GLenum face = 0; face < Faces; ++face)
        Gl::TexImage2D(GL_TEXTURE_CUBE_MAP_POSITIVE_X + face, 0, isFloat ? GL_RGBA16F : GL_SRGB8_ALPHA8, size,
                       size, 0, GL_RGBA, isFloat ? GL_HALF_FLOAT : GL_UNSIGNED_BYTE, nullptr);
    Gl::TexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    Gl::TexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    Gl::TexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    Gl::TexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
}

void CubeTexture::CopyFace(int face, const RenderTarget& from)
{
    from.Bind();
    Gpu::BindCube(object);
    Gl::CopyTexSubImage2D(GL_TEXTURE_CUBE_MAP_POSITIVE_X + GLenum(face), 0, 0, 0, 0, 0, size, size);
}

void CubeTexture::Soften()
{
    Gpu::BindCube(object);
    Gl::GenerateMipmap(GL_TEXTURE_CUBE_MAP);
}

void CubeTexture::Show() const
{
    Gpu::BindCube(object);
}

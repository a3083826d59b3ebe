#include "engine/render/VectorTexture.h"

std::span<Vec4> VectorTexture::Add(size_t count)
{
    const size_t first = used;
    used += count;
    if (used > vectors.size())
        vectors.resize((used / Width + 1) * Width);
    return std::span(vectors).subspan(first, count);
}

void VectorTexture::Upload()
{
    if (used == 0)
        return;
    const int height = (int(used) + Width - 1) / Width;
    if (!texture || texture->Height() < height)
        texture = Texture::MakeDrawable(GL_RGBA32F, Width, height + height / 2);
    Gpu::BindForChange(texture->Object());
    Gl::TexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, Width, height, GL_RGBA, GL_FLOAT, vectors.data());
}

void VectorTexture::Show() const
{
    if (texture)
        ShaderGlobals::SetTexture(name, texture);
}

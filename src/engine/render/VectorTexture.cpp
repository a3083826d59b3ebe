#include "engine/render/VectorTexture.h"

void VectorTexture::Upload()
{
    if (vectors.empty())
        return;
    const int height = (int(vectors.size()) + Width - 1) / Width;
    vectors.resize(size_t(height) * Width);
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

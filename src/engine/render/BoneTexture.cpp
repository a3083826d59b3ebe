#include "engine/render/BoneTexture.h"

#include "engine/render/ShaderValues.h"

void BoneTexture::Begin(const Vec3& eye)
{
    rows.clear();
    origin = eye;
}

void BoneTexture::Add(const Mat4& toWorld)
{
    for (int row = 0; row < 3; ++row)
        rows.push_back({toWorld[0][row], toWorld[1][row], toWorld[2][row], toWorld[3][row] - origin[row]});
}

void BoneTexture::Upload()
{
    static const PropertyId bones("_Bones");
    static constexpr size_t RowLength = BonesAcross * 3;
    if (rows.empty())
        return;
    rows.resize((rows.size() + RowLength - 1) / RowLength * RowLength);
    const int height = int(rows.size() / RowLength);
    if (!texture || texture->Height() < height)
        texture = Texture::MakeDrawable(GL_RGBA32F, RowLength, height + height / 2);
    ShaderGlobals::SetTexture(bones, texture);
    Gpu::BindForChange(texture->Object());
    Gl::TexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, RowLength, height, GL_RGBA, GL_FLOAT, rows.data());
}

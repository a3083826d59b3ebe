// Six square pictures that show what is around a point, with smaller and softer copies for rough surfaces.
#pragma once

#include "engine/render/RenderTarget.h"

class CubeTexture {
public:
    static constexpr int Faces = 6;

    CubeTexture(int size, ColorFormat format);

    void CopyFace(int face, const RenderTarget& from); // of the same size and format
    void Soften();                                     // once the faces are there
    void Show() const;                                 // to all shaders

private:
    int size;
    Gpu::TextureObject object;
};

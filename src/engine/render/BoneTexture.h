// The bones of all skinned objects of a picture in one texture, so that equal people are one draw.
#pragma once

#include "engine/render/Texture.h"

class BoneTexture {
public:
    static constexpr int BonesAcross = 256; // three pixels each: the rows of its matrix

    void Begin(const Vec3& eye); // empty, and measured from there as all that shaders read
    uint32_t Count() const { return uint32_t(rows.size() / 3); }
    void Add(const Mat4& toWorld);
    void Upload(); // as _Bones

private:
    Vec3 origin{0, 0, 0};
    std::vector<Vec4> rows;
    std::shared_ptr<Texture> texture;
};

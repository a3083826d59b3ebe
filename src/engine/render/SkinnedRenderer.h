// Shows a mesh that bends with the bones of a skeleton. Its simpler levels need only the first of them.
#pragma once

#include "engine/render/MeshRenderer.h"

#include <limits>
#include <span>

class SkinnedRenderer : public MeshRenderer {
    MEMBERS_BY_NAME

public:
    SkinnedRenderer() { shape = nullptr; } // its bones say where it is

    std::vector<Ref<SceneObject>> bones; // in the order that the mesh counts them

    // What cameras made of it in the latest frame.
    struct Sight {
        float distance =
            std::numeric_limits<float>::infinity(); // as if seen with a field of view of 60 degrees
        bool hasDetails = false;
    };
    Sight LatestSight() const;
    std::span<const Ref<SceneObject>> DetailBones() const; // that only the finest mesh needs

    // Whoever poses the bones may say that they stand to each other as before. They aren't asked again until
    // he says otherwise.
    void KeepShape(bool keeps);

    Bounds WorldBounds() const override;
    void Collect(Collector& collector) override;

private:
    void TakeShape(size_t count);
    bool HasKept(size_t count) const;
    Mat4 MovedSince() const; // the shape was taken

    Mat4 place{0};           // carries the number of the first bone
    std::vector<Mat4> taken; // where each bone took its part of the mesh
    Mat4 takenAt{1};         // where the object stood then
    bool keepsShape = false;
    Sight sight;
    int64_t seenInFrame = -1;
};

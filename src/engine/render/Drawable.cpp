#include "engine/render/Drawable.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Mesh.h"

#include <limits>
#include <utility>

KIND(Drawable, Component)
{
    FIELD(materials);
    FIELD(shadowMode);
    FIELD(receivesShadows);
    FIELD(isBackdrop);
}

namespace {

// What a ball was made of, so that it can be told whether it still fits.
struct BallSource {
    const SceneObject* object;
    const std::shared_ptr<Mesh>* shape;
    const Mesh* mesh;
    uint32_t pose;
};

std::vector<Drawable*> drawables;
std::vector<Vec4> balls;
std::vector<BallSource> sources;

}

const std::vector<Drawable*>& Drawable::All()
{
    return drawables;
}

std::span<const Vec4> Drawable::Balls()
{
    static uint32_t meshChanges = 0;
    const bool mayAllDiffer = std::exchange(meshChanges, Mesh::Changes()) != Mesh::Changes();
    for (size_t i = 0; i < sources.size(); ++i) {
        BallSource& source = sources[i];
        if (!source.shape || (source.pose == source.object->PoseVersion() &&
                              source.mesh == source.shape->get() && !mayAllDiffer))
            continue;
        const Bounds bounds = drawables[i]->WorldBounds();
        balls[i] = Vec4(bounds.Center(), glm::length(bounds.HalfSize()));
        source.pose = source.object->PoseVersion();
        source.mesh = source.shape->get();
    }
    return balls;
}

void Drawable::OnEnabled()
{
    place = drawables.size();
    drawables.push_back(this);
    balls.emplace_back(0, 0, 0, std::numeric_limits<float>::infinity());
    sources.push_back({&Object(), shape, nullptr, 0});
}

void Drawable::OnDisabled()
{
    drawables[place] = drawables.back();
    drawables[place]->place = place;
    drawables.pop_back();
    balls[place] = balls.back();
    balls.pop_back();
    sources[place] = sources.back();
    sources.pop_back();
}

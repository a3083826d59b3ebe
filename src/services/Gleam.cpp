#include "services/Gleam.h"

#include "engine/content/Content.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/ParticleEmitter.h"

KIND(Hearthforge::Gleam, Component) {}

namespace Hearthforge {

// On bonnet and roof, as far as its colliders tell.
void Gleam::On(SceneObject& car)
{
    const SceneObject* gleam = Content::Template("effects/gleam");
    const Body* body = car.Get<Body>();
    if (!gleam || !body)
        return;
    for (const Collider* part : body->Colliders()) {
        const Bounds box = part->WorldBounds();
        const Vec3 ahead = car.Forward() * (0.35f * glm::dot(box.Size(), glm::abs(car.Forward())));
        const Vec3 top{box.Center().x, box.max.y, box.Center().z};
        gleam->Instantiate(top + ahead, car.Rotation(), &car);
    }
}

void Gleam::OnStarted()
{
    glints = Get<ParticleEmitter>();
}

void Gleam::OnFrame()
{
    if (!glints->IsPlaying() && glints->Count() == 0)
        Object().Destroy();
}

}

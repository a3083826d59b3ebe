/*
 * Works out in each late frame where the two brushes belong on the line between their rest places,
 * slides them there at a limited speed, and switches jets and foam to match. OnCreated keeps the
 * rest places in the gantry's own space, so the axes taken from them follow the gantry as it
 * moves. Without a car, or with the animator off, the same path sends the brushes back to rest and
 * stops water and foam.
 */
#include "services/CarWashGantryFX.h"

#include "engine/anim/Animator.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEmitter.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/CarExtent.h"

#include <algorithm>

KIND(Hearthforge::CarWashGantryFX, Component)
{
    FIELD(leftPivot);
    FIELD(rightPivot);
    FIELD(brushRadius);
    FIELD(press);
    FIELD(speed);
    FIELD(jetSpacing);
    FIELD(jetDrop);
    FIELD(jetTilt);
}

namespace Hearthforge {

static constexpr float NearestToMiddle = 0.2f;
static constexpr float Touching = 0.05f; // as near to its goal as that, a brush scrubs

void CarWashGantryFX::OnCreated()
{
    animator = Get<Animator>();
    if (!leftPivot)
        leftPivot = Object().FindBelow("sm_carWashBrushes_brushM_L").Get();
    if (!rightPivot)
        rightPivot = Object().FindBelow("sm_carWashBrushes_brushM_R").Get();
    if (!leftPivot || !rightPivot)
        return;
    // The rest places must be known before BuildJets, which uses them through Axes: two equal
    // points would leave no direction to normalise.
    restLeft = leftPivot->LocalPosition();
    restRight = rightPivot->LocalPosition();
    BuildJets();
    BuildFoam();
}

GantryAxes CarWashGantryFX::Axes() const
{
    const Vec3 left = Object().PointToWorld(restLeft), right = Object().PointToWorld(restRight);
    // Height is left out, so that the axes lie level even if one pivot hangs lower. Rests at x = 1
    // and x = -1 give an across of (1, 0, 0) and half a width of 1.
    const Vec3 apart{left.x - right.x, 0, left.z - right.z};
    const Vec3 across = glm::normalize(apart);
    return {(left + right) / 2.0f, across, glm::cross(Space::Up, across), glm::length(apart) / 2};
}

void CarWashGantryFX::BuildJets()
{
    const MeshRenderer* shape = Get<MeshRenderer>();
    const SceneObject* jet = Content::Template("CarWash/GantryJet");
    if (!shape || !jet)
        return;
    const GantryAxes axes = Axes();
    for (size_t side = 0; side < jets.size(); ++side) {
        const Vec3 outwards = side == 0 ? axes.across : -axes.across;
        // For each metre down the water goes tan(jetTilt) metres inwards, about 0.18 at 10
        // degrees.
        const Vec3 fall = -Space::Up - outwards * std::tan(glm::radians(jetTilt));
        Vec3 place = axes.centre + outwards * jetSpacing;
        place.y = shape->WorldBounds().max.y - jetDrop;
        jets[side] = jet->Instantiate(place, Space::LookAlong(axes.along, -fall), &Object());
        // Off, to agree with jetsOn: SetJets acts only when that flag changes.
        jets[side]->SetActive(false);
    }
}

void CarWashGantryFX::BuildFoam()
{
    const SceneObject* emitter = Content::Template("CarWash/BrushFoam");
    for (Ref<ParticleEmitter>& each : foam) {
        if (emitter)
            each = emitter->Instantiate(&Object())->Get<ParticleEmitter>().Get();
        if (each)
            each->Stop();
    }
}

void CarWashGantryFX::SetJets(bool on)
{
    if (std::exchange(jetsOn, on) == on)
        return;
    for (const Ref<SceneObject>& jet : jets)
        if (jet)
            jet->SetActive(on);
}

void CarWashGantryFX::OnLateFrame()
{
    if (!leftPivot || !rightPivot)
        return;
    const SceneObject* car = CarAt<AutomaticCarWashTrigger>();
    const bool active = car && animator && animator->IsEnabled();
    SetJets(active && rinses);

    const GantryAxes axes = Axes();
    // With no extent both gaps keep restHalf, which means rest.
    const std::optional<CarExtent> extent = active && scrubs ? CarExtent::Of(*car, axes) : std::nullopt;
    float leftGap = axes.restHalf, rightGap = axes.restHalf;
    // The brushes close in as soon as the car is within a brush's radius of the gantry's middle
    // plane, before it reaches the plane itself.
    if (extent && extent->minL < brushRadius && extent->maxL > -brushRadius) {
        const float beside = brushRadius - press;
        // A pivot stands its radius less the press outside the car's side: 0.42 - 0.04 + 0.9 =
        // 1.28 for a side 0.9 from the middle. Each side is reckoned alone, so a car off the
        // middle is still met on both; one too wide leaves the brush at rest.
        leftGap = std::clamp(beside + extent->maxA, NearestToMiddle, axes.restHalf);
        rightGap = std::clamp(beside - extent->minA, NearestToMiddle, axes.restHalf);
    }
    // Foam asks for more than closing in does: the car must lie across the middle plane. Null
    // makes Foam stop the emitter.
    const CarExtent* scrubbed = extent && extent->minL < 0 && extent->maxL > 0 ? &*extent : nullptr;
    const auto work = [&](SceneObject& pivot, const Vec3& rest, const Vec3& outwards, float gap,
                          const Ref<ParticleEmitter>& ps) {
        // The goal keeps the height of the rest place. With restHalf 1.5 and a gap of 1.28, it
        // lies 0.22 inwards of it.
        const Vec3 goal = Object().PointToWorld(rest) - outwards * (axes.restHalf - gap);
        Slide(pivot, goal);
        if (ps)
            Foam(*ps, pivot, goal, -outwards, axes.along, scrubbed);
    };
    work(*leftPivot, restLeft, axes.across, leftGap, foam[0]);
    work(*rightPivot, restRight, -axes.across, rightGap, foam[1]);
}

void CarWashGantryFX::Slide(SceneObject& pivot, const Vec3& goal) const
{
    const Vec3 way = pivot.Parent()->PointToLocal(goal) - pivot.LocalPosition();
    const float length = glm::length(way), step = speed * Clock::GameFrame();
    // A way no longer than one step is taken whole, so the brush lands on its goal without
    // swinging past it, and a length of zero is never divided by.
    pivot.SetLocalPosition(pivot.LocalPosition() + (length > step ? way * (step / length) : way));
}

void CarWashGantryFX::Foam(ParticleEmitter& ps, const SceneObject& pivot, const Vec3& goal,
                           const Vec3& inward, const Vec3& along, const CarExtent* scrubbed) const
{
    const Vec3 brush = pivot.Position();
    // Measured after Slide has moved the pivot in this frame, and without height.
    if (!scrubbed || glm::length(Vec2(brush.x - goal.x, brush.z - goal.z)) > Touching)
        return ps.Stop();
    const float low = scrubbed->minY + 0.15f;
    // The foam covers the lower part of the car: one that reaches from 0 to 1.5 gets a box from
    // 0.15 to 0.9, with its middle at 0.525.
    const float high = scrubbed->minY + (scrubbed->maxY - scrubbed->minY) * 0.6f;
    Vec3 place = brush + inward * (brushRadius - press);
    place.y = (low + high) / 2;
    ps.Object().SetPositionAndRotation(place, Space::LookAlong(along));
    ps.boxSize = {0.04f, high - low, 0.3f};
    ps.Play();
}

}

/*
 * Keeps the list of outlines to draw, and the renderers that make up each one's shape. An outline
 * is in Shown while it is both highlighted and enabled. The list holds plain pointers, so
 * OnDisabled has to take the outline out.
 */
#include "world/ObjectOutline.h"

#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"

#include <algorithm>

KIND(ObjectOutline, Component)
{
    FIELD(color);
    FIELD(intensity);
    FIELD(width);
    FIELD(highlighted);
}

std::vector<ObjectOutline*> ObjectOutline::Shown;

void ObjectOutline::SetHighlighted(bool isOn)
{
    // Parts are gathered only on the change from off to on. A renderer added while it is on is
    // missing until the next switch.
    if (isOn && !highlighted)
        CollectRenderers();
    highlighted = isOn;
    UpdateShown();
}

void ObjectOutline::OnEnabled()
{
    if (highlighted)
        CollectRenderers();
    UpdateShown();
}

void ObjectOutline::OnDisabled()
{
    // The highlight itself stays set, so OnEnabled can bring the outline back.
    std::erase(Shown, this);
}

void ObjectOutline::UpdateShown()
{
    // Without this look a repeated call would enter the outline twice, and it would be drawn
    // twice.
    const bool isShown = std::ranges::count(Shown, this) > 0;
    if (highlighted && IsActiveAndEnabled() && !isShown)
        Shown.push_back(this);
    else if (!highlighted && isShown)
        std::erase(Shown, this);
}

void ObjectOutline::CollectRenderers()
{
    parts.clear();
    for (MeshRenderer* renderer : Object().GetAllBelow<MeshRenderer>(true))
        if (renderer->mesh)
            parts.emplace_back(renderer);
}

bool ObjectOutline::Drawn(const Drawable* renderer)
{
    // A part may have gone since it was collected, hence the test for null.
    return renderer && renderer->IsActiveAndEnabled() && !renderer->isHidden &&
           renderer->shadowMode != ShadowMode::ShadowsOnly;
}

std::optional<Vec4> ObjectOutline::ScreenRect(const Camera& camera, const Vec2& margin) const
{
    Bounds joined;
    bool isAnyDrawn = false;
    for (const Ref<Drawable>& part : parts)
        if (Drawn(part.Get())) {
            joined = isAnyDrawn ? joined.Joined(part->WorldBounds()) : part->WorldBounds();
            isAnyDrawn = true;
        }
    if (!isAnyDrawn)
        return std::nullopt;

    const View view = camera.GetView();
    Vec2 low(INFINITY), high(-INFINITY);
    for (int i = 0; i < 8; ++i) {
        // The three bits of i pick the corner: 5 is 101 in binary and takes max x, min y and max
        // z.
        const Vec3 corner(i & 1 ? joined.max.x : joined.min.x, i & 2 ? joined.max.y : joined.min.y,
                          i & 4 ? joined.max.z : joined.min.z);
        const Vec3 seen = view.ToViewport(corner);
        if (seen.z <= 0)
            return Vec4(0, 0, 1, 1); // it reaches behind the eyes
        low = glm::min(low, Vec2(seen));
        high = glm::max(high, Vec2(seen));
    }
    low -= margin;
    high += margin;
    // Tested with the margin included, so a line still shows when its thing is just outside the
    // picture.
    if (high.x <= 0 || high.y <= 0 || low.x >= 1 || low.y >= 1)
        return std::nullopt;
    return Vec4(glm::max(low, Vec2(0)), glm::min(high, Vec2(1)));
}

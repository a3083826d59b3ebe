/*
 * Draws a flare for each enabled LensFlare whose light is in the picture. Enabled flares stand in
 * one list, and a single pass, made with the first and dropped with the last, serves them all. For
 * each camera the pass joins the list of passes only if some flare is visible, and Draw then tests
 * each flare again by the same rule.
 */
#include "engine/render/LensFlare.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"

#include <algorithm>

KIND(LensFlare, Component)
{
    FIELD(intensity);
}

namespace {

const PropertyId place("_Place"), color("_Color"), brightness("_Brightness");
constexpr uint32_t Corners = 5 * 6; // a square for each part in Flare.glsl

std::vector<LensFlare*> flares;

// The sun is farther than all clouds. A lamp is looked for a little in front of where it stands, since its
// own glass is there.
Vec3 PlaceOf(const Light& light, const View& view)
{
    // A sun has no useful position, so its place is far back against the direction in which it
    // shines.
    if (light.type == LightType::Sun)
        return view.position - light.Object().Forward() * 100000.0f;
    const Vec3 way = view.position - light.Object().Position();
    // From 10 away the step is 0.3; from 0.4 away the cap makes it half the way, 0.2, so the place
    // never passes the viewer. The 0.001 keeps a distance of zero from dividing.
    return light.Object().Position() + way * std::min(0.3f / std::max(glm::length(way), 0.001f), 0.5f);
}

class FlarePass : public RendererFeature, RenderPass {
public:
    // Copies the material, so that the values set for each flare don't reach the shared one.
    FlarePass() : material(*Material::Find("Flare"))
    {
        label = "lens flare";
        needsDepth = true;
    }

    void AddPasses(const Camera& camera, std::vector<RenderPass*>& passes) override
    {
        if (std::ranges::any_of(flares, [&](const LensFlare* flare) { return IsInPicture(*flare, camera); }))
            passes.push_back(this);
    }

    void Draw(const Camera& camera, const RenderTarget&) override
    {
        const View view = camera.GetView();
        for (const LensFlare* flare : flares) {
            if (!IsInPicture(*flare, camera))
                continue;
            // Not null here, as IsInPicture turns away flares without a Light.
            const Light& light = *flare->Get<Light>();
            material.SetVector(place, Vec4(PlaceOf(light, view), 1));
            material.SetColor(color, light.color);
            // Lamps brighter than 4 count as 4: a flare of 0.5 on a lamp of 10 gives 2.
            material.SetFloat(brightness, flare->intensity * std::min(light.intensity, 4.0f));
            DrawVertices(material, Corners);
        }
    }

private:
    static bool IsInPicture(const LensFlare& flare, const Camera& camera)
    {
        const Light* light = flare.Get<Light>();
        if (!light || !light->IsActiveAndEnabled() || light->intensity * flare.intensity <= 0)
            return false;
        const View view = camera.GetView();
        const Vec3 at = view.ToViewport(PlaceOf(*light, view));
        // In front of the camera and strictly inside the picture, whose sides lie at 0 and 1.
        return at.z > 0 && std::min(at.x, at.y) > 0 && std::max(at.x, at.y) < 1;
    }

    Material material;
};

std::unique_ptr<FlarePass> pass; // while there are flares

}

void LensFlare::OnEnabled()
{
    flares.push_back(this);
    if (!pass) {
        pass = std::make_unique<FlarePass>();
        Renderer::AddFeature(*pass);
    }
}

void LensFlare::OnDisabled()
{
    std::erase(flares, this);
    if (flares.empty()) {
        // The renderer has to let go of the pass before it is destroyed.
        Renderer::RemoveFeature(*pass);
        pass = nullptr;
    }
}

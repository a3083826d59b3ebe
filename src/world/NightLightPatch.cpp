#include "world/NightLightPatch.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/render/ShaderValues.h"
#include "engine/render/Texture.h"
#include "packages/sky/LampMap.h"
#include "world/NightStreetLights.h"

#include <algorithm>

KIND(NightLightPatch, Component)
{
    FIELD(lightTexture);
    FIELD(lightRect);
    FIELD(lightHeight);
}

static const PropertyId picture("_NightLightTex2"), rectangle("_NightLightRect2"),
    heights("_NightLightHeight2");

static constexpr double PickInterval = 0.5; // s

Ref<NightLightPatch> NightLightPatch::Active;
std::vector<NightLightPatch*> NightLightPatch::Enabled;
double NightLightPatch::nextPick = 0;

void NightLightPatch::Clear()
{
    ShaderGlobals::SetTexture(picture, Texture::Black());
    ShaderGlobals::SetVector(rectangle, Vec4(0));
    ShaderGlobals::SetVector(heights, {0, 1, 1, 0});
}

Vec2 NightLightPatch::Center() const
{
    return Vec2(lightRect) + 0.5f / glm::max(Vec2(lightRect.z, lightRect.w), 0.000001f);
}

void NightLightPatch::OnEnabled()
{
    Enabled.push_back(this);
    PickNearest();
    NightStreetLights::RequestRescan();
}

void NightLightPatch::OnDisabled()
{
    std::erase(Enabled, this);
    if (Active != this)
        return;
    Active = nullptr;
    Clear();
    PickNearest();
}

void NightLightPatch::OnFrame()
{
    if (this != Enabled.front() || Enabled.size() < 2 || Clock::UnscaledTime() < nextPick)
        return;
    nextPick = Clock::UnscaledTime() + PickInterval;
    PickNearest();
}

void NightLightPatch::PickNearest()
{
    const Camera* eyes = Camera::Main();
    if (Enabled.empty() || (!eyes && Active))
        return;
    const auto distance = [&](const NightLightPatch* patch) {
        const Vec3 place = eyes ? eyes->Object().Position() : Vec3(0);
        return eyes ? glm::distance(patch->Center(), Vec2(place.x, place.z)) : 0;
    };
    NightLightPatch* nearest = *std::ranges::min_element(Enabled, {}, distance);
    if (Active != nearest)
        nearest->Activate();
}

void NightLightPatch::Renew()
{
    for (NightLightPatch* patch : Enabled)
        if (patch->isDrawn)
            patch->lightTexture = nullptr;
    if (Active)
        Active->Activate();
}

void NightLightPatch::Draw()
{
    const LampMap* lamps = Find::First<LampMap>();
    if (!lamps)
        return;
    const LampPicture drawn =
        lamps->Draw(Vec2(lightRect), 1.0f / glm::max(Vec2(lightRect.z, lightRect.w), 0.000001f));
    lightTexture = drawn.texture;
    lightRect = drawn.rect;
    lightHeight = drawn.height;
    isDrawn = true;
}

void NightLightPatch::Activate()
{
    Active = this;
    if (!lightTexture)
        Draw();
    ShaderGlobals::SetTexture(picture, lightTexture);
    ShaderGlobals::SetVector(rectangle, lightRect);
    ShaderGlobals::SetVector(heights, lightHeight);
}

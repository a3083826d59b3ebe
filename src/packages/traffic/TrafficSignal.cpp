#include "packages/traffic/TrafficSignal.h"

#include "engine/core/Members.h"
#include "engine/render/MeshRenderer.h"
#include "packages/traffic/TrafficFlow.h"
#include "packages/traffic/TrafficManager.h"

#include <array>

KIND(TrafficSignal, Component) {}

void TrafficSignal::OnStarted()
{
    if (TrafficManager::Instance)
        lane = FindLane();
    static const std::shared_ptr<Mesh> square = Mesh::Make(MakeQuad());
    SceneObject* object = SceneObject::Create("Lamp", &Object());
    object->SetLocalScale(Vec3(0.34f));
    lamp = object->Add<MeshRenderer>();
    lamp->mesh = square;
    lamp->materials.Set(0, Material::Find("Lamp"));
    lamp->shadowMode = ShadowMode::Off;
    lamp->vanishes = 90;
    object->SetActive(lane >= 0);
}

int32_t TrafficSignal::FindLane() const
{
    const std::vector<Lane>& lanes = TrafficManager::Instance->Flow().Map().lanes;
    int32_t found = -1;
    float nearest = 25;
    for (size_t i = 0; i < lanes.size(); ++i) {
        if (lanes[i].isTurn || lanes[size_t(lanes[i].next.front())].lights < 0)
            continue;
        const Vec3 end = lanes[i].points.back();
        const bool comes =
            glm::dot(end - lanes[i].points[lanes[i].points.size() - 2], Object().Forward()) < 0;
        if (const float away = glm::distance(end, Object().Position()); comes && away < nearest) {
            nearest = away;
            found = int32_t(i);
        }
    }
    return found;
}

void TrafficSignal::OnFrame()
{
    if (lane < 0 || !TrafficManager::Instance)
        return;
    const TrafficFlow& flow = TrafficManager::Instance->Flow();
    const Lane& turn = flow.Map().lanes[size_t(flow.Map().lanes[size_t(lane)].next.front())];
    const int32_t light = int32_t(flow.LightFor(turn));
    if (light == shown)
        return;
    shown = light;
    static constexpr std::array<Color, 3> Colors{
        {{0.25f, 1, 0.45f, 1}, {1, 0.65f, 0.1f, 1}, {1, 0.12f, 0.08f, 1}}};
    lamp->values.SetColor(PropertyId("_TintColor"), Colors[size_t(light)]);
    lamp->Object().SetLocalPosition({0, 2.78f + 0.32f * float(light), 0.27f});
}

#include "packages/map/TownMap.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Rectangle.h"

KIND(TownMap, Component)
{
    ORDER(2); // who is followed has moved by then
    FIELD(followed);
    FIELD(chart);
    FIELD(north);
    FIELD(chartFrom);
    FIELD(chartTo);
    FIELD(metersAcross);
    FIELD(goalMark);
}

void TownMap::OnLateFrame()
{
    const Rectangle* frame = Get<Rectangle>();
    if (!followed || !chart || !frame)
        return;
    const Vec3 at = followed->Position(), ahead = followed->Forward();
    const float yaw = std::atan2(ahead.x, ahead.z);
    const Quat turn = glm::angleAxis(yaw, Vec3(0, 0, 1));

    const float unitsPerMeter = frame->Size().x / metersAcross;
    const Vec2 toMiddle = ((chartFrom + chartTo) * 0.5f - Vec2(at.x, at.z)) * unitsPerMeter;
    chart->SetSize((chartTo - chartFrom) * unitsPerMeter);
    chart->SetPosition(Vec2(turn * Vec3(toMiddle, 0)));
    chart->Object().SetLocalRotation(turn);
    if (north)
        north->SetPosition(Vec2(turn * Vec3(0, frame->Size().y * 0.5f, 0)));
    if (goalMark)
        MarkGoal(at, turn, unitsPerMeter, frame->Size().y * 0.42f);
}

void TownMap::MarkGoal(const Vec3& from, const Quat& turn, float unitsPerMeter, float radius) const
{
    goalMark->Object().SetActive(bool(goal));
    if (!goal)
        return;
    const Vec3 way = goal->Position() - from;
    const Vec2 place = Vec2(turn * Vec3(way.x, way.z, 0)) * unitsPerMeter;
    goalMark->SetPosition(place * std::min(1.0f, radius / std::max(glm::length(place), 1.0f)));
}

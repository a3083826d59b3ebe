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
}

#include "packages/map/TownMap.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"

KIND(TownMap, PointerReceiver)
{
    ORDER(2); // who is followed has moved by then
    FIELD(followed);
    FIELD(smallFrame);
    FIELD(fullFrame);
    FIELD(lens);
    FIELD(chart);
    FIELD(content);
    FIELD(you);
    FIELD(north);
    FIELD(chartFrom);
    FIELD(chartTo);
    FIELD(metersAcross);
    FIELD(widestAcross);
    FIELD(closestAcross);
    FIELD(goalMark);
    OPERATION(ShowNavigator);
}

static constexpr float FirstAcross = 900; // of the large map
static constexpr float WheelZoom = 1.15f; // a notch

static Vec2 Flat(const Vec3& point)
{
    return {point.x, point.z};
}

float TownMap::UnitsPerMeter() const
{
    return Get<Rectangle>()->Size().x / across;
}

Vec2 TownMap::PositionOf(const Vec3& place) const
{
    return Vec2(turn * Vec3(Flat(place) - middle, 0)) * UnitsPerMeter();
}

// --- its size ----------------------------------------------------------------------------------------------

void TownMap::SetFull(bool full)
{
    SceneObject* frame = full ? fullFrame.Get() : smallFrame.Get();
    if (full == isFull || !frame)
        return;
    isFull = full;
    Object().SetParent(frame, KeepPose::Local);
    Object().SetSiblingIndex(0);
    Get<Rectangle>()->Stretch();
    if (Picture* ground = Get<Picture>())
        ground->takesTouches = full;
    if (lens) {
        lens->SetEnabled(!full);
        lens->Get<Mask>()->SetEnabled(!full);
    }
    across = full ? FirstAcross : metersAcross;
    if (full && followed)
        middle = Flat(followed->Position());
    if (full && followed && goal)
        ShowWith(goal->Position());
    onSizeChanged.Raise(full);
}

void TownMap::Zoom(float times)
{
    if (isFull)
        across = std::clamp(across / times, closestAcross, widestAcross);
}

void TownMap::ShowSmall(float metres)
{
    metersAcross = metres;
    if (!isFull)
        across = metres;
}

void TownMap::ShowAt(const Vec3& place, float partOfWidth)
{
    middle = Flat(place) + Vec2(across * (0.5f - partOfWidth), 0);
}

void TownMap::ShowWith(const Vec3& place)
{
    constexpr float WithNames = 1.4f; // there is room round both
    const Vec2 here = Flat(followed->Position()), way = glm::abs(Flat(place) - here) * WithNames;
    const Vec2 size = Get<Rectangle>()->Size();
    middle = (here + Flat(place)) * 0.5f;
    across = std::clamp(std::max(way.x, way.y * size.x / size.y), across, std::max(across, widestAcross));
}

void TownMap::OnDragged(const Pointer& pointer)
{
    if (isFull)
        middle -= pointer.movement / Canvas::Of(Object())->Root().Scale() / UnitsPerMeter();
}

// The place under the pointer stays there.
void TownMap::OnScrolled(const Pointer& pointer, float notches)
{
    const Rectangle& view = *Get<Rectangle>();
    const Vec2 point = view.WorldToLocal(Canvas::Of(Object())->Root().FromScreen(pointer.position)) -
                       view.LocalArea().Center();
    const float before = UnitsPerMeter();
    Zoom(std::pow(WheelZoom, notches));
    middle += point / before - point / UnitsPerMeter();
}

// As far as one sees it.
void TownMap::KeepOnChart()
{
    const Vec2 covered(coveredAtRight / UnitsPerMeter(), 0);
    const Vec2 half = (Get<Rectangle>()->Size() / UnitsPerMeter() - covered) * 0.5f;
    const Vec2 center = (chartFrom + chartTo) * 0.5f;
    const Vec2 free = glm::max((chartTo - chartFrom) * 0.5f - half, Vec2(0));
    middle = glm::clamp(middle - covered * 0.5f, center - free, center + free) + covered * 0.5f;
}

// --- each frame --------------------------------------------------------------------------------------------

void TownMap::OnLateFrame()
{
    if (!followed || !chart)
        return;
    const Vec3 ahead = followed->Forward();
    const Quat heading = glm::angleAxis(std::atan2(ahead.x, ahead.z), Vec3(0, 0, 1));
    if (isFull) {
        KeepOnChart();
        turn = Quat(1, 0, 0, 0);
    } else {
        across = metersAcross;
        middle = Flat(followed->Position());
        turn = heading;
    }
    const float unitsPerMeter = UnitsPerMeter();
    chart->SetSize((chartTo - chartFrom) * unitsPerMeter);
    chart->SetPosition(Vec2(turn * Vec3((chartFrom + chartTo) * 0.5f - middle, 0)) * unitsPerMeter);
    chart->Object().SetLocalRotation(turn);
    if (you) {
        you->SetPosition(PositionOf(followed->Position()));
        you->Object().SetLocalRotation(turn * glm::inverse(heading));
    }
    if (north)
        north->SetPosition(Vec2(turn * Vec3(0, Get<Rectangle>()->Size().y * 0.5f, 0)));
    if (goalMark)
        MarkGoal();
}

void TownMap::MarkGoal() const
{
    goalMark->Object().SetActive(goal || routeTarget);
    if (!goal && !routeTarget)
        return;
    Vec2 place = PositionOf(routeTarget ? *routeTarget : goal->Position());
    if (!isFull) {
        const Vec2 size = Get<Rectangle>()->Size();
        const float radius = edgeRadius * 0.5f * std::min(size.x, size.y);
        place *= std::min(1.0f, radius / std::max(glm::length(place), 1.0f));
    }
    goalMark->SetPosition(place);
}

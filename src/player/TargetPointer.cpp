#include "player/TargetPointer.h"

#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "player/FirstPersonController.h"
#include "player/FootControls.h"

#include <algorithm>
#include <cmath>

KIND(Hearthforge::TargetPointer, Component)
{
    FIELD(arrow);
    FIELD(size);
    FIELD(PointedTarget);
    FIELD(hoverOnScreen);
    FIELD(distanceAbove);
    FIELD(hoverAngle);
    FIELD(blindSpot);
}

namespace Hearthforge {

Ref<TargetPointer> TargetPointer::Instance;

static constexpr float Arrived = 4; // metres: there it would only cover whoever stands before him
static constexpr float Facing = 3;  // times as far ahead as aside: else he may look at the wall beside it

float TargetPointer::CalculateAngle(float x1, float y1, float x2, float y2)
{
    const float angle = glm::degrees(std::atan((y2 - y1) / (x2 - x1)));
    return x2 < x1 ? angle + 180 : angle;
}

Vec2 TargetPointer::ProjectToEdge(const Vec2& screen, const Vec2& point) const
{
    const Vec2 middle = screen * 0.5f;
    const Vec2 reach = middle - size * 0.5f;
    const Vec2 way = point - middle;
    const bool isAboveOrBelow = std::abs(way.y) * screen.x > std::abs(way.x) * screen.y;
    return middle + way * (isAboveOrBelow ? reach.y / std::abs(way.y) : reach.x / std::abs(way.x));
}

bool TargetPointer::Aim(const std::optional<Vec3>& turn, const Vec2& screen, Arrow& shown) const
{
    const Camera* camera = Get<Camera>();
    if (!camera)
        return false;
    const float hover = glm::radians(hoverAngle - 180);
    const Vec3 aside = Object().Right() * std::cos(hover) + Object().Up() * std::sin(hover);
    const Vec3 target = turn.value_or(PointedTarget->Position());
    // From near, that far above it would be beyond the edge, and the arrow would lead away from it.
    const Vec3 eyes = Object().Position() - target;
    const Vec3 ahead = Object().PointToLocal(target);
    if (!turn && glm::length(Vec2(eyes.x, eyes.z)) < Arrived && ahead.z > Facing * std::abs(ahead.x))
        return false;
    const float above =
        std::min(distanceAbove, std::max(glm::dot(eyes, aside), 0.0f) + (turn ? 0 : glm::length(eyes) / 4));
    Vec3 seen = camera->WorldToViewport(target + aside * above);
    if (seen.z == 0)
        return false;
    if (seen.z < 0) {
        const auto isBlind = [this](float at) { return std::abs(at - 0.5f) < blindSpot / 2; };
        if (isBlind(seen.x) || isBlind(seen.y))
            return false;
        seen.y = std::min(seen.y, 0.0f); // down, and to the side on which he turns round to it
    }
    const Vec2 point(seen.x * screen.x, screen.y - seen.y * screen.y);
    const bool isOnScreen =
        seen.z > 0 && point.x >= 0 && point.x <= screen.x && point.y >= 0 && point.y <= screen.y;
    if (!isOnScreen)
        shown = {ProjectToEdge(screen, point), CalculateAngle(screen.x / 2, screen.y / 2, point.x, point.y),
                 true};
    else
        shown = {point + Vec2(std::cos(hover), -std::sin(hover)) * size, 180 - glm::degrees(hover), false};
    return !isOnScreen || hoverOnScreen;
}

// Where the small map covers the edge, the arrow stands beside it.
static Vec2 BesideMap(const Vec2& place, float halfArrow, const Rectangle& screen)
{
    const SceneObject* map = GameCanvas::Instance ? GameCanvas::Instance->MiniMap.Get() : nullptr;
    if (!map || !map->IsActive())
        return place;
    const auto corners = map->Get<Rectangle>()->WorldCorners();
    const Vec2 origin(screen.LocalArea().min.x, screen.LocalArea().max.y);
    const float left = screen.WorldToLocal(corners[0]).x - origin.x - halfArrow;
    const float below = origin.y - screen.WorldToLocal(corners[0]).y + halfArrow;
    if (place.x <= left || place.y >= below)
        return place;
    return place.x - left < below - place.y ? Vec2(left, place.y) : Vec2(place.x, below);
}

void TargetPointer::OnLateFrame()
{
    Canvas* canvas = arrow ? Canvas::Of(arrow->Object()) : nullptr;
    if (!canvas)
        return;
    const Rectangle& whole = *canvas->Root().Object().Get<Rectangle>();
    const Vec2 screen = whole.Size();
    Arrow shown;
    const FirstPersonController* walker = FirstPersonController::Instance.Get();
    const bool isFree = walker && walker->IsEnabled() && !FootControls::IsScreenTaken();
    // From his feet: his eyes are nearer to the floor behind a wall than to the ground before it.
    const bool isShown =
        isFree && PointedTarget && !GameCanvas::Offers(*PointedTarget) &&
        Aim(onFoot.FirstTurn(walker->Object().Position(), PointedTarget->Position(), PointedTarget.Get()),
            screen, shown);
    arrow->Object().SetActive(isShown);
    if (!isShown)
        return;
    if (shown.isCentered)
        shown.place = BesideMap(shown.place, size / 2, whole);
    arrow->SetPivot({shown.isCentered ? 0.5f : 0, 0.5f});
    arrow->Place({0, 1}, {0, 1}, {shown.place.x, -shown.place.y}, Vec2(size));
    arrow->Object().SetLocalRotation(Space::FromEuler({0, 0, -shown.angle}));
}

void TargetPointer::OnDisabled()
{
    if (arrow)
        arrow->Object().SetActive(false);
}

}

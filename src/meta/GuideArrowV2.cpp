#include "meta/GuideArrowV2.h"

#include "base/Rounding.h"
#include "engine/content/Scenes.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/Startup.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Renderer.h"
#include "engine/render/Srgb.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "market/LaptopManager.h"
#include "meta/TutorialMarkV2.h"
#include "meta/TutorialV2.h"
#include "player/HeroPlayerScript.h"
#include "state/EconomyService.h"
#include "town/TransportV2.h"
#include "town/WorldMap.h"
#include "town/WorldMapRoute.h"
#include "ui/panels/PopupQueue.h"
#include "world/DealershipDoor.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

using Hearthforge::GameCanvas;
using Hearthforge::HeroPlayerScript;

KIND(GuideArrowV2, Component)
{
    ORDER(7); // cameras and the map have moved by then
}

static const StartupHook hook(StartupMoment::AfterFirstScene, 3, &GuideArrowV2::Init);

void GuideArrowV2::Init()
{
    Scenes::Loaded().Add([](Ref<Scene> scene) { Attach(*scene); });
    Attach(*Scene::Active());
}

void GuideArrowV2::Attach(const Scene& scene)
{
    if (scene.Name() == "Gameplay" && !Find::First<GuideArrowV2>(true))
        SceneObject::Create("GuideArrowV2")->Add<GuideArrowV2>();
}

// --- its shape ---------------------------------------------------------------------------------------------

// Flat, with its point towards +z.
static MeshData BuildMesh()
{
    constexpr Color Top{0.3f, 0.95f, 0.1f, 1}, TopTip{0.6f, 1, 0.35f, 1}, Side{0.04f, 0.42f, 0.02f, 1},
        Bottom{0.02f, 0.22f, 0.01f, 1};
    constexpr std::array<Vec2, 7> Outline{Vec2(-0.26f, -0.75f), {-0.26f, -0.05f}, {-0.66f, -0.05f}, {0, 0.8f},
                                          {0.66f, -0.05f},      {0.26f, -0.05f},  {0.26f, -0.75f}};
    constexpr float Half = 0.11f; // of its height
    MeshData mesh{.name = "GuideArrowV2"};
    const auto add = [&mesh](const Vec2& at, float height, const Color& color) {
        mesh.positions.emplace_back(at.x, height, at.y);
        mesh.colors.push_back(Srgb::ToLinear(color));
    };
    const auto triangle = [&mesh](size_t a, size_t b, size_t c) {
        for (const size_t corner : {a, b, c})
            mesh.indices.push_back(uint32_t(corner));
    };

    for (const bool isTop : {true, false})
        for (const std::vector<size_t>& polygon : {std::vector<size_t>{0, 1, 5, 6}, {2, 3, 4}}) {
            const size_t first = mesh.positions.size();
            for (const size_t corner : polygon) {
                const Vec2& at = Outline[corner];
                const float towardsTip = std::clamp((at.y + 0.75f) / 1.55f, 0.0f, 1.0f);
                add(at, isTop ? Half : -Half, isTop ? Mix(Top, TopTip, towardsTip) : Bottom);
            }
            for (size_t k = first + 1; k + 1 < mesh.positions.size(); ++k)
                triangle(first, isTop ? k : k + 1, isTop ? k + 1 : k);
        }
    for (size_t i = 0; i < Outline.size(); ++i) {
        const Vec2 from = Outline[i], to = Outline[(i + 1) % Outline.size()];
        const float lit = std::max(glm::normalize(to - from).x, 0.0f) * 0.35f;
        const Color color = Mix(Side, Top, lit);
        const size_t first = mesh.positions.size();
        add(from, Half, color);
        add(to, Half, color);
        add(to, -Half, color);
        add(from, -Half, color);
        triangle(first, first + 2, first + 1);
        triangle(first, first + 3, first + 2);
    }
    mesh.parts.push_back({0, uint32_t(mesh.indices.size()), "GuideArrowV2"});
    return mesh;
}

void GuideArrowV2::OnCreated()
{
    arrow = SceneObject::Create("Arrow", &Object());
    MeshRenderer& shape = *arrow->Add<MeshRenderer>();
    shape.mesh = Mesh::Make(BuildMesh());
    shape.materials.Set(0, std::make_shared<Material>("GuideArrowV2", *Shader::Find("Plovan/GuideArrow")));
    shape.shadowMode = ShadowMode::Off;
    shape.receivesShadows = false;
    arrow->SetActive(false);
    Renderer::CameraBegins().Add(this, [this](const Ref<Camera>& camera) {
        if (camera && camera == placeCam && arrow->IsActive())
            Place(*camera); // the camera may have moved since
    });
}

void GuideArrowV2::OnDestroyed()
{
    if (distanceText)
        distanceText->Object().Destroy();
}

// --- where to ----------------------------------------------------------------------------------------------

static float Across(const Vec3& from, const Vec3& to)
{
    return glm::distance(Vec2(from.x, from.z), Vec2(to.x, to.z));
}

// A client may have walked past him, and waits behind his back.
static bool IsInPicture(const Vec3& place)
{
    const Camera* camera = Camera::Main();
    const Vec3 seen = camera ? camera->WorldToViewport(place) : Vec3(0.5f, 0.5f, 1);
    return seen.z > 0 && seen.x > 0 && seen.x < 1;
}

// It glows through a window then, but the way to it goes elsewhere.
bool GuideArrowV2::IsBehindWall(const Vec3& player, const SceneObject& mark)
{
    constexpr float Aside = 25; // degrees: less leads round a post
    const std::optional<Vec3>& turn = onFoot.FirstTurn(player, mark.Position(), &mark);
    return turn && std::abs(Space::DeltaAngle(Space::YawTowards(*turn - player),
                                              Space::YawTowards(mark.Position() - player))) > Aside;
}

std::optional<Vec3> GuideArrowV2::Goal(const Vec3& player)
{
    constexpr float MarkMinMeters = 15, BesideMark = 1; // what is nearer glows, for whoever looks there
    const WorldMapRoute* route = WorldMapRoute::instance.Get();
    if (route && route->HasRoute() && (route->IsLoud() || EconomyService::IsV2()))
        return route->Destination();
    const SceneObject* mark = TutorialV2::Active() ? TutorialMarkV2::Current() : nullptr;
    if (!mark || GameCanvas::Offers(*mark))
        return std::nullopt;
    // What stands in the office can't be seen from the yard: the way there is through the door.
    const DealershipDoor* office = DealershipDoor::Instance.Get();
    if (office && office->InteriorArea && office->InteriorArea->Contains(mark->Position()) &&
        !DealershipDoor::IsPlayerInsideBuilding())
        return office->Doorway().Position();
    const float away = Across(player, mark->Position());
    if (away >= MarkMinMeters ||
        (away > BesideMark && (!IsInPicture(mark->Position()) || IsBehindWall(player, *mark))))
        return mark->Position();
    return std::nullopt;
}

// The nearest place of a way, and the corner that comes after it.
struct PlaceOnWay {
    Vec3 point;
    size_t next;
};

static PlaceOnWay NearestOn(const std::vector<Vec3>& way, const Vec3& player)
{
    PlaceOnWay nearest{way[0], 1};
    for (size_t i = 0; i + 1 < way.size(); ++i) {
        const Vec2 from(way[i].x, way[i].z), line = Vec2(way[i + 1].x, way[i + 1].z) - from;
        const float square = glm::dot(line, line);
        const float part =
            square < 0.0001f
                ? 0
                : std::clamp(glm::dot(Vec2(player.x, player.z) - from, line) / square, 0.0f, 1.0f);
        const Vec3 point = glm::mix(way[i], way[i + 1], part);
        if (i == 0 || Across(player, point) < Across(player, nearest.point))
            nearest = {point, i + 1};
    }
    return nearest;
}

// At the wheel along the road, a little ahead; on foot round the walls.
GuideArrowV2::Aim GuideArrowV2::AimAt(const Vec3& player, const Vec3& goal)
{
    if (!TransportV2::DrivenCar())
        return {onFoot.FirstTurn(player, goal, TutorialMarkV2::Current()).value_or(goal),
                Across(player, goal)};
    constexpr float LookAhead = 30; // m
    const WorldMapRoute* route = WorldMapRoute::instance.Get();
    if (!route || !route->HasRoute() || route->Way().empty())
        return {goal, Across(player, goal)};
    std::vector<Vec3> way = route->Way();
    way.push_back(goal);
    PlaceOnWay place = NearestOn(way, player);
    const float aside = Across(player, place.point);
    std::optional<Vec3> ahead;
    float length = 0;
    for (; place.next < way.size(); place.point = way[place.next++]) {
        const float step = Across(place.point, way[place.next]);
        if (!ahead && step > 0.01f && length + step >= LookAhead)
            ahead = glm::mix(place.point, way[place.next], (LookAhead - length) / step);
        length += step;
    }
    return {ahead.value_or(goal), aside + length};
}

bool GuideArrowV2::Blinking()
{
    const GameCanvas* hud = GameCanvas::Instance.Get();
    const SceneObject* eyelids = hud ? hud->image_Blinking.Get() : nullptr;
    return eyelids && eyelids->IsActive() && eyelids->Get<Picture>()->GetColor().a > 0.01f;
}

// Nothing else has the player's eyes.
static bool IsFree(bool isDriving)
{
    const GameCanvas* hud = GameCanvas::Instance.Get();
    return Clock::Scale() >= 0.01f && hud && (!hud->isPaused || isDriving) && !GuideArrowV2::Blinking() &&
           !PopupQueue::AnyOpen() && !LaptopManager::Current &&
           !(hud->CarSelectTuningType && hud->CarSelectTuningType->IsActive()) &&
           !(WorldMap::instance && WorldMap::instance->IsFullScreen) && HeroPlayerScript::Instance;
}

void GuideArrowV2::OnLateFrame()
{
    constexpr float FadeSeconds = 0.25f;
    Camera* camera = Camera::Main();
    const SceneObject* car = TransportV2::DrivenCar();
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    const Vec3 player = car ? car->Position() : hero ? hero->Object().Position() : Vec3(0);
    const std::optional<Vec3> goal = Goal(player);
    const bool isWanted = camera && goal && IsFree(car);

    const float step = Clock::UnscaledFrame() / FadeSeconds;
    alpha = Blinking() ? 0 : std::clamp(alpha + (isWanted ? step : -step), 0.0f, 1.0f);
    const bool isSeen = alpha > 0.001f && camera;
    arrow->SetActive(isSeen);
    EnsureText();
    if (distanceText)
        distanceText->Object().SetActive(isSeen && isWanted);
    placeCam = isSeen ? camera : nullptr;
    if (!isSeen) {
        hasHeading = false;
        return;
    }
    static const PropertyId tint("_Tint");
    arrow->Get<MeshRenderer>()->values.SetColor(tint, {1, 1, 1, alpha});
    if (isWanted) {
        const Aim aim = AimAt(player, *goal);
        Turn(aim.point - player);
        ShowText(aim);
    }
    Place(*camera);
}

void GuideArrowV2::Turn(const Vec3& way)
{
    constexpr float TurnSpeed = 6; // a second
    if (way.x * way.x + way.z * way.z <= 0.01f)
        return;
    const float wanted = Space::YawTowards(way);
    heading = hasHeading ? heading + Space::DeltaAngle(heading, wanted) *
                                         (1 - std::exp(-TurnSpeed * Clock::UnscaledFrame()))
                         : wanted;
    hasHeading = true;
}

// --- where it stands on the screen -------------------------------------------------------------------------

// As large whatever the camera's field of view.
void GuideArrowV2::Place(const Camera& camera) const
{
    constexpr float Height = 0.74f, Depth = 3, Size = 0.33f, Tilt = 38, FootFov = 55;
    const View view = camera.GetView();
    const Vec3 forward = view.Forward();
    const Vec3 up = view.rotation * Space::Up;
    arrow->SetPosition(view.position + Depth * (forward + up * (view.slope.y * (2 * Height - 1))));

    const bool isLevel = forward.x * forward.x + forward.z * forward.z >= 0.0001f;
    const float yaw = isLevel ? Space::YawTowards(forward) : 0;
    const float turn = hasHeading ? Space::DeltaAngle(yaw, heading) : 0;
    arrow->SetRotation(Space::Yaw(yaw) * Space::FromEuler({-Tilt, 0, 0}) * Space::Yaw(turn));

    const float pulse = 1 + 0.04f * std::sin(4 * float(std::fmod(Clock::UnscaledTime(), 1000)));
    arrow->SetLocalScale(Vec3(Size * view.slope.y / std::tan(glm::radians(FootFov / 2)) * pulse));
}

void GuideArrowV2::EnsureText()
{
    GameCanvas* hud = GameCanvas::Instance.Get();
    if (distanceText || !hud)
        return;
    SceneObject* object = SceneObject::Create("GuideArrowDistanceV2", &hud->Object());
    object->SetSiblingIndex(0);
    object->Add<Rectangle>()->SetSizeDelta({300, 60});
    distanceText = object->Add<Label>();
    distanceText->font = "OpenSans-Bold";
    distanceText->fontSize = 44;
    distanceText->alignment = Alignment::Center;
    distanceText->takesTouches = false;
    distanceText->outlineColor = {0, 0, 0, 0.75f};
    distanceText->outlineWidth = 2;
}

static std::string DistanceText(float metres)
{
    if (metres >= 1000)
        return WorldMapRoute::DistanceText(metres);
    return fmt::format("{} M", std::max(5, int32_t(RoundHalfToEven(metres / 5.0)) * 5));
}

void GuideArrowV2::ShowText(const Aim& aim) const
{
    constexpr float Height = 0.67f; // of the screen
    if (!distanceText)
        return;
    distanceText->SetText(DistanceText(aim.distance));
    distanceText->SetColor({1, 1, 1, alpha});
    Canvas& canvas = Canvas::Of(distanceText->Object())->Root();
    const Rectangle& hud = *canvas.Get<Rectangle>();
    const Vec2 place = hud.WorldToLocal(canvas.FromScreen(Canvas::ScreenSize() * Vec2(0.5f, Height)));
    distanceText->Area().SetPosition(place - hud.LocalArea().Center());
}

#include "meta/TutorialFingerV2.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprites.h"
#include "meta/TutorialGlowV2.h"

#include <optional>

KIND(TutorialFingerV2, Component)
{
    ORDER(6); // map and buttons have moved by then
}

Ref<TutorialFingerV2> TutorialFingerV2::instance;

static constexpr int Order = 31000; // below the tutorial's fade
static constexpr float PressSeconds = 1.1f, DragSeconds = 1.8f;
static constexpr float HandSize = 165, RingSize = 120;
static constexpr float Reach = 24.04163f; // from where it rests to what it taps, on each axis
static constexpr Vec2 Tip{0.30f, 0.83f};  // of the finger, in its picture

void TutorialFingerV2::Ensure()
{
    if (!instance)
        SceneObject::Create("TutorialFingerV2")->Add<TutorialFingerV2>();
}

void TutorialFingerV2::OnCreated()
{
    instance = this;
    Object().Add<Rectangle>();
    Canvas& canvas = *Object().Add<Canvas>();
    canvas.order = Order;
    canvas.scalesByHeight = true;
    canvas.takesTouches = false;

    ring = AddPicture("Ring", RingSize);
    ring->SetSprite(TutorialGlowV2::Ring());
    shadow = AddPicture("Shadow", HandSize);
    hand = AddPicture("Hand", HandSize);
    for (const Ref<Picture>& each : {shadow, hand}) {
        each->SetSprite(Sprites::Named("Tutorial/TutorialFinger"));
        each->Area().SetPivot(Tip);
    }
    shadow->SetColor({0, 0, 0, 0.45f});
    hand->outlineColor = {0.03f, 0.08f, 0.18f, 0.95f};
    hand->outlineWidth = 3;
    Show(false);
}

Picture* TutorialFingerV2::AddPicture(const char* name, float size)
{
    SceneObject* object = SceneObject::Create(name, &Object());
    object->Add<Rectangle>()->SetSize(Vec2(size));
    Picture* picture = object->Add<Picture>();
    picture->keepsAspect = true;
    picture->takesTouches = false;
    return picture;
}

void TutorialFingerV2::Show(bool on) const
{
    for (const Ref<Picture>& each : {hand, shadow, ring})
        each->Object().SetActive(on);
}

// Pixels of its middle; none: it isn't on the screen.
static std::optional<Vec2> ScreenPoint(const Rectangle& target)
{
    Canvas* canvas = Canvas::Of(target.Object());
    if (!canvas || !canvas->IsActiveAndEnabled())
        return std::nullopt;
    const auto corners = target.WorldCorners();
    const Vec2 point = canvas->Root().ToScreen((corners[0] + corners[2]) * 0.5f);
    const Vec2& screen = Canvas::ScreenSize();
    const bool isSeen = point.x >= 0 && point.y >= 0 && point.x <= screen.x && point.y <= screen.y;
    return isSeen ? std::optional(point) : std::nullopt;
}

void TutorialFingerV2::OnLateFrame()
{
    if (Drag(DragSlider ? DragSlider() : nullptr) || Tap(Target ? Target() : nullptr))
        return;
    pointed = {};
    Show(false);
}

// Something else fills the screen, which it would point at otherwise.
void TutorialFingerV2::OnAppPaused()
{
    Show(false);
}

void TutorialFingerV2::Point(Rectangle& at)
{
    if (pointed != &at)
        time = 0;
    pointed = &at;
    Show(true);
    time += Clock::UnscaledFrame();
}

static float Part(float time, float seconds)
{
    return std::fmod(time, seconds) / seconds;
}

bool TutorialFingerV2::Tap(Rectangle* target)
{
    constexpr float Down = 0.35f, Up = 0.5f, FarRight = 0.6f;
    const std::optional<Vec2> screen =
        target && target->Object().IsActive() ? ScreenPoint(*target) : std::nullopt;
    if (!screen)
        return false;
    Point(*target);
    const float part = Part(time, PressSeconds);
    const float press = part < Down ? Space::SmoothStep(part / Down)
                        : part < Up ? 1
                                    : 1 - Space::SmoothStep(std::min((part - Up) / Down, 1.0f));
    const Vec2 point = ToCanvas(*screen);
    Pose(point, press, screen->x > FarRight * Canvas::ScreenSize().x ? -1.0f : 1.0f);
    Ripple(point, (part - Down) / (1 - Down));
    return true;
}

bool TutorialFingerV2::Drag(const Slider* slider)
{
    constexpr float Down = 0.2f, There = 0.75f, Up = 0.9f;
    Rectangle* handle = slider && slider->IsActiveAndEnabled() ? slider->handle.Get() : nullptr;
    const Rectangle* area = handle ? handle->ParentRectangle() : nullptr;
    const std::optional<Vec2> from = area ? ScreenPoint(*handle) : std::nullopt;
    if (!from)
        return false;
    Point(*handle);
    const auto corners = area->WorldCorners(); // from the lower left one, clockwise
    const int end = slider->direction == SliderDirection::Right  ? 2
                    : slider->direction == SliderDirection::Left ? 0
                    : slider->direction == SliderDirection::Up   ? 1
                                                                 : 3;
    const Vec2 to = Canvas::Of(area->Object())
                        ->Root()
                        .ToScreen((corners[size_t(end)] + corners[size_t(end + 1) % 4]) * 0.5f);

    const float part = Part(time, DragSeconds);
    const float press = part < Down    ? Space::SmoothStep(part / Down)
                        : part < There ? 1
                        : part < Up    ? 1 - Space::SmoothStep((part - There) / (Up - There))
                                       : 0;
    const float way = Space::SmoothStep(std::clamp((part - Down) / (There - Down), 0.0f, 1.0f));
    Pose(ToCanvas(glm::mix(*from, to, way)), press, 1);
    Ripple(ToCanvas(*from), (part - Down) / 0.45f);
    return true;
}

Vec2 TutorialFingerV2::ToCanvas(const Vec2& screen) const
{
    const Rectangle& whole = *Get<Rectangle>();
    return whole.WorldToLocal(Get<Canvas>()->FromScreen(screen)) - whole.LocalArea().Center();
}

// It rests beside the point and comes down onto it; at the right edge it comes from the left.
void TutorialFingerV2::Pose(const Vec2& tip, float press, float side) const
{
    const float scale = 1 - 0.08f * press;
    const Vec2 place = tip + (1 - press) * Vec2(side * Reach, -Reach);
    hand->Area().SetPosition(place);
    shadow->Area().SetPosition(place + (1 - 0.6f * press) * Vec2(side * 7, -9));
    for (const Ref<Picture>& each : {hand, shadow})
        each->Object().SetLocalScale({side * scale, scale, 1});
}

void TutorialFingerV2::Ripple(const Vec2& middle, float part) const
{
    const bool isSeen = part >= 0 && part <= 1;
    ring->SetEnabled(isSeen);
    if (!isSeen)
        return;
    ring->Area().SetPosition(middle);
    ring->Object().SetLocalScale(Vec3(0.5f + 0.9f * part));
    const Color& green = TutorialGlowV2::Green;
    ring->SetColor({green.r, green.g, green.b, (1 - part) * (1 - part)});
}

#include "engine/ui/Pointers.h"

#include "engine/core/Borrowed.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>
#include <optional>

KIND(PointerReceiver, Component) {}

struct PointersHook {
    Loop::Hook look{Loop::Moment::Begin, 0, &Pointers::Look}; // after input has gathered the frame's events
};
static const PointersHook hook;

namespace {

constexpr int64_t Mouse = -1;

std::vector<Pointer> pointers;
std::optional<Vec2> lastTouched;
double restsUntil = 0;

// The last tap that was heard, what it met, and what has come to lie there since.
struct {
    Vec2 position{0};
    bool isFinger = false;
    Ref<SceneObject> pressed, lying;
    double lastTap = 0, lastMeant = 0, lyingSince = 0;
    bool goesOn = false; // not after a drag or the wheel: then he himself has moved what lies there
    bool isDone = false; // and the same isn't meant again
    bool opensMore = false;
} tapping;

// Seconds. He looks longer at what he has opened, if he looks at all.
double TapsOnWithin()
{
    return tapping.opensMore ? 1.6 : 1.1;
}

// Depth first and backwards, so that what is drawn last is met first.
void CollectAt(const SceneObject& object, const Vec3& point, std::vector<SceneObject*>& found)
{
    if (!object.IsActive() || !Mask::LetsThrough(object, point))
        return;
    for (size_t i = object.ChildCount(); i-- > 0;) {
        const SceneObject& child = *object.Child(i);
        const Canvas* inner = child.Get<Canvas>();
        if (!inner || inner->IsPartOfOuter())
            CollectAt(child, point, found);
    }
    const Graphic* graphic = object.Get<Graphic>();
    if (graphic && graphic->IsEnabled() && graphic->takesTouches &&
        graphic->Area().LocalArea().Contains(graphic->Area().WorldToLocal(point)) &&
        CanvasGroup::Of(object).blocksTouches)
        found.push_back(const_cast<SceneObject*>(&object));
}

}

void Pointers::FindAt(const Vec2& pixels, std::vector<SceneObject*>& found)
{
    const std::vector<Canvas*>& canvases = Canvas::InOrder();
    for (size_t i = canvases.size(); i-- > 0;) {
        const Canvas& canvas = *canvases[i];
        if (canvas.takesTouches && canvas.place == CanvasPlace::Screen && canvas.IsShownByItself())
            CollectAt(canvas.Object(), canvases[i]->Root().FromScreen(pixels), found);
    }
}

SceneObject* Pointers::ReceiverAbove(SceneObject* element)
{
    const PointerReceiver* receiver = element ? element->GetAbove<PointerReceiver>() : nullptr;
    return receiver ? &receiver->Object() : nullptr;
}

SceneObject* Pointers::TopAt(const Vec2& pixels)
{
    Borrowed<SceneObject*> found;
    FindAt(pixels, *found);
    return found->empty() ? nullptr : found->front();
}

void Pointers::WatchLastTap()
{
    if (Clock::UnscaledTime() >= tapping.lastTap + TapsOnWithin())
        return;
    SceneObject* top = tapping.isFinger ? TopForFinger(tapping.position) : TopAt(tapping.position);
    SceneObject* lying = ReceiverAbove(top);
    if (lying == tapping.lying.Get())
        return;
    tapping.lying = lying;
    tapping.lyingSince = Clock::UnscaledTime();
}

// Whoever taps on means what he has seen there, and not what has come to lie under his finger since.
bool Pointers::IsMeant(const Pointer& pointer)
{
    constexpr double SameDealWithin = 1.5; // seconds
    constexpr double TimeToAim = 0.7;      // at something else than before
    const double seenAfter = tapping.opensMore ? 6 : 1.5;
    const double now = Clock::UnscaledTime();
    // Pixels on a screen 1080 high. Nobody aims at what has only just come.
    const float trembles = tapping.opensMore || now < tapping.lyingSince + TimeToAim ? 65 : 45;
    const bool goesOn =
        tapping.goesOn && now < tapping.lastTap + TapsOnWithin() &&
        glm::distance(pointer.position, tapping.position) <= trembles * Canvas::ScreenSize().y / 1080;
    const bool isSeen = tapping.lying.Get() == tapping.pressed.Get() || now >= tapping.lyingSince + seenAfter;
    const bool isDone = tapping.isDone && now < tapping.lastMeant + SameDealWithin;
    tapping.lastTap = now;
    if (goesOn && (isDone || !isSeen))
        return false;
    const bool isHeard = !IsResting();
    const Ref<SceneObject> over = ReceiverAbove(pointer.over.Get());
    tapping = {.position = pointer.position,
               .isFinger = pointer.isFinger,
               .pressed = isHeard ? over : nullptr,
               .lying = over,
               .lastTap = now,
               .lastMeant = now,
               .lyingSince = now,
               .goesOn = true,
               .opensMore = goesOn && tapping.opensMore};
    return isHeard;
}

const std::vector<Pointer>& Pointers::All()
{
    return pointers;
}

void Pointers::Rest(float seconds)
{
    restsUntil = Clock::UnscaledTime() + seconds;
}

bool Pointers::IsResting()
{
    return Clock::UnscaledTime() < restsUntil;
}

void Pointers::ExpectMoreTaps()
{
    tapping.opensMore = true;
}

void Pointers::TakeTapsAsOne()
{
    tapping.isDone = true;
}

template <class Call>
void Pointers::Tell(Ref<SceneObject> object, const char* name, Call call)
{
    if (!object)
        return;
    Borrowed<Ref<Component>> receivers;
    for (Component* component : object->AllComponents())
        if (component->GetKind().IsA(*kindOf<PointerReceiver>))
            receivers->push_back(component);
    for (const Ref<Component> ref : receivers)
        if (Component* component = ref.Get(); component && component->IsActiveAndEnabled())
            component->Guarded(name, [&] { call(static_cast<PointerReceiver&>(*component)); });
}

bool Pointers::TakesSlides(const SceneObject* object)
{
    const PointerReceiver* receiver = object ? object->Get<PointerReceiver>() : nullptr;
    return receiver && receiver->TakesSlides();
}

void Pointers::Update(Pointer& pointer, const Vec2& position)
{
    pointer.movement = position - pointer.position;
    pointer.position = position;
    SceneObject* over = pointer.isFinger ? TopForFinger(position) : TopAt(position);
    SceneObject* before = ReceiverAbove(pointer.over.Get());
    SceneObject* now = ReceiverAbove(over);
    pointer.over = over;
    if (before != now) {
        Tell(before, "OnPointerLeft", [&](PointerReceiver& each) { each.OnPointerLeft(pointer); });
        Tell(now, "OnPointerEntered", [&](PointerReceiver& each) { each.OnPointerEntered(pointer); });
        if (now != pointer.pressed.Get() && TakesSlides(now) && TakesSlides(pointer.pressed.Get())) {
            Tell(pointer.pressed, "OnReleased", [&](PointerReceiver& each) { each.OnReleased(pointer); });
            pointer.pressed = now;
            Tell(now, "OnPressed", [&](PointerReceiver& each) { each.OnPressed(pointer); });
        }
    }
    if (!pointer.pressed || pointer.movement == Vec2(0))
        return;
    const float threshold = DragThreshold * Canvas::ScreenSize().y / 1080;
    if (!pointer.isDragging && glm::distance(pointer.position, pointer.pressedAt) > threshold) {
        // From here on the press belongs to the nearest element that wants drags; without one it stays a
        // press.
        for (SceneObject* object = pointer.pressed.Get(); object; object = ReceiverAbove(object->Parent())) {
            bool wantsDrags = false;
            Tell(object, "WantsDrags", [&](PointerReceiver& each) { wantsDrags |= each.WantsDrags(); });
            if (!wantsDrags)
                continue;
            pointer.isDragging = true;
            tapping.goesOn = false;
            if (pointer.pressed != object) {
                Tell(pointer.pressed, "OnReleased", [&](PointerReceiver& each) { each.OnReleased(pointer); });
                pointer.pressed = object;
                Tell(object, "OnPressed", [&](PointerReceiver& each) { each.OnPressed(pointer); });
            }
            break;
        }
    }
    if (pointer.isDragging)
        Tell(pointer.pressed, "OnDragged", [&](PointerReceiver& each) { each.OnDragged(pointer); });
}

void Pointers::Press(Pointer& pointer)
{
    pointer.pressedAt = pointer.position;
    pointer.isDragging = false;
    pointer.pressed = IsMeant(pointer) ? ReceiverAbove(pointer.over.Get()) : nullptr;
    Tell(pointer.pressed, "OnPressed", [&](PointerReceiver& each) { each.OnPressed(pointer); });
}

void Pointers::Release(Pointer& pointer)
{
    const Ref<SceneObject> pressed = pointer.pressed;
    const bool isClick = pressed && !pointer.isDragging && ReceiverAbove(pointer.over.Get()) == pressed.Get();
    Tell(pressed, "OnReleased", [&](PointerReceiver& each) { each.OnReleased(pointer); });
    if (isClick)
        Tell(pressed, "OnClicked", [&](PointerReceiver& each) { each.OnClicked(pointer); });
    pointer.pressed = nullptr;
    pointer.isDragging = false;
}

// Nothing stays lit under a lifted finger or a hidden mouse.
void Pointers::Leave(Pointer& pointer)
{
    SceneObject* left = ReceiverAbove(pointer.over.Get());
    pointer.over = nullptr;
    Tell(left, "OnPointerLeft", [&](PointerReceiver& each) { each.OnPointerLeft(pointer); });
}

void Pointers::Scroll(Pointer& pointer, float notches)
{
    for (SceneObject* object = ReceiverAbove(pointer.over.Get()); object;
         object = ReceiverAbove(object->Parent())) {
        bool wantsScrolls = false;
        Tell(object, "WantsScrolls", [&](PointerReceiver& each) { wantsScrolls |= each.WantsScrolls(); });
        if (!wantsScrolls)
            continue;
        tapping.goesOn = false;
        Tell(object, "OnScrolled", [&](PointerReceiver& each) { each.OnScrolled(pointer, notches); });
        return;
    }
}

void Pointers::Look()
{
    WatchLastTap();
    const auto find = [](int64_t finger) -> Pointer& {
        const auto known = std::ranges::find(pointers, finger, &Pointer::finger);
        if (known != pointers.end())
            return *known;
        Pointer fresh;
        fresh.finger = finger;
        return pointers.emplace_back(fresh);
    };

    for (const Touch& touch : Input::Touches()) {
        Pointer pointer = find(touch.finger);
        pointer.isFinger = true;
        Update(pointer, touch.position);
        if (touch.phase == Touch::Phase::Began)
            Press(pointer);
        if (touch.phase == Touch::Phase::Ended) {
            Release(pointer);
            Leave(pointer);
        }
        find(touch.finger) = pointer;
        if (touch.phase == Touch::Phase::Ended)
            std::erase_if(pointers, [&](const Pointer& each) { return each.finger == touch.finger; });
    }
    // A finger takes the mouse along, which then points at nothing until it moves.
    const std::vector<Touch>& touches = Input::Touches();
    if (!touches.empty())
        lastTouched = Input::MousePosition();
    else if (Input::MousePosition() != lastTouched || Input::WentDown(Key::MouseLeft))
        lastTouched.reset();
    if (std::ranges::find(touches, Mouse, &Touch::finger) != touches.end())
        return; // it is one of the fingers itself
    Pointer pointer = find(Mouse);
    if (lastTouched || Input::Cursor() == CursorMode::Locked) {
        Leave(pointer);
        if (pointer.pressed)
            Release(pointer);
        find(Mouse) = pointer;
        return;
    }
    pointer.isFinger = false;
    Update(pointer, Input::MousePosition());
    if (Input::WentDown(Key::MouseLeft))
        Press(pointer);
    if (Input::WentUp(Key::MouseLeft))
        Release(pointer);
    if (const float notches = Input::Axis("Mouse ScrollWheel") * 10; notches != 0)
        Scroll(pointer, notches);
    find(Mouse) = pointer;
}

#include "engine/ui/Pointers.h"

#include "engine/core/Borrowed.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Taps.h"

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
const Pointer* clicking = nullptr;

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

const std::vector<Pointer>& Pointers::All()
{
    return pointers;
}

bool Pointers::IsClicking()
{
    return clicking;
}

bool Pointers::IsSwiping()
{
    constexpr float RollingThumb = 36; // units
    return clicking && clicking->isFinger &&
           glm::distance(clicking->position, clicking->pressedAt) >
               RollingThumb * Canvas::ScreenSize().y / 1080;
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
            Taps::Forget(); // he himself moves what lies there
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
    // Whoever taps on a list that runs wants to stop it, not what passes under his finger.
    if (ScrollView* list = pointer.over ? pointer.over->GetAbove<ScrollView>() : nullptr;
        list && list->HasJustRun())
        pointer.over = &list->Object();
    pointer.pressed = Taps::Hear(pointer) ? ReceiverAbove(pointer.over.Get()) : nullptr;
    Tell(pointer.pressed, "OnPressed", [&](PointerReceiver& each) { each.OnPressed(pointer); });
}

void Pointers::Release(Pointer& pointer)
{
    const Ref<SceneObject> pressed = pointer.pressed;
    const bool isClick = pressed && !pointer.isDragging && ReceiverAbove(pointer.over.Get()) == pressed.Get();
    Tell(pressed, "OnReleased", [&](PointerReceiver& each) { each.OnReleased(pointer); });
    clicking = isClick ? &pointer : nullptr;
    if (isClick)
        Tell(pressed, "OnClicked", [&](PointerReceiver& each) { each.OnClicked(pointer); });
    clicking = nullptr;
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
        Taps::Forget();
        Tell(object, "OnScrolled", [&](PointerReceiver& each) { each.OnScrolled(pointer, notches); });
        return;
    }
}

void Pointers::Look()
{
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
    const bool isLocked = Input::Cursor() == CursorMode::Locked;
    if (isLocked)
        Taps::Rest(); // until a while after it has been set free, for he hasn't pointed at anything yet
    if (lastTouched || isLocked) {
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

// What a finger means that hides it.
#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Rectangle.h"

#include <array>

namespace {

// The control that a finger at this point misses by little, of those drawn above what it has met.
struct NearMiss {
    Canvas& canvas;
    const Vec2 pixels;
    const SceneObject* met;
    SceneObject* control = nullptr;
    float distance = Pointers::Finger / 2;

    // False: from here on all lies below.
    bool LookAt(const SceneObject& object)
    {
        if (!object.IsActive())
            return true;
        for (size_t i = object.ChildCount(); i-- > 0;) {
            const Canvas* inner = object.Child(i)->Get<Canvas>();
            if ((!inner || inner->IsPartOfOuter()) && !LookAt(*object.Child(i)))
                return false;
        }
        if (&object == met)
            return false;
        const PointerReceiver* receiver = object.Get<PointerReceiver>();
        if (receiver && !receiver->IsGround() && object.Get<Rectangle>())
            Measure(object);
        return true;
    }

private:
    void Measure(const SceneObject& object)
    {
        const std::array<Vec3, 4> corners = object.Get<Rectangle>()->WorldCorners();
        const Vec2 a = canvas.ToScreen(corners[0]), b = canvas.ToScreen(corners[2]);
        const Vec2 middle = (a + b) * 0.5f, half = glm::max(glm::abs(b - a) * 0.5f, 1.0f);
        const Vec2 inside = glm::clamp(pixels, middle - half + 1.0f, middle + half - 1.0f);
        const Vec2 missedBy = glm::abs(pixels - inside) / canvas.Scale();
        const Vec2 reach = glm::max(Vec2(Pointers::Finger / 2) - half / canvas.Scale(), 0.0f);
        const bool isNearest = glm::length(missedBy) < distance;
        // Not where it is cut off, or lies under something else.
        if (isNearest && missedBy.x <= reach.x && missedBy.y <= reach.y &&
            Pointers::ReceiverAbove(Pointers::TopAt(inside)) == &object) {
            control = const_cast<SceneObject*>(&object);
            distance = glm::length(missedBy);
        }
    }
};

}

SceneObject* Pointers::TopForFinger(const Vec2& pixels)
{
    SceneObject* met = TopAt(pixels);
    const std::vector<Canvas*>& canvases = Canvas::InOrder();
    const SceneObject* receiver = ReceiverAbove(met);
    if (receiver &&
        !receiver->Get<PointerReceiver>()->IsGround()) { // keeps what isn't meant for a part of it
        NearMiss miss{Canvas::Of(*receiver)->Root(), pixels, met};
        miss.LookAt(*receiver);
        return miss.control ? miss.control : met;
    }
    for (size_t i = canvases.size(); i-- > 0;) {
        Canvas& canvas = *canvases[i];
        if (!canvas.takesTouches || canvas.place != CanvasPlace::Screen || !canvas.IsShownByItself())
            continue;
        NearMiss miss{canvas.Root(), pixels, met};
        const bool isBelow = !miss.LookAt(canvas.Object());
        if (miss.control)
            return miss.control;
        if (isBelow)
            break;
    }
    return met;
}

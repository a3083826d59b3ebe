// Finds out what mouse and fingers mean for the interface, once a frame.
#pragma once

#include "engine/ui/PointerReceiver.h"

#include <vector>

class Pointers {
public:
    // Elements under a point, the topmost first; without those whose groups let touches through.
    static void FindAt(const Vec2& pixels, std::vector<SceneObject*>& found);
    static SceneObject* TopAt(const Vec2& pixels);
    // A finger hides what it means: where nothing else wants its press, it reaches the nearest control that
    // it covers, so that small ones have room without taking any from their neighbours.
    static SceneObject* TopForFinger(const Vec2& pixels);

    static SceneObject* ReceiverAbove(SceneObject* element); // or itself: what hears a press on it

    static const std::vector<Pointer>& All(); // that are pressed, and the mouse
    static bool IsClicking();                 // something hears a click right now
    static bool IsSwiping();                  // and a finger has come a way for it
    static bool IsOverInterface(const Vec2& pixels) { return TopAt(pixels); }

    static constexpr float Finger = 130;       // units that it covers: 7 mm on a small phone
    static constexpr float DragThreshold = 12; // pixels on a screen 1080 high

private:
    static void Look();
    static bool TakesSlides(const SceneObject* object);
    static void Update(Pointer& pointer, const Vec2& position);
    static void Press(Pointer& pointer);
    static void Release(Pointer& pointer);
    static void Leave(Pointer& pointer);
    static void Scroll(Pointer& pointer, float notches);
    template <class Call>
    static void Tell(Ref<SceneObject> object, const char* name, Call call);
    friend struct PointersHook;
};

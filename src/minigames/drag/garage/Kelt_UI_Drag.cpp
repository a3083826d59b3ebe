#include "minigames/drag/garage/Kelt_UI_Drag.h"

#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"

KIND(Kelt_UI_Drag, PointerReceiver) {}

Vec2 Kelt_UI_Drag::dragInput{0};

void Kelt_UI_Drag::OnDragged(const Pointer& pointer)
{
    constexpr float PixelShare = 0.02f;
    const float pixels = Canvas::ScreenSize().y / 1080; // the same way of a finger on every screen
    dragInput += pointer.movement / pixels * Vec2(1, -1) * PixelShare;
}

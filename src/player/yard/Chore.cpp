// Work about the yard: it goes on as long as the player keeps at it, stroke by stroke.
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "player/furniture/ItemToMaintainScript.h"
#include "player/items/ItemScript.h"

#include <algorithm>

namespace Hearthforge {

static constexpr double StrokePause = 0.25; // seconds

static Picture* RingOf(const ItemScript& item)
{
    if (item.imageToFill)
        return item.imageToFill.Get();
    return GameCanvas::Instance ? GameCanvas::Instance->Image_Chore.Get() : nullptr;
}

bool ItemScript::DoWork()
{
    const double now = Clock::GameTime();
    if (now - lastTime <= StrokePause)
        return false;
    lastTime = now;
    const ItemToMaintainScript* chore = Get<ItemToMaintainScript>();
    workLeft -= 1 / std::max(chore ? chore->durationForMaintain : 1, 1.0f);
    if (workLeft < 0.001f)
        workLeft = 0;
    ShowWork(workLeft);
    UpdateSprite();
    return true;
}

void ItemScript::ShowWork(float left)
{
    if (Picture* ring = RingOf(*this)) {
        ring->SetFillAmount(left);
        ring->Object().SetActive(true);
    }
}

void ItemScript::ResetWork()
{
    workLeft = 1;
    if (Picture* ring = RingOf(*this)) {
        ring->SetFillAmount(1);
        ring->Object().SetActive(false);
    }
    UpdateSprite();
}

void ItemScript::UpdateSprite()
{
    if (!sprite)
        return;
    Color color = sprite->GetColor();
    color.a = workLeft;
    sprite->SetColor(color);
}

}

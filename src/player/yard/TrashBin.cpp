#include "player/yard/TrashBin.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "player/FPSArms.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "state/AdvancedGameManager.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSounds.h"
#include "world/OutlineEffectBuyer.h"

#include <algorithm>
#include <cfloat>

KIND(TrashBin, Component)
{
    FIELD(highlight);
    FIELD(lid);
    FIELD(lidAxis);
    FIELD(openAngle);
    FIELD(lidSpeed);
    FIELD(dropPoint);
    FIELD(openDistance);
    FIELD(interactDistance);
    FIELD(interactTrigger);
}

using namespace Hearthforge;

Ref<TrashBin> TrashBin::InRange;
std::vector<TrashBin*> TrashBin::active;

static const ItemUse trashBins(ItemType::TrashBin, [](ItemScript& item) { item.Get<TrashBin>()->ThrowIn(); });

void TrashBin::OnCreated()
{
    item = Get<ItemScript>();
    if (lid)
        lidRest = lid->LocalRotation();
    if (!highlight) {
        highlight = Object().Add<OutlineEffectBuyer>();
        highlight->AutoStart = false;
        highlight->endColor = {1, 0.15f, 0.6f, 1};
        highlight->pulseSpeed = 4;
    }
    highlight->Disable();
}

void TrashBin::OnEnabled()
{
    active.push_back(this);
}

void TrashBin::OnDisabled()
{
    std::erase(active, this);
    if (InRange == this)
        InRange = {};
    SetHighlight(false);
}

TrashBin* TrashBin::Nearest(const Vec3& position)
{
    const auto distance = [&](const TrashBin* bin) {
        return glm::distance(bin->Object().Position(), position);
    };
    const auto nearest = std::ranges::min_element(active, {}, distance);
    return nearest == active.end() ? nullptr : *nearest;
}

Vec3 TrashBin::DropPosition() const
{
    return dropPoint ? dropPoint->Position() : Object().Position();
}

void TrashBin::OnFrame()
{
    const bool isCarrying = FPSArms::Instance && FPSArms::Instance->IsCarrying();
    float away = FLT_MAX;
    if (HeroPlayerScript::Instance) {
        const Vec3 way = HeroPlayerScript::Instance->Object().Position() - Object().Position();
        away = glm::length(Vec2(way.x, way.z));
    }
    if (isCarrying && away <= interactDistance)
        InRange = this;
    else if (InRange == this)
        InRange = {};
    if (interactTrigger)
        interactTrigger->SetEnabled(isCarrying);
    SetHighlight(isCarrying);
    SetOpen(receiving > 0 || (isCarrying && away <= openDistance));
    MoveLid();
}

void TrashBin::SetHighlight(bool on)
{
    if (on == highlighted || !highlight)
        return;
    highlighted = on;
    if (on)
        highlight->Enable();
    else
        highlight->Disable();
}

// --- the lid -----------------------------------------------------------------------------------------------

void TrashBin::SetOpen(bool open)
{
    if (open == isOpen)
        return;
    isOpen = open;
    const GameSounds& sounds = GameAudio::Sounds();
    GameAudio::PlayAt(open ? sounds.trashBinOpen : sounds.trashBinClose, Object().Position());
}

void TrashBin::MoveLid()
{
    const float target = isOpen ? 1.0f : 0.0f;
    if (!lid || lidOpen == target)
        return;
    lidOpen = Space::MoveTowards(lidOpen, target, lidSpeed * Clock::GameFrame());
    // It is thrown open and slows down, and falls shut ever faster.
    const float turned = isOpen ? 1 - (1 - lidOpen) * (1 - lidOpen) : lidOpen * lidOpen;
    lid->SetLocalRotation(lidRest *
                          glm::angleAxis(glm::radians(openAngle * turned), glm::normalize(lidAxis)));
}

// --- what comes in -----------------------------------------------------------------------------------------

void TrashBin::ThrowIn()
{
    FPSArms* arms = FPSArms::Instance.Get();
    if (!arms || !arms->IsCarrying() || arms->Busy())
        return;
    // The tap that has picked the bag up doesn't throw it as well.
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (AdvancedGameManager::IsTouchPlay() && hero && hero->interactPressCount == arms->PickupPress())
        return;
    if (arms->ThrowInto(*this) && item)
        item->eventToInvokeWhenInteract.Raise();
}

void TrashBin::CancelReceive()
{
    receiving = std::max(0, receiving - 1);
}

void TrashBin::EndReceive()
{
    CancelReceive();
    GameAudio::PlayAt(GameAudio::Sounds().trashBinDrop, Object().Position());
}

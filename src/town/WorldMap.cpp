/*
 * Switches the town map between its two sizes. Requests only go to TownMap; its onSizeChanged
 * event then calls ShowSize, which sets the flag, the large map's objects, the cover and the hold
 * on play. A change of size that begins in the map itself therefore has the same effects.
 */
#include "town/WorldMap.h"

#include "engine/core/Handlers.h"
#include "engine/input/Input.h"
#include "hud/GameCanvas.h"
#include "meta/TutorialV2.h"
#include "packages/map/TownMap.h"
#include "town/WorldMapIcon.h"
#include "ui/PinchScrollDetection.h"

#include <algorithm>
#include <cmath>

using Hearthforge::GameCanvas;

// First the card of a place, then the map itself.
static void GoBack(WorldMap& map)
{
    // One call closes one card: with two open, it takes a third to shrink the map.
    const auto open = std::ranges::find_if(
        map.hideOnMiniMap, [](const Ref<SceneObject>& object) { return object && object->IsActive(); });
    if (open != map.hideOnMiniMap.end())
        (*open)->SetActive(false);
    else
        map.SetToMiniMapSize();
}

KIND(WorldMap, Component)
{
    FIELD(map);
    FIELD(fullScreen);
    FIELD(initialTarget);
    FIELD(canOpenFullSize);
    FIELD(hideOnMiniMap);
    OPERATION(ToggleSize);
    HANDLER(GoBack, ::GoBack(self));
    HANDLER(ZoomIn, self.map->Zoom(1.5f));
    HANDLER(ZoomOut, self.map->Zoom(1 / 1.5f));
}

Ref<WorldMap> WorldMap::instance;
Event<bool> WorldMap::OnSizeChanged;

static constexpr float PinchZoom = 0.35f;

static constexpr std::string_view Hold = "WorldMap"; // suspends play

void WorldMap::OnCreated()
{
    instance = this;
    if (!map)
        return;
    map->onSizeChanged.Add(this, [this](bool isFull) { ShowSize(isFull); });
    PinchScrollDetection::OnPinch.Add(this, [this](float value) {
        // The exponential keeps the factor above zero and lets opposite pinches cancel out: 1
        // gives about 0.70, -1 about 1.42.
        if (!Input::Touches().empty()) // the map sees to the mouse wheel itself
            map->Zoom(std::exp(-PinchZoom * value));
    });
}

// Also when the car that it followed is gone.
void WorldMap::OnFrame()
{
    if (initialTarget && map && !map->followed)
        SetTarget(*initialTarget);
}

void WorldMap::SetTarget(SceneObject& followed)
{
    if (map)
        map->followed = &followed;
}

void WorldMap::ToggleSize()
{
    // Closing is tested first, so neither canOpenFullSize nor the tutorial can keep the player in
    // the large map.
    if (IsFullScreen)
        SetToMiniMapSize();
    else if (canOpenFullSize && TutorialV2::LocksMinimap())
        GameCanvas::Instance->Show_Warning_Not("Follow the orange route to your office first.", false);
    else if (canOpenFullSize)
        SetToFullscreenSize();
}

void WorldMap::SetToMiniMapSize()
{
    if (map)
        map->ShowNavigator();
}

void WorldMap::SetToFullscreenSize()
{
    if (!map || !fullScreen)
        return;
    fullScreen->SetActive(true);
    map->ShowFull();
}

void WorldMap::ShowSize(bool isFull)
{
    IsFullScreen = isFull;
    fullScreen->SetActive(isFull);
    // The old cover is dropped before a new one is made, so at most one is held, and none on the
    // small map.
    overTown.reset();
    if (isFull) {
        overTown.emplace();
        // Must use the same key as ResumePlay below, which ends this hold.
        GameCanvas::Instance->SuspendPlay(Hold, HudBehind::Nothing);
    } else {
        GameCanvas::Instance->ResumePlay(Hold);
        for (const Ref<SceneObject>& object : hideOnMiniMap)
            if (object)
                object->SetActive(false);
    }
    // Raised last, so listeners find the flag and the cards already in their new state.
    OnSizeChanged.Raise(isFull);
}

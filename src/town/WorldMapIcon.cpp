/*
 * Makes a pin on the map for its object and keeps the two in step. OnStarted creates the view;
 * later changes of label, enabling, disabling and destruction are passed on to it. View may be
 * empty, before the start or where there is no map, so each of these tests it.
 */
#include "town/WorldMapIcon.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "packages/map/TownMap.h"
#include "state/EconomyService.h"
#include "town/WorldMap.h"
#include "town/WorldMapIconView.h"

#include <utility>

KIND(WorldMapIcon, Component)
{
    FIELD(icon);
    FIELD(iconColor);
    FIELD(viewPrefab);
    FIELD(label);
    FIELD(labelV2);
    FIELD(pinAngle);
    FIELD(pinLength);
    FIELD(onClick);
}

const std::string& WorldMapIcon::Name() const
{
    return EconomyService::IsV2() && !labelV2.empty() ? labelV2 : label;
}

void WorldMapIcon::OnStarted()
{
    const WorldMap* map = WorldMap::instance.Get();
    if (!map || !map->map || !viewPrefab)
        return;
    SceneObject* view = viewPrefab->Instantiate(&map->map->content->Object());
    view->SetName("Icon_" + Object().Name());
    View = view->Get<WorldMapIconView>();
    View->SetUp(*this, *map->map);
}

void WorldMapIcon::SetLabel(std::string newLabel)
{
    label = std::move(newLabel);
    // Takes Name() and not the new label, because in the second economy a labelV2 still goes
    // first.
    if (View)
        View->label->SetTerm(Name());
}

void WorldMapIcon::ShowView(bool isShown) const
{
    if (View)
        View->Object().SetActive(isShown);
}

void WorldMapIcon::OnDestroyed()
{
    if (View)
        View->Object().Destroy();
}

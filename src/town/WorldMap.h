// The map of the town: small in the HUD's corner, or over the whole screen.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/render/Renderer.h"

#include <optional>
#include <vector>

class TownMap;
class WorldMapIcon;

class WorldMap final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<WorldMap> instance;
    static Event<bool> OnSizeChanged; // true: it is large now

    Ref<TownMap> map;
    Ref<SceneObject> fullScreen;    // all that belongs to the large map
    Ref<SceneObject> initialTarget; // whom it follows while it has nobody else
    bool canOpenFullSize = true;
    std::vector<Ref<SceneObject>> hideOnMiniMap;

    bool IsFullScreen = false;
    Ref<WorldMapIcon> LastTappedIcon;

    void SetTarget(SceneObject& followed);
    void ToggleSize();
    void SetToMiniMapSize();
    void SetToFullscreenSize(); // also where ToggleSize wouldn't

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void ShowSize(bool isFull);

    std::optional<Renderer::Cover> overTown; // the large map
};

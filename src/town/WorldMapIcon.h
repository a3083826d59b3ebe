// Marks a place for the map, where it gets a pin; the object's name tells which place it is.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/ui/Sprite.h"

#include <string>

class WorldMapIconView;

class WorldMapIcon final : public Component {
    MEMBERS_BY_NAME

public:
    SpritePtr icon;
    Color iconColor{1, 1, 1, 1};
    Ref<SceneObject> viewPrefab; // the pin
    std::string label, labelV2;  // in the second economy, where that has another name for the place
    float pinAngle = 0;          // degrees, clockwise from up
    float pinLength = 46;
    Event<> onClick;

    Ref<WorldMapIconView> View;

    const std::string& Name() const;
    void SetLabel(std::string newLabel); // also while the map shows it

protected:
    void OnStarted() override;
    void OnEnabled() override { ShowView(true); }
    void OnDisabled() override { ShowView(false); }
    void OnDestroyed() override;

private:
    void ShowView(bool isShown) const;
};

// The tab of a page: two backgrounds, and a content that moves and changes its colour with them.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <functional>
#include <vector>

class Graphic;
class Picture;

class QorCustomizationBottomItem final : public Component {
    MEMBERS_BY_NAME

public:
    enum class State : int32_t { unselected, selected };

    Ref<Picture> unselectedBackground, selectedBackground;
    Vec2 textMoveOffset{0}; // where the content stands while selected
    Ref<SceneObject> contentGroup;
    Color unselectedColor, selectedColor;
    std::vector<Ref<Graphic>> colorTargetsOverride; // empty: all at and below it
    std::function<void(QorCustomizationBottomItem&)> onTap;

    void ChangeState(State newState);
    void ApplyColor(const Color& color);

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;

private:
    std::vector<Ref<Graphic>> colorTargets;
    State state = State::unselected;
};

// What a mechanic has in his hand: in turns a spanner and a grinder, each with what one hears and sees of it.
//
// It begins anew each time he takes them up.
#pragma once

#include "engine/core/Component.h"

#include <memory>

struct GameSound;

class MechanicsTools final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> spanner, grinder;
    Ref<SceneObject> sparks; // and the noise that belongs to them
    std::shared_ptr<GameSound> pull, tighten, strike, change;

    bool IsGrinding() const { return isGrinding; }

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    void Take(bool newTool);

    float worked = 0; // seconds with this tool
    int pulls = 0;
    bool isGrinding = false;
};

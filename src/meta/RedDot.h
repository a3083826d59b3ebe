// The dot on a button, a tab or a row behind which the player can claim or buy something.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"

class RedDot final : public Component {
    MEMBERS_BY_NAME

public:
    enum class Kind : int32_t {
        Missions,
        MissionTasks,
        MissionCarBonus,
        Upgrades,
        Skills,
        SkillNode,
        TaskItem,
        CarBonusItem
    };
    Kind kind = Kind::Missions;
    std::string key; // of the skill
    Ref<SceneObject> dot;

    bool Evaluate() const;

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    double nextCheck = 0;
};
ENUM_NAMES(RedDot::Kind, {"Missions", RedDot::Kind::Missions}, {"MissionTasks", RedDot::Kind::MissionTasks},
           {"MissionCarBonus", RedDot::Kind::MissionCarBonus}, {"Upgrades", RedDot::Kind::Upgrades},
           {"Skills", RedDot::Kind::Skills}, {"SkillNode", RedDot::Kind::SkillNode},
           {"TaskItem", RedDot::Kind::TaskItem}, {"CarBonusItem", RedDot::Kind::CarBonusItem});

// The labels of the popup that rents the billboard out.
#pragma once

#include "engine/core/Component.h"

class Label;

class BannerAdvertView final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> gemsPerDay, titleTop, level, upgradeCost, action;
};

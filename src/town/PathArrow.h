// Over a car's roof at night: it shows whoever has driven it the way home.
#pragma once

#include "engine/core/Component.h"

class PathArrow final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnLateFrame() override;
};

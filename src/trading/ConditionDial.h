// A dial of a car's condition: how far it goes round, the number in it, and a color that says whether that is
// good.
#pragma once

#include "engine/core/Component.h"

class Label;
class Picture;

class ConditionDial final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Picture> fill;
    Ref<Label> text;
    bool isFuel = false; // the one of which more is better

    void Show(double part); // 0 to 1
    void ShowUnknown();
};

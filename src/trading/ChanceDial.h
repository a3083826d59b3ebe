// How likely somebody says yes: a dial with a needle, green from one half on.
#pragma once

#include "engine/core/Component.h"

class Label;
class Picture;

class ChanceDial final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Picture> fill;
    Ref<SceneObject> needle;
    Ref<Label> text;

    void Show(float chance);                  // 0 to 1
    void Show(float chance, int32_t percent); // and as it is written
};

// Sounds as long as its button or its key is held.
#pragma once

#include "engine/core/Component.h"
#include "engine/input/Input.h"

class AudioSource;

class Horn final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<AudioSource> hornSource;
    Key key = Key::None;

    void PlayHorn();
    void StopHorn();

protected:
    void OnFrame() override;
    void OnDisabled() override { StopHorn(); }
};

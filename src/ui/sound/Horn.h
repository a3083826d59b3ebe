// Sounds as long as its button or its key is held: like the car that the player drives.
#pragma once

#include "engine/core/Component.h"
#include "engine/input/Input.h"

#include <memory>

class AudioClip;
class AudioSource;

class Horn final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<AudioSource> hornSource;
    Key key = Key::None;

    void PlayHorn();
    void StopHorn();

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override { StopHorn(); }

private:
    std::shared_ptr<AudioClip> ordinary;
};

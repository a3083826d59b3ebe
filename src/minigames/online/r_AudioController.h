// A click of the lobby's own, after what its buttons do. Without one they click like all others.
#pragma once

#include "engine/core/Component.h"

#include <memory>

class AudioClip;
class AudioSource;

class r_AudioController final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<r_AudioController> instance;

    Ref<AudioSource> m_AudioSource;
    std::shared_ptr<AudioClip> m_ClickSound;

    static void PlayClickSound();

protected:
    void OnCreated() override;
};

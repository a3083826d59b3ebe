#include "minigames/online/r_AudioController.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"
#include "minigames/online/OnlyOne.h"

KIND(r_AudioController, Component)
{
    FIELD(m_AudioSource);
    FIELD(m_ClickSound);
}

Ref<r_AudioController> r_AudioController::instance;

void r_AudioController::OnCreated()
{
    OnlyOne::TakeOver(instance, *this);
}

void r_AudioController::PlayClickSound()
{
    if (!instance || !instance->m_AudioSource || !instance->m_ClickSound)
        return;
    instance->m_AudioSource->clip = instance->m_ClickSound;
    instance->m_AudioSource->Play();
}

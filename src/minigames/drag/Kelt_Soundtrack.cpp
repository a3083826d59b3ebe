#include "minigames/drag/Kelt_Soundtrack.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"
#include "minigames/drag/Kelt_API.h"

KIND(Kelt_Soundtrack, Component) {}

Ref<Kelt_Soundtrack> Kelt_Soundtrack::Instance;

void Kelt_Soundtrack::OnCreated()
{
    if (Instance)
        Object().Destroy();
    else
        Instance = this;
}

void Kelt_Soundtrack::OnEnabled()
{
    if (Instance != this)
        return;
    AudioSource& music = *Get<AudioSource>();
    if (!music.IsPlaying())
        music.Play();
    SetVolume(Kelt_API::GetMusicVolume());
}

void Kelt_Soundtrack::SetVolume(float volume) const
{
    Get<AudioSource>()->volume = volume;
}

/*
 * Plays numbered songs in turn through the AudioSource of its own object and wraps round at both
 * ends. The end of a song is found by polling: OnFrame sees the source go from playing to silent,
 * raises OnSongFinished and moves on. OnDisabled tells the two kinds of switching off apart, and
 * OnEnabled then resumes the song or starts afresh.
 */
#include "town/FmRadio.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "hud/HudPart.h"

#include <fmt/format.h>

#include <algorithm>

KIND(FmRadio, Component)
{
    FIELD(fmText);
    FIELD(titleText);
    FIELD(titles);
    FIELD(startSong);
    FIELD(songCount);
    FIELD(OnSongFinished);
    FIELD(OnSongChanged);
    OPERATION(NextSong);
    OPERATION(PreviousSong);
}

void FmRadio::OnEnabled()
{
    if (std::exchange(isInterrupted, false)) {
        LoadAndPlaySong(currentSong);
        Source().SetTime(heard);
        return;
    }
    currentSong = std::clamp(startSong, 0, std::max(songCount - 1, 0));
    LoadAndPlaySong(currentSong);
}

void FmRadio::OnDisabled()
{
    // Its own flag is still set when something above it was switched off, and cleared when the
    // radio itself was.
    isInterrupted = Object().IsActiveItself();
}

void FmRadio::LoadAndPlaySong(int32_t index)
{
    const std::string path = fmt::format("songs/song{}", index);
    const std::shared_ptr<AudioClip> song = Content::Load<AudioClip>(path);
    if (!song)
        return Log::Warning("The radio has no {}", path);
    AudioSource& source = Source();
    source.Stop();
    source.clip = song;
    source.Play();
    wasPlayingLastFrame = true;
    HudPart::Write(fmText, fmt::format("FM{}", index));
    HudPart::Write(titleText, size_t(index) < titles.size() ? titles[size_t(index)] : "");
    OnSongChanged.Raise(index);
}

void FmRadio::OnFrame()
{
    const bool isPlaying = Source().IsPlaying();
    heard = Source().Time();
    // The exchange stores this frame's state and yields the last one, so only the step from
    // playing to silent gets past.
    if (!std::exchange(wasPlayingLastFrame, isPlaying) || isPlaying)
        return;
    OnSongFinished.Raise(currentSong);
    NextSong();
}

void FmRadio::Change(int32_t by)
{
    // Adding songCount first keeps the remainder from going negative: with 10 songs, one back from
    // 0 gives (10 + 0 - 1) % 10 = 9.
    if (songCount > 0)
        LoadAndPlaySong(currentSong = (songCount + currentSong + by) % songCount);
}

void FmRadio::NextSong()
{
    Change(1);
}

void FmRadio::PreviousSong()
{
    Change(-1);
}

// The car radio: one song after the other, from the first one whenever it is switched on. Whoever gets into a
// car again with the radio still on hears it go on where it was.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"

#include <string>
#include <vector>

class AudioSource;
class Label;

class FmRadio final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> fmText, titleText;
    std::vector<std::string> titles; // of the songs
    int32_t startSong = 0;
    int32_t songCount = 10;
    int32_t currentSong = 0;
    Event<int32_t> OnSongFinished; // by itself
    Event<int32_t> OnSongChanged;

    void LoadAndPlaySong(int32_t index);
    void NextSong();
    void PreviousSong();

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    AudioSource& Source() const { return *Get<AudioSource>(); }
    void Change(int32_t by);

    bool wasPlayingLastFrame = false;
    bool isInterrupted = false; // by the end of a ride, not by its button
    double heard = 0;           // seconds of the current song
};

// The speech bubble: who speaks, and what he says, letter by letter.
#pragma once

#include "engine/core/Component.h"

#include <string>

class Label;

class SpeechManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<SpeechManager> instance;

    Ref<SceneObject> Panel_Speech;
    Ref<Label> Text_Speaker, Text_SpeechText;
    Ref<SceneObject> LastSpeakerObject; // none: nobody whom the player could leave

    void Show_Speach(const std::string& speech, const std::string& speaker, SceneObject* speakerObject);

protected:
    void OnCreated() override { instance = this; }
    void OnFrame() override;

private:
    Routine Write(std::string speech);
    void Hide();
    void LookAfterSpeaker();

    RoutineHandle lastRoutine;
    double lastTimePressE = 0; // or the last line's beginning
    double lastTimeCheckSpeaker = 0;
};

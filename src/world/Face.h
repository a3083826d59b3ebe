// A living face: it blinks, looks at whoever stands before it, and moves its lips when it speaks.
//
// What belongs to a gesture is in its clip. While a clip turns the eyes somewhere itself, they stay there.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>
#include <string_view>

class Animator;
class AudioSource;
struct GameSound;

class Face final : public Component {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<GameSound> voice; // one remark, to be heard from an AudioSource beside it
    bool isFemale = false;
    Ref<SceneObject> partner; // at whose face it looks; none: the player's
    float attention = 3.5f;   // metres

    void
    SetMood(std::string_view mood); // "Glad", "Doubtful", "Cross", "Sad", or "Plain" as the gestures have it
    void Speak();
    void MoveLips(); // for a line that is heard from elsewhere

protected:
    void OnStarted() override;
    void OnLateFrame() override;

private:
    Vec3 PlaceToLookAt() const;
    bool LooksElsewhere() const;
    void Look(const Vec3& at, float seconds);
    void Blink(float seconds);
    void Talk(float seconds);

    Ref<Animator> body;
    Ref<AudioSource> mouth;
    float interest = 0; // 0..1 in the partner
    float untilBlink = 0;
    float speaking = 0; // seconds left
};

// Plays single clips of a model by name on its object and all below it: doors, signs, barriers.
//
// A clip that has reached its end, or its start when it plays backwards, holds that pose.
#pragma once

#include "engine/anim/PosedTree.h"
#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"

#include <memory>

class ClipPlayer : public Component {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<ClipSet> clips;
    std::string clip; // the one that Play() plays; empty: the first
    bool loops = false;

    void Play();
    void Play(std::string_view name, float from = 0, float atSpeed = 1); // in seconds; nothing without it
    void Stop();                                                         // what it moved stays as it is
    bool IsPlaying() const { return isPlaying; }

    float Length(std::string_view name);

    // Of the clip that plays or played last.
    float Time() const { return time; }
    void SetTime(float seconds) { time = seconds; }
    float Speed() const { return speed; }
    void SetSpeed(float newSpeed) { speed = newSpeed; }

    void Sample(std::string_view name, float seconds); // poses the objects at once, whatever plays

protected:
    void OnLateFrame() override;

private:
    const BoundClip* Find(std::string_view name);
    void Show(const BoundClip& shown, float seconds);

    std::vector<Pose> rest, pose;
    std::unique_ptr<PosedTree> tree;
    std::vector<BoundClip> bound;
    std::vector<BoundClip::Moves> moves;
    const BoundClip* current = nullptr;
    float time = 0, speed = 1;
    bool isPlaying = false;
};

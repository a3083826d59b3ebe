#include "world/Face.h"

#include "engine/anim/Animator.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/render/Camera.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSound.h"
#include "ui/sound/SoundMix.h"

#include <algorithm>
#include <cmath>
#include <numbers>

KIND(Face, Component)
{
    FIELD(voice);
    FIELD(isFemale);
    FIELD(partner);
    FIELD(attention);
    OPERATION(SetMood);
    OPERATION(Speak);
    OPERATION(MoveLips);
    ORDER(-900); // right after the animation: what hands hold is placed later
}

namespace {

constexpr float SeenFrom = 12;        // metres: beyond them a blink is lost
constexpr float Sideways = 100;       // degrees, from which one turns the head to somebody
constexpr float ActedLook = 5;        // degrees; less is only restless
constexpr float BlinkSeconds = 0.15f; // down and up again
constexpr float ShutLid = 56, OpenJaw = 14;

void Pitch(SceneObject* bone, float degrees)
{
    if (bone)
        bone->SetLocalRotation(bone->LocalRotation() * Space::FromEuler({degrees, 0, 0}));
}

}

void Face::OnStarted()
{
    body = Get<Animator>();
    mouth = Get<AudioSource>();
    untilBlink = Random::Shared().Between(0.0f, 4);
}

void Face::SetMood(std::string_view mood)
{
    if (body)
        body->CrossFade(mood, 0.3f, 1);
}

void Face::Speak()
{
    const std::shared_ptr<AudioClip> remark = voice && mouth ? voice->Pick(isFemale) : nullptr;
    if (remark)
        mouth->PlayOneShot(remark, voice->volume * GameAudio::Mix().voice);
    speaking = remark ? float(remark->Length()) / mouth->pitch : 2;
}

void Face::MoveLips()
{
    speaking = 0.7f;
}

void Face::OnLateFrame()
{
    const Camera* camera = Camera::Main();
    if (!body || !camera || glm::distance(camera->Object().Position(), Object().Position()) > SeenFrom)
        return;
    const float seconds = Clock::GameFrame();
    Look(PlaceToLookAt(), seconds);
    Blink(seconds);
    Talk(seconds);
}

Vec3 Face::PlaceToLookAt() const
{
    Animator* other = partner ? partner->Get<Animator>() : nullptr;
    if (const SceneObject* head = other ? other->Bone(BodyPart::LeftEye) : nullptr)
        return head->Position();
    return partner ? partner->Position() : Camera::Main()->Object().Position();
}

bool Face::LooksElsewhere() const
{
    const SceneObject *left = body->Bone(BodyPart::LeftEye), *right = body->Bone(BodyPart::RightEye);
    return left && right &&
           Space::AngleBetween(Space::Forward, left->LocalRotation() * Space::Forward +
                                                   right->LocalRotation() * Space::Forward) > ActedLook;
}

void Face::Look(const Vec3& at, float seconds)
{
    const Vec3 way = at - Object().Position();
    const bool isThere = glm::length(Vec2(way.x, way.z)) < attention &&
                         Space::AngleBetween(Object().Forward(), {way.x, 0, way.z}) < Sideways;
    interest = Space::MoveTowards(interest, isThere && !LooksElsewhere() ? 1.0f : 0.0f, 2.5f * seconds);
    if (interest > 0)
        body->LookAt(at, {.total = 0.95f * Space::SmoothStep(interest),
                          .body = 0.1f,
                          .head = 0.8f,
                          .eyes = 1,
                          .clamp = 0.6f});
}

void Face::Blink(float seconds)
{
    untilBlink -= seconds;
    if (untilBlink < -BlinkSeconds)
        untilBlink = Random::Shared().Between(1.5f, 5.5f);
    if (untilBlink >= 0)
        return;
    const float shut = 1 - std::abs(1 + 2 * untilBlink / BlinkSeconds);
    Pitch(body->Bone(BodyPart::LeftLid), ShutLid * shut);
    Pitch(body->Bone(BodyPart::RightLid), ShutLid * shut);
}

// Syllables, louder and softer.
void Face::Talk(float seconds)
{
    if (speaking <= 0)
        return;
    speaking -= seconds;
    const float beat = 2 * std::numbers::pi_v<float> * speaking;
    const float open = std::abs(std::sin(beat * 2.4f)) * (0.65f + 0.35f * std::sin(beat * 0.9f + 1));
    Pitch(body->Bone(BodyPart::Jaw), OpenJaw * open * std::min(1.0f, 5 * std::max(speaking, 0.0f)));
}

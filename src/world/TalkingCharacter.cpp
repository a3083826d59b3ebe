/*
 * Gives characters what they need for a talk: turning, a voice, a random line and lip movement.
 * The turning methods all end in TurnTo, which only notes where to begin and end; OnFrame then
 * does the turn over one second. Say passes its line to the shared speech bubble.
 */
#include "world/TalkingCharacter.h"

#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "hud/GameCanvas.h"
#include "player/HeroPlayerScript.h"
#include "town/NpcVoice.h"
#include "world/Face.h"
#include "world/SpeechManager.h"

#include <algorithm>

KIND(Hearthforge::TalkingCharacter, Component)
{
    FIELD(Name);
    OPERATION(Leave);
}

namespace Hearthforge {

void TalkingCharacter::OnCreated()
{
    // TurnBack returns to this, so a subclass with its own OnCreated must call this one too.
    initialRot = Object().Rotation();
}

void TalkingCharacter::StartRotation()
{
    TurnTowards(HeroPlayerScript::Instance->Object().Position());
}

// Level: he turns on his feet, whoever stands on a kerb before him.
void TalkingCharacter::TurnTowards(const Vec3& point)
{
    const Vec3 way = point - Object().Position();
    TurnTo(Space::LookAlong({way.x, 0, way.z}));
}

void TalkingCharacter::TurnBack()
{
    TurnTo(initialRot);
}

void TalkingCharacter::TurnTo(const Quat& rotation)
{
    // Begins at the present rotation, so a new turn in the middle of another goes on without a
    // jerk.
    startRotation = Object().Rotation();
    targetRotation = rotation;
    rotationTime = 0;
    isRotating = true;
}

void TalkingCharacter::OnFrame()
{
    if (!isRotating)
        return;
    rotationTime += Clock::GameFrame();
    // Capped for the last step: at 1.02 s he stands exactly at the target, and the uncapped time
    // then ends the turn.
    Object().SetRotation(glm::slerp(startRotation, targetRotation, std::min(rotationTime, 1.0f)));
    isRotating = rotationTime < 1;
}

void TalkingCharacter::Speak()
{
    NpcVoice::PlayOn(*this);
    if (Animator* body = Get<Animator>())
        body->SetTrigger(Random::Shared().Below(2) == 0 ? "Talk0" : "Talk1");
}

void TalkingCharacter::Refuse(const std::string& text)
{
    GameCanvas::Instance->Show_Warning_Not(text, false);
}

const std::string& TalkingCharacter::OneOf(const std::vector<std::string>& lines)
{
    // Static, since a reference to it is returned and must outlive the call.
    static const std::string nothing;
    return lines.empty() ? nothing : lines[size_t(Random::Shared().Below(int32_t(lines.size())))];
}

void TalkingCharacter::Say(const std::vector<std::string>& lines)
{
    // Without lines or a bubble nothing is shown, though the lips still move.
    if (!lines.empty() && SpeechManager::instance)
        SpeechManager::instance->Show_Speach(lines[size_t(Random::Shared().Below(int32_t(lines.size())))],
                                             Name, &Object());
    if (Face* face = Get<Face>())
        face->MoveLips();
}

void TalkingCharacter::Leave()
{
    GameCanvas::Instance->Hide_Panel_SellerShop();
}

}

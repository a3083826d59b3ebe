#include "minigames/drag/RaceStarter.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "minigames/drag/Kelt_Events.h"

KIND(RaceStarter, Component)
{
    FIELD(rightFlag);
    FIELD(leftFlag);
}

void RaceStarter::OnEnabled()
{
    Kelt_Events::OnRaceStarted.Add(this, [this] { DropFlags(); });
}

void RaceStarter::OnDisabled()
{
    Kelt_Events::OnRaceStarted.RemoveAllOf(this);
}

void RaceStarter::DropFlags()
{
    Animator& body = *Get<Animator>();
    rightFlag->SetParent(body.Bone(BodyPart::RightHand));
    leftFlag->SetParent(body.Bone(BodyPart::LeftHand));
    body.speed = 1;
}

/*
 * Looks up the bones of the right hand once, makes the tool when it is first held, and from then
 * on shows or hides that one. In each late frame the wrist and two knuckles give its place and
 * turn, and the fingers curl around the same point of the grip.
 */
#include "services/HeldTool.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "services/HandGrip.h"

#include <fmt/format.h>

#include <algorithm>

KIND(HeldTool, Component)
{
    FIELD(toolTemplate);
    FIELD(gripAlongPalm);
    FIELD(gripAlongHandle);
    FIELD(held);
}

void HeldTool::OnCreated()
{
    animator = Get<Animator>();
    if (!animator)
        return;
    hand = animator->Bone(BodyPart::RightHand);
    indexRoot = animator->Bone(BodyPart::RightIndexProximal);
    littleRoot = animator->Bone(BodyPart::RightLittleProximal);
}

void HeldTool::OnEnabled()
{
    SetHeld(held);
}

void HeldTool::OnDisabled()
{
    if (tool)
        tool->SetActive(false);
}

void HeldTool::OnDestroyed()
{
    if (tool)
        tool->Destroy();
}

void HeldTool::SetHeld(bool value)
{
    held = value;
    // Without a template or a hand bone no tool is made, though held keeps the wish.
    if (held && !tool && toolTemplate && hand) {
        tool = toolTemplate->Instantiate();
        tool->SetName(fmt::format("{} ({})", toolTemplate->Name(), Object().Name()));
    }
    if (tool)
        tool->SetActive(held);
}

void HeldTool::OnLateFrame()
{
    if (!held || !tool || !indexRoot || !littleRoot)
        return;
    const Vec3 wrist = hand->Position();
    const Vec3 index = indexRoot->Position(), little = littleRoot->Position();
    const Vec3 knuckles = index - little, palm = (index + little) / 2.0f - wrist;
    const Vec3 ahead = glm::cross(knuckles, palm);
    // With wrist and knuckles in one line the cross product vanishes, and no direction could be
    // got from it.
    constexpr float Least = 1e-8f;
    if (glm::dot(ahead, ahead) < Least || glm::dot(knuckles, knuckles) < Least)
        return;
    const Vec3 up = glm::normalize(knuckles);
    // If the knuckles are 10 cm from the wrist, 0.55 puts the grip 5.5 cm into the palm.
    const Vec3 grip = wrist + palm * std::clamp(gripAlongPalm, 0.0f, 1.0f);
    tool->SetPositionAndRotation(grip + up * gripAlongHandle, Space::LookAlong(ahead, up));
    HandGrip::CurlAround(*animator, grip, up);
}

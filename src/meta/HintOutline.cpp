/*
 * Drives an object's ObjectOutline in two ways: Pulse recomputes a green, throbbing line from the
 * game clock at each call, and ShowAim sets the steady highlight or switches it off.
 */
#include "meta/HintOutline.h"

#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "hud/GameCanvas.h"
#include "meta/TutorialGlowV2.h"
#include "player/FPSArms.h"
#include "world/ObjectOutline.h"

#include <cmath>

void HintOutline::Pulse(SceneObject& thing)
{
    if (Hearthforge::FPSArms::IsHandsFull()) // he can't use it now
        return ShowAim(thing, false);
    constexpr float Speed = 4, Least = 0.2f, Width = 8;
    // The sine is shifted from -1..1 to 0..1, so the intensity swings between 0.2 and 1, about
    // once in 1.6 s.
    const float wave = (std::sin(float(Clock::GameTime()) * Speed) + 1) / 2;
    ObjectOutline& outline = *thing.GetOrAdd<ObjectOutline>();
    outline.color = TutorialGlowV2::Green;
    outline.width = Width;
    outline.intensity = glm::mix(Least, 1.0f, wave);
    outline.SetHighlighted(true);
}

void HintOutline::ShowAim(SceneObject& thing, bool isAimedAt)
{
    ObjectOutline* outline = thing.Get<ObjectOutline>();
    // A thing that never had an outline needs none just to be unmarked.
    if (!outline && !isAimedAt)
        return;
    if (!outline)
        outline = thing.Add<ObjectOutline>();
    outline->color = Hearthforge::GameCanvas::ItemHighlightColor;
    outline->width = ObjectOutline::AimWidth;
    outline->intensity = 1;
    outline->SetHighlighted(isAimedAt);
}

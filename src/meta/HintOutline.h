// The line round a thing that a newcomer should notice: green, and it pulses. Once he aims at the thing, it
// is marked like any other.
#pragma once

class SceneObject;

namespace HintOutline {

void Pulse(SceneObject& thing); // in each frame
void ShowAim(SceneObject& thing, bool isAimedAt);

}

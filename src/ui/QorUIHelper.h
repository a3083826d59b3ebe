// How panels appear and vanish: at once, or with a fade that also runs in a pause.
#pragma once

#include "engine/core/Routine.h"

#include <functional>

class CanvasGroup;
class SceneObject;

namespace QorUIHelper {

CanvasGroup* AddOrGetCanvasGroup(SceneObject* object); // none for an object that is gone
void HideImmediately(SceneObject* object);
void ShowImmediately(SceneObject* object);

// For a component of the caller's to start. Both wait at least one frame before they begin; with a
// multiplier of 5 a fade takes a fifth of a second. The completion runs in any case.
Routine FadeOutAndHide(Ref<SceneObject> object, std::function<void()> completion, bool animated,
                       float fadeMultiplier, float delay);
Routine FadeInAndShow(Ref<SceneObject> object, std::function<void()> completion, bool animated,
                      float fadeMultiplier, float delay);

}

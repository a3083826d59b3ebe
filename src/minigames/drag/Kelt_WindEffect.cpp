#include "minigames/drag/Kelt_WindEffect.h"

#include "engine/core/Members.h"
#include "engine/render/ParticleEmitter.h"
#include "minigames/drag/Kelt_Camera.h"
#include "minigames/drag/Kelt_GameplayManager.h"
#include "minigames/drag/Kelt_Player.h"

#include <algorithm>

KIND(Kelt_WindEffect, Component)
{
    FIELD(windEffect);
    FIELD(offsetToCam);
    FIELD(minEmission);
    FIELD(maxEmission);
    FIELD(topSpeedReference);
}

void Kelt_WindEffect::OnStarted()
{
    Object().SetPosition(Object().Position() + offsetToCam);
    windEffect->Play();
}

void Kelt_WindEffect::OnFrame()
{
    const Kelt_GameplayManager* race = Kelt_GameplayManager::Instance();
    const Kelt_Camera* camera = race ? race->cameraController.Get() : nullptr;
    if (!camera || !camera->targetPlayer)
        return;
    Vec3 place = Object().Position();
    place.z = camera->Object().Position().z + offsetToCam.z;
    Object().SetPosition(place);
    const float part = std::clamp(camera->targetPlayer->speed / topSpeedReference, 0.0f, 1.0f);
    windEffect->rate = minEmission + (maxEmission - minEmission) * part;
}

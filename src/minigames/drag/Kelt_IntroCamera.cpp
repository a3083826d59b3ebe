#include "minigames/drag/Kelt_IntroCamera.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "minigames/drag/Kelt_Camera.h"
#include "minigames/drag/Kelt_GameplayManager.h"

KIND(Kelt_IntroCamera, Component)
{
    FIELD(originalOffset);
}

void Kelt_IntroCamera::OnFrame()
{
    constexpr float Seconds = 3;
    const Vec3 start(-12.65f, 3.5f, 7.6f);
    if (!Kelt_GameplayManager::Instance()->IsWaiting())
        elapsed += Clock::GameFrame();
    Get<Kelt_Camera>()->followOffset =
        glm::mix(start, originalOffset, Space::SmoothStep(std::min(elapsed / Seconds, 1.0f)));
    if (elapsed < Seconds)
        return;
    introFinished = true;
    SetEnabled(false);
}

#include "minigames/drag/BurnoutSmoke.h"

#include "engine/content/Content.h"
#include "engine/core/Members.h"
#include "engine/physics/WheelCollider.h"
#include "engine/render/ParticleEmitter.h"
#include "minigames/drag/Kelt_LaunchGripController.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarWheel.h"

KIND(BurnoutSmoke, Component) {}

void BurnoutSmoke::OnStarted()
{
    for (const Ref<CarWheel>& wheel : Get<CarController>()->Wheels())
        if (wheel->isDriven) {
            SceneObject* smoke = Content::Template("cars/burnout_smoke")->Instantiate(&wheel->Object());
            smoke->SetLocalPosition({0, -0.8f * wheel->Collider().radius, -0.3f});
            wheels.push_back(smoke->Get<ParticleEmitter>());
        }
    Kelt_LaunchGripController& launch = *Get<Kelt_LaunchGripController>();
    launch.onBurnoutStarted.Add(this, [this] {
        for (const Ref<ParticleEmitter>& wheel : wheels)
            wheel->Play();
    });
    launch.onBurnoutEnded.Add(this, [this] {
        for (const Ref<ParticleEmitter>& wheel : wheels)
            wheel->Stop();
    });
}

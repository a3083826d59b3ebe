#include "packages/vehicle/RCC_PhysicsSettings.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

RECORD(RCCExtensions::RCC_PhysicsSettings)
{
    FIELD(simulationGrip);
    FIELD(driftGrip);
    FIELD(maxShakingAngle);
    FIELD(rpmShakingThreshold);
    FIELD(speedShakingThreshold);
}

static const RecordAsset<RCCExtensions::RCC_PhysicsSettings> asset("RCC_PhysicsSettings");

const RCCExtensions::RCC_PhysicsSettings& RCCExtensions::RCC_PhysicsSettings::Instance()
{
    static const auto settings = Content::Load<RCC_PhysicsSettings>("RCC Assets/RCC_PhysicsSettings");
    return *settings;
}

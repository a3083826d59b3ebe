#include "packages/vehicle/RCC_ModesSettings.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

RECORD(RCCExtensions::RCC_ModesSettings)
{
    FIELD(normalMode);
    FIELD(sportMode);
    FIELD(driftBehaviourIndex);
}

static const RecordAsset<RCCExtensions::RCC_ModesSettings> asset("RCC_ModesSettings");

const RCCExtensions::RCC_ModesSettings& RCCExtensions::RCC_ModesSettings::Instance()
{
    static const auto settings = Content::Load<RCC_ModesSettings>("RCC Assets/RCC_ModesSettings");
    return *settings;
}

#include "ui/QorRPMGaugeSO.h"

#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

RECORD(QorRPMGaugeSO)
{
    FIELD(type);
    FIELD(gaugeType);
    FIELD(gaugeSprite);
    FIELD(redlineSprite);
    FIELD(RPMNeedleMinRotation);
    FIELD(RPMNeedleMaxRotation);
    FIELD(RPMNeedleDivider);
    FIELD(RPMNeedleMinPosition);
    FIELD(RPMNeedleMaxPosition);
    FIELD(RPMNeedlePositionDivider);
    FIELD(minValue);
    FIELD(stepValue);
    FIELD(defaultColor);
    FIELD(warningColor);
    FIELD(redlineColor);
    FIELD(maxRPM);
}

static const RecordAsset<QorRPMGaugeSO> asset("QorRPMGaugeSO");

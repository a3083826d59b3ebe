#include "meta/SkillConnectorView.h"

#include "engine/core/Members.h"
#include "engine/ui/Graphic.h"
#include "meta/SkillData.h"

KIND(SkillConnectorView, Component)
{
    FIELD(fromSkillKey);
    FIELD(toSkillKey);
    FIELD(graphics);
    FIELD(ownedColor);
    FIELD(pathColor);
    FIELD(lockedColor);
}

void SkillConnectorView::Refresh() const
{
    const bool isReached = fromSkillKey.empty() || SkillData::IsLearnt(fromSkillKey);
    const Color& color = SkillData::IsLearnt(toSkillKey) ? ownedColor : isReached ? pathColor : lockedColor;
    for (const Ref<Graphic>& piece : graphics)
        if (piece)
            piece->SetColor(color);
}

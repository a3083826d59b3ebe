#include "town/BillboardImpostor.h"

#include "engine/core/Members.h"
#include "engine/render/Drawable.h"

KIND(BillboardImpostor, Component)
{
    FIELD(uvRect);
    FIELD(quadRect);
    FIELD(quadOffsetX);
}

void BillboardImpostor::Apply() const
{
    Drawable* renderer = Get<Drawable>();
    if (!renderer)
        return;
    renderer->values.SetVector(PropertyId("_UVRect"), uvRect);
    renderer->values.SetVector(PropertyId("_QuadRect"), quadRect);
    renderer->values.SetFloat(PropertyId("_QuadOffsetX"), quadOffsetX);
}

#include "world/WaterScript.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Drawable.h"

KIND(WaterScript, Component)
{
    FIELD(speed);
}

void WaterScript::OnStarted()
{
    waterMaterial = Get<Drawable>()->materials.Own(0);
}

void WaterScript::OnFrame()
{
    static const PropertyId texturePlace("_MainTex_ST"); // its size, then its offset
    offset.x += speed * Clock::GameFrame();
    const Vec4 place = waterMaterial->GetVector(texturePlace);
    waterMaterial->SetVector(texturePlace, {place.x, place.y, offset.x, offset.y});
}

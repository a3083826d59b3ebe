#include "store/FreePassIcons.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

RECORD(FreePassIcons)
{
    FIELD(icons);
    FIELD(badges);
}

static const RecordAsset<FreePassIcons> asset("FreePassIcons");

const FreePassIcons* FreePassIcons::Instance()
{
    static std::shared_ptr<FreePassIcons> instance;
    if (!instance)
        instance = Content::Load<FreePassIcons>("FreePassIcons");
    return instance.get();
}

static SpritePtr At(const std::vector<SpritePtr>& pictures, FreeKind kind)
{
    return size_t(kind) < pictures.size() ? pictures[size_t(kind)] : nullptr;
}

SpritePtr FreePassIcons::Icon(FreeKind kind) const
{
    return At(icons, kind);
}

SpritePtr FreePassIcons::Badge(FreeKind kind) const
{
    return At(badges, kind);
}

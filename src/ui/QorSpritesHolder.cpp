#include "ui/QorSpritesHolder.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

#include <algorithm>

RECORD(QorSpritesHolder::SpriteResource)
{
    FIELD(name);
    FIELD(sprite);
}
RECORD(QorSpritesHolder)
{
    FIELD(sprites);
}

static const RecordAsset<QorSpritesHolder> asset("QorSpritesHolder");

const QorSpritesHolder* QorSpritesHolder::Instance()
{
    static std::shared_ptr<QorSpritesHolder> instance;
    if (!instance)
        instance = Content::Load<QorSpritesHolder>("QorSpritesHolder");
    return instance.get();
}

SpritePtr QorSpritesHolder::SpriteOfName(const std::string& name) const
{
    const auto found = std::ranges::find(sprites, name, &SpriteResource::name);
    return found != sprites.end() ? found->sprite : nullptr;
}

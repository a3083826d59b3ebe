// The pictures of the first economy's passes, from assets/records/FreePassIcons.xml.
#pragma once

#include "engine/ui/Sprite.h"
#include "store/FreeKind.h"

#include <vector>

struct FreePassIcons {
    std::vector<SpritePtr> icons, badges; // by kind

    static const FreePassIcons* Instance(); // none without the record
    SpritePtr Icon(FreeKind kind) const;    // none where there is no picture
    SpritePtr Badge(FreeKind kind) const;
};

// Shows newcomers of the first economy where bed, car and laptop are, until they have used each of them once.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {
class ItemScript;
enum class ItemType : int32_t;
}

class FirstUseHint final : public Component {
    MEMBERS_BY_NAME

public:
    static bool IsHinted(Hearthforge::ItemType type);
    static bool IsUsed(Hearthforge::ItemType type);

    static void Attach(Hearthforge::ItemScript& item);
    static void MarkUsed(Hearthforge::ItemType type);

    void SetAimed(bool value);

protected:
    void OnFrame() override;
    void OnDestroyed() override;

private:
    bool IsMeant() const;

    bool aimed = false;
};

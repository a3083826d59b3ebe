// What a beginner doesn't need yet appears with his first sale.
#pragma once

#include "engine/core/Component.h"

class HiddenUntilFirstSale final : public Component {
    MEMBERS_BY_NAME

public:
    static bool Unlocked();

protected:
    void OnCreated() override { Apply(); }
    void OnFrame() override;

private:
    void Apply();

    double nextCheck = 0;
    bool isShown = false;
};

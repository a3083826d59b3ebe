// Sells the car radio, once.
#pragma once

#include "engine/core/Component.h"

class Label;

class FmRadioUnlockPopup final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> RadioUnlockCostText;

    // Static, so that it can be asked without a popup at hand.
    static bool IsUnlocked();

    void CheckIfCanUnlock(); // for gems
    void UnlockInstantRepairRewarded();
    void ClosePopup();

protected:
    void OnEnabled() override;

private:
    // Both ways of paying end here; method and cost only go into the report.
    void Unlock(const char* method, int32_t cost);
};

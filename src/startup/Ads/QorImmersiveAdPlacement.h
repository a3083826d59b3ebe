// Tells the log how the advert of its board fares.
#pragma once

#include "engine/core/Component.h"

class ImmersiveAdvert;

class QorImmersiveAdPlacement final : public Component {
    MEMBERS_BY_NAME

public:
    void OnAdLoaded(Ref<ImmersiveAdvert> ad);
    void OnAdFailedToLoad(const std::string& error);
    void OnAdImpression();

protected:
    void OnCreated() override;

private:
    Ref<ImmersiveAdvert> advert; // on the same object
};

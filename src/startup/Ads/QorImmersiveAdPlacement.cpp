#include "startup/Ads/QorImmersiveAdPlacement.h"

#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "packages/adverts/ImmersiveAdvert.h"

KIND(QorImmersiveAdPlacement, Component)
{
    OPERATION(OnAdLoaded);
    OPERATION(OnAdFailedToLoad);
    OPERATION(OnAdImpression);
}

void QorImmersiveAdPlacement::OnCreated()
{
    advert = Get<ImmersiveAdvert>();
}

void QorImmersiveAdPlacement::OnAdLoaded(Ref<ImmersiveAdvert> ad)
{
    Log::Detail("IIG Ad loaded successfully. {}", ad->aspectRatio);
}

void QorImmersiveAdPlacement::OnAdFailedToLoad(const std::string& error)
{
    Log::Error("IIG Ad failed to load: {}", error);
}

void QorImmersiveAdPlacement::OnAdImpression()
{
    Log::Detail("IIG Ad impression recorded.");
}

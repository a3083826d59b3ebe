#include "startup/Ads/AdsManager.h"

#include "engine/core/Members.h"

KIND(AdsManager, Component) {}

Ref<AdsManager> AdsManager::instance;

AdsManager& AdsManager::Instance()
{
    if (!instance) {
        SceneObject* object = SceneObject::Create("AdsManager");
        object->KeepAcrossScenes();
        instance = object->Add<AdsManager>();
    }
    return *instance;
}

void AdsManager::ShowRewarded(RewardAdType /*type*/, std::function<void(bool)> action)
{
    action(false);
}

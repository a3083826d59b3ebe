#include "packages/adverts/AdvertBanner.h"

#include "engine/content/Content.h"
#include "engine/core/Members.h"

KIND(AdvertBanner, Component)
{
    FIELD(strip);
}

AdvertBanner& AdvertBanner::Create(const char* operation, const std::string& unit, Service::Reply loaded)
{
    constexpr float UsualLoadSeconds = 0.4f;
    SceneObject* object = Content::Template("adverts/banner")->Instantiate();
    object->KeepAcrossScenes();
    AdvertBanner& banner = *object->Get<AdvertBanner>();
    Service::Request(operation, unit, UsualLoadSeconds,
                     [self = Ref(&banner), loaded = std::move(loaded)](const Service::Failure* failure) {
                         if (!self)
                             return;
                         self->strip->SetActive(!failure);
                         loaded(failure);
                     });
    return banner;
}

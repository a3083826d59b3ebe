#include "packages/adverts/ImmersiveAdvert.h"

#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "packages/adverts/AdvertNetwork.h"

KIND(ImmersiveAdvert, Component)
{
    FIELD(unit);
    FIELD(sheets);
    FIELD(aspectRatio);
    FIELD(onLoaded);
    FIELD(onFailedToLoad);
    FIELD(onImpression);
    OPERATION(Click);
}

static constexpr float UsualLoadSeconds = 0.5f;

void ImmersiveAdvert::Load(const std::string& unit, Listener listener)
{
    Service::Request("adverts.load", unit, UsualLoadSeconds,
                     [unit, listener = std::move(listener)](const Service::Failure* failure) {
                         if (failure) {
                             listener.onFailed(*failure);
                             return;
                         }
                         auto* advert = SceneObject::Create("Advert " + unit)->Add<ImmersiveAdvert>();
                         advert->unit = unit;
                         advert->listener = listener;
                         advert->isLoaded = true;
                         listener.onLoaded(advert);
                     });
}

void ImmersiveAdvert::OnStarted()
{
    if (isLoaded)
        return;
    Service::Request("adverts.load", unit, UsualLoadSeconds,
                     [self = Ref(this)](const Service::Failure* failure) {
                         if (!self)
                             return;
                         if (failure)
                             self->onFailedToLoad.Raise(failure->message);
                         else
                             self->Show();
                     });
}

void ImmersiveAdvert::Show()
{
    isLoaded = true;
    static size_t next = 0;
    if (!sheets.empty())
        sheets[next++ % sheets.size()]->SetActive(true);
    onLoaded.Raise(this);
}

void ImmersiveAdvert::Click()
{
    if (listener.onClicked)
        listener.onClicked();
}

void ImmersiveAdvert::OnFrame()
{
    constexpr float ReadableFrom = 25; // metres
    constexpr int64_t MicrosOfView = 1000;
    const Camera* camera = Camera::Main();
    if (!isLoaded || isSeen || sheets.empty() || !camera)
        return;
    const Vec3 way = Object().Position() - camera->Object().Position();
    if (glm::length(way) > ReadableFrom || glm::dot(way, camera->Object().Forward()) <= 0)
        return;
    isSeen = true;
    onImpression.Raise();
    if (listener.onImpression)
        listener.onImpression();
    if (listener.onPaid)
        listener.onPaid({MicrosOfView, "USD", "Estimated"});
}

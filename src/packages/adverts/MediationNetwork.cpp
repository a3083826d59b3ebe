#include "packages/adverts/MediationNetwork.h"

#include "engine/core/SceneObject.h"
#include "engine/core/TextMap.h"
#include "packages/adverts/AdvertBanner.h"
#include "packages/adverts/AdvertNetwork.h"
#include "packages/adverts/AdvertScreen.h"

#include <array>
#include <utility>

using namespace MediationNetwork;

static constexpr float UsualLoadSeconds = 0.8f;
static constexpr double DollarsOfView = 0.004;

static std::array<Events, 4> events; // by format
static TextMap<bool> isLoaded;
static TextMap<Ref<AdvertBanner>> banners;

static Events& Of(AdvertFormat format)
{
    return events[size_t(format)];
}

static AdInfo InfoOf(AdvertFormat format, const std::string& unit)
{
    constexpr const char* names[] = {"INTER", "REWARDED", "APP_OPEN", "BANNER"};
    return {unit, names[size_t(format)], "Local adverts", DollarsOfView};
}

template <class Event, class... Arguments>
static void Tell(const Event& event, const Arguments&... arguments)
{
    if (event)
        event(arguments...);
}

void MediationNetwork::Listen(AdvertFormat format, Events newEvents)
{
    Of(format) = std::move(newEvents);
}

void MediationNetwork::Start(std::function<void()> ready)
{
    Service::Request("mediation.start", {}, 0, [ready = std::move(ready)](const Service::Failure* failure) {
        if (!failure)
            ready();
    });
}

void MediationNetwork::Load(AdvertFormat format, const std::string& unit)
{
    Service::Note("mediation", "load " + unit);
    Service::Request("mediation.load", unit, UsualLoadSeconds,
                     [format, unit](const Service::Failure* failure) {
                         isLoaded[unit] = !failure;
                         if (failure)
                             Tell(Of(format).onLoadFailed, failure->SaysWhy() ? failure : nullptr);
                         else
                             Tell(Of(format).onLoaded, InfoOf(format, unit));
                     });
}

bool MediationNetwork::IsReady(const std::string& unit)
{
    const auto found = isLoaded.find(unit);
    return found != isLoaded.end() && found->second;
}

void MediationNetwork::Show(AdvertFormat format, const std::string& unit)
{
    isLoaded[unit] = false;
    Service::Note("mediation", "show " + unit);
    Service::Request("mediation.show", unit, 0, [format, unit](const Service::Failure* failure) {
        if (failure || AdvertScreen::IsOpen()) {
            Tell(Of(format).onDisplayFailed, failure ? *failure : Service::Failure{1, "Another is shown"});
            return;
        }
        AdvertScreen::Open({.isRewarded = format == AdvertFormat::Rewarded,
                            .onWatched =
                                [format, unit] {
                                    Tell(Of(format).onRevenuePaid, InfoOf(format, unit));
                                    if (format == AdvertFormat::Rewarded)
                                        Tell(Of(format).onRewardReceived);
                                },
                            .onClosed = [format] { Tell(Of(format).onHidden); }});
        Tell(Of(format).onDisplayed);
    });
}

void MediationNetwork::CreateBanner(const std::string& unit)
{
    DestroyBanner(unit);
    banners[unit] = &AdvertBanner::Create("mediation.load", unit, [unit](const Service::Failure* failure) {
        const Events& listeners = Of(AdvertFormat::Banner);
        if (failure) {
            Tell(listeners.onLoadFailed, failure);
            return;
        }
        Tell(listeners.onLoaded, InfoOf(AdvertFormat::Banner, unit));
        Tell(listeners.onRevenuePaid, InfoOf(AdvertFormat::Banner, unit));
    });
}

void MediationNetwork::DestroyBanner(const std::string& unit)
{
    const auto found = banners.find(unit);
    if (found == banners.end())
        return;
    if (found->second)
        found->second->Object().Destroy();
    banners.erase(found);
}

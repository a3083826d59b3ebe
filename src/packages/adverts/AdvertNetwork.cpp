#include "packages/adverts/AdvertNetwork.h"

#include "packages/adverts/AdvertScreen.h"
#include "packages/services/ServicePanel.h"

#include <fmt/format.h>

#include <utility>

static constexpr float UsualLoadSeconds = 0.6f;
static constexpr int64_t MicrosOfView = 4000; // what one view would pay

void AdvertNetwork::Start(std::function<void(const std::vector<Adapter>&)> completed)
{
    Service::Request("adverts.start", {}, 0,
                     [completed = std::move(completed)](const Service::Failure* failure) {
                         completed({{"Local adverts", !failure}});
                     });
}

void AdvertNetwork::StartBoards(std::function<void()> completed)
{
    Service::Request("adverts.boards", {}, 0,
                     [completed = std::move(completed)](const Service::Failure* failure) {
                         if (!failure)
                             completed();
                     });
}

void AdvertNetwork::OpenInspector(std::function<void(const Service::Failure*)> closed)
{
    Service::Request("adverts.inspector", {}, 0,
                     [closed = std::move(closed)](const Service::Failure* failure) {
                         if (failure)
                             closed(failure);
                         else
                             ServicePanel::Open([closed] { closed(nullptr); });
                     });
}

void AdvertNetwork::Load(AdvertFormat format, const std::string& unit, Loaded loaded)
{
    Service::Note("adverts", fmt::format("load {}", unit));
    Service::Request("adverts.load", unit, UsualLoadSeconds,
                     [format, unit, loaded = std::move(loaded)](const Service::Failure* failure) {
                         if (failure) {
                             loaded(nullptr, failure->SaysWhy() ? failure : nullptr);
                             return;
                         }
                         static int64_t count = 0;
                         auto advert = std::make_shared<Advert>(format, unit);
                         advert->source = AdvertSource{fmt::format("local-{}", ++count), "Local adverts"};
                         loaded(std::move(advert), nullptr);
                     });
}

void Advert::Show(Reward onReward)
{
    if (std::exchange(isShown, true))
        return;
    Service::Note("adverts", fmt::format("show {}", unit));
    // The network keeps what it shows, whatever becomes of the game's own hold on it.
    Service::Request(
        "adverts.show", unit, 0,
        [self = shared_from_this(), onReward = std::move(onReward)](const Service::Failure* failure) {
            if (!failure)
                self->Open(onReward);
            else if (self->onFailed)
                self->onFailed(*failure);
        });
}

void Advert::Open(const Reward& onReward)
{
    if (AdvertScreen::IsOpen()) {
        if (onFailed)
            onFailed({1, "Another advert is shown"});
        return;
    }
    AdvertScreen::Open({.isRewarded = format == AdvertFormat::Rewarded,
                        .onWatched =
                            [self = shared_from_this(), onReward] {
                                if (self->onPaid)
                                    self->onPaid({MicrosOfView, "USD", "Estimated"});
                                if (onReward)
                                    onReward("Reward", 1);
                            },
                        .onClosed =
                            [self = shared_from_this()] {
                                if (self->onClosed)
                                    self->onClosed();
                            }});
    if (onOpened)
        onOpened();
}

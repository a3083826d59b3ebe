// An advertising network of this machine: it has an advert for whoever asks, and says on the screen that it
// is only a test one. An advert is loaded first, for a place named by its unit, and can be shown once.
#pragma once

#include "packages/services/Service.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

enum class AdvertFormat : uint8_t { Interstitial, Rewarded, AppOpen, Banner };

struct AdvertRevenue {
    int64_t micros = 0;
    std::string currency;
    std::string precision; // "Estimated"
};

struct AdvertSource {
    std::string responseId;
    std::string network; // that had the advert
};

class Advert : public std::enable_shared_from_this<Advert> {
public:
    explicit Advert(AdvertFormat advertFormat, std::string unitId)
        : format(advertFormat), unit(std::move(unitId))
    {
    }

    // All on the main thread. Each show ends with one of closed and failed.
    std::function<void()> onOpened;
    std::function<void(const AdvertRevenue&)> onPaid;
    std::function<void()> onClosed;
    std::function<void(const Service::Failure&)> onFailed;

    using Reward = std::function<void(const std::string& type, double amount)>;
    bool CanShow() const { return !isShown; }
    void Show(Reward onReward = {});

    std::optional<AdvertSource> source;

private:
    void Open(const Reward& onReward);

    AdvertFormat format;
    std::string unit;
    bool isShown = false;
};

namespace AdvertNetwork {

struct Adapter {
    std::string name;
    bool isReady = true;
};

void Start(std::function<void(const std::vector<Adapter>&)> completed); // from any thread

void StartBoards(std::function<void()> completed); // adverts for the town, after that

// The network's page for developers; it calls back when that is closed, or couldn't be opened.
void OpenInspector(std::function<void(const Service::Failure* failure)> closed);

// Calls back with an advert, with a failure, or with neither: "failure" without code and message.
using Loaded = std::function<void(std::shared_ptr<Advert> advert, const Service::Failure* failure)>;
void Load(AdvertFormat format, const std::string& unit, Loaded loaded);

}

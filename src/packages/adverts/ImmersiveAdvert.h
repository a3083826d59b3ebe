// An advert on a board in the town: it asks for its picture when the board comes to life, and counts as seen
// once a player stands before it. It says that it is a local test one.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"

#include <functional>
#include <string>
#include <vector>

struct AdvertRevenue;
namespace Service {
struct Failure;
}

class ImmersiveAdvert final : public Component {
    MEMBERS_BY_NAME

public:
    std::string unit;
    std::vector<Ref<SceneObject>> sheets; // one of them is shown; none: it has no board yet
    float aspectRatio = 1;

    Event<Ref<ImmersiveAdvert>> onLoaded;
    Event<std::string> onFailedToLoad;
    Event<> onImpression;

    // For a board that code will choose later.
    struct Listener {
        std::function<void(Ref<ImmersiveAdvert>)> onLoaded;
        std::function<void(const Service::Failure&)> onFailed;
        std::function<void(const AdvertRevenue&)> onPaid;
        std::function<void()> onClicked;
        std::function<void()> onImpression;
    };
    static void Load(const std::string& unit, Listener listener);

    void Click(); // for a board that can be touched

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    void Show();

    Listener listener;
    bool isLoaded = false;
    bool isSeen = false;
};

#include "minigames/online/Choosing.h"

#include "engine/ui/Button.h"
#include "minigames/online/r_AudioController.h"
#include "minigames/online/r_PhotonHandler.h"
#include "packages/rooms/RoomClient.h"
#include "startup/QorPlayerPref.h"

#include <algorithm>

void Choosing::Bind(const Ref<Button>& next, const Ref<Button>& previous,
                    const std::function<void(int32_t)>& choose)
{
    for (const auto& [button, step] : {std::pair(next, 1), std::pair(previous, -1)})
        if (button)
            button->onClick.Add([choose, step] {
                choose(step);
                r_AudioController::PlayClickSound();
            });
}

int32_t Choosing::StoredRegion(const std::vector<std::string>& regions)
{
    const auto found = std::ranges::find(regions, QorPlayerPref::Region.Get());
    return found == regions.end() ? 0 : int32_t(found - regions.begin());
}

void Choosing::UseRegion(const std::vector<std::string>& regions, int32_t index)
{
    if (size_t(index) >= regions.size() || !r_PhotonHandler::instance)
        return;
    const RoomClient& client = RoomClient::Instance();
    if (client.IsReady() && client.Region() == regions[size_t(index)])
        return; // he is there
    QorPlayerPref::Region.Set(regions[size_t(index)]);
    RoomClient::Instance().Disconnect();
    r_PhotonHandler::instance->ConnectToPhoton();
}

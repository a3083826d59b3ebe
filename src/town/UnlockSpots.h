// Tells from which level on a place is open; in the first economy it can be opened earlier, for gems or
// adverts.
#pragma once

#include "engine/core/Component.h"
#include "town/PlaceLock.h"

class Label;
class Picture;
class Rectangle;

class UnlockSpots final : public Component {
    MEMBERS_BY_NAME

public:
    LockedPlace UnlockType = LockedPlace::Auction;
    int32_t UnlockLevel = 0;
    Ref<Rectangle> plate;
    Ref<Label> title, levelToUnlockTxt, gemsToUnlockTxt, videosToWatchToUnlockTxt;
    Ref<Picture> view;
    std::vector<Ref<SceneObject>> ways; // to pay

    static void Show(LockedPlace place, int32_t level);

    void BuyAndClosePopup();
    void UnlockRewarded();
    void ClosePopup();

protected:
    void OnDisabled() override;

private:
    void ShowCost();
    void Unlock(const char* method, int32_t cost);
};

// A step of a ladder of free things: it is claimed, can be claimed now, mostly for watching an advert, or
// waits.
#pragma once

#include "engine/core/Component.h"

#include <cstdint>
#include <string_view>

class LadderCounter;

class LadderButton : public Component {
    MEMBERS_BY_NAME

public:
    int32_t FreeItemId = 1; // the step, from 0
    Ref<LadderCounter> FreeItemscounter;
    Ref<SceneObject> Locker;  // while it is locked
    Ref<SceneObject> BtnBuy;  // while it can be claimed
    Ref<SceneObject> claimed; // afterwards

    void RefreshButton();
    void DoubleRewardNow();
    void UserEarnedRewardCallback(); // after the advert

protected:
    void OnStarted() override { RefreshButton(); }

    virtual int32_t NextStep() const = 0;
    virtual bool IsClaimable() const { return FreeItemId == NextStep(); }
    virtual bool NeedsAdvert() const { return true; }
    virtual const char* Placement() const = 0;
    virtual void Claim() = 0;

    static int32_t Step(std::string_view key);
    void Advance(std::string_view key) const; // unless the ladder has begun anew meanwhile
};

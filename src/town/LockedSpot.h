// The entrance of a place that may be locked: it answers whoever comes, once for each visit, and tells when
// the place's level is reached.
#pragma once

#include "engine/core/Component.h"
#include "town/PlaceLock.h"

#include <optional>

class LockedSpot : public Component {
    MEMBERS_BY_NAME

public:
    int32_t UnlockLevel = 0;
    bool isInside = false; // the player stands in it

    virtual bool IsUnlocked() const;
    void CheckStatus(); // after a new level

    // Paid before its level: at once for whoever stands there.
    static void OpenEarly(LockedPlace place);

protected:
    LockedSpot() = default;

    virtual std::optional<LockedPlace> Place() const { return {}; } // none: it is always open
    virtual bool IsThere() const { return true; }                   // in this economy
    virtual bool IsVisitor(const SceneObject& who) const;
    virtual bool HasGone() const;
    virtual void ShowStatus() {} // what stands there while it is locked, or open
    virtual void Answer() = 0;
    void ShowLock() const;

    void OnStarted() override;
    void OnFrame() override;
    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerLeft(Collider& visitor) override;

private:
    double begunAt = 0;
};

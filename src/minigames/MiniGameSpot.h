// A place in the town where one leaves for a game of its own: it stops the player's car and opens the game's
// panel, and there he stands when he comes back.
#pragma once

#include "engine/core/Component.h"
#include "engine/prefs/Stored.h"
#include "ui/panels/PanelHandle.h"

class MiniGameSpot : public Component {
    MEMBERS_BY_NAME

public:
    int32_t UnlockLevel = 0;
    bool hasExited = true; // since it opened something

    bool IsUnlocked() const;
    void CheckStatus(); // after a new level
    void Open() const;

    // Whoever leaves in a game's scene finds his car beside the spot, not in it.
    static void ParkOutside();

protected:
    MiniGameSpot() = default;

    // What lets the player in; games without a lock have none of it.
    struct Lock {
        const Stored<int32_t>& isOpen;
        int32_t type; // by which it is sold
        const char* feature;
        PanelHandle news;
    };
    virtual const Lock* GetLock() const { return nullptr; }
    virtual bool IsThere() const { return true; } // in this economy
    virtual PanelHandle Entry() const = 0;
    virtual const Stored<int32_t>& ReturnKey() const = 0; // there is 1 when he comes back
    virtual SceneObject* ReturnPlace() const = 0;

    void OnStarted() override;
    void OnFrame() override;
    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerLeft(Collider& visitor) override;

private:
    void BringBack() const;

    double begunAt = 0;
    static Ref<MiniGameSpot> visited; // the last one
};

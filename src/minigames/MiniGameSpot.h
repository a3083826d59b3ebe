// A place in the town where one leaves for a game of its own: it stops the player's car and opens the game's
// panel, and there he stands when he comes back.
#pragma once

#include "engine/prefs/Stored.h"
#include "town/LockedSpot.h"
#include "ui/panels/PanelHandle.h"

class MiniGameSpot : public LockedSpot {
    MEMBERS_BY_NAME

public:
    bool hasExited() const { return !isInside; }

    // Whoever leaves in a game's scene finds his car beside the spot, not in it.
    static void ParkOutside();

protected:
    MiniGameSpot() = default;

    virtual PanelHandle Entry() const = 0;
    virtual const Stored<int32_t>& ReturnKey() const = 0; // there is 1 when he comes back
    virtual SceneObject* ReturnPlace() const = 0;

    void OnStarted() override;
    bool IsVisitor(const SceneObject& who) const override;
    bool HasGone() const override;
    void Answer() override;

private:
    void BringBack();

    static Ref<MiniGameSpot> visited; // the last one
};

// The tool wheel: what the player on foot takes into his hand, and what he has to eat and drink.
#pragma once

#include "engine/core/Component.h"
#include "ui/panels/PanelHandle.h"

#include <optional>

class MechanicSelectionView;

namespace Hearthforge {

class MechanicSelectionManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<MechanicSelectionManager> Instance;

    PanelHandle Panel_MechanicSelection{PanelId::Panel_MechanicSelection};

    MechanicSelectionView* View() const;         // loads it
    MechanicSelectionView* ViewIfLoaded() const; // or none

    // Without a flag it opens or closes. With one it only closes, when the flag is true.
    void Toogle_Panel_MechanicSelection(std::optional<bool> Forceclose = {});
    void Toogle_Panel_MechanicSelectionForSure(); // closes
    void Click_Select_Mechanic(int32_t i);        // 1 hands, 2 hammer, 3 wrench, 4 broom, 5 pressure washer
    void Update_FoodDrinkList();

protected:
    void OnCreated() override { Instance = this; }
    void OnFrame() override;

private:
    void Toggle() { Toogle_Panel_MechanicSelection(); }
    void Open_Panel();
    void ClosePanel();
    void Refresh_PressureWasherPrice(const MechanicSelectionView& view) const;
    void Refresh_ButtonStates() const;
    void TakeHammer();
    void TakePressureWasher();
    void BuyPressureWasher();
    void DelayParentNull();
};

}

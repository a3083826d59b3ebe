// Shows what the player has traded, what he has, and how often he has used which service.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class Label;
class Picture;

class PlayerStatsPopup final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> levelText, experienceText, moneyText, gemsText, dayText;
    Ref<Label> carsSoldText, carsBoughtText, carsInGarageText;
    Ref<Label> revenueText, profitText, bestSaleText;
    Ref<Picture> experienceFill;
    std::vector<Ref<Label>> servicesTexts; // repair, wash, inspection, negotiation, towing, fuel, detailing
    std::vector<Ref<Label>> freePassTexts; // by FreeKind, each on an object of its own

    void Refresh();
    void Close();

protected:
    void OnEnabled() override { Refresh(); }

private:
    void ShowLevel();
    void ShowPasses();
    void ShowVouchers();

    Ref<Label> paintVoucherText;
};

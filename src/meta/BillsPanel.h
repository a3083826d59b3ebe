// The page of the office's menu that tells what the dealership owes, and ways to pay it.
#pragma once

#include "engine/core/Component.h"

class Button;
class Label;

class BillsPanel final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> maintenanceTxt, salariesTxt, taxesTxt; // what it is made of
    Ref<Label> totalTaxesTxt, PayBtnTotalTxt;
    Ref<Label> PayBillsWarningTxt;
    Ref<Button> payBtn, RewardBtn;
    int32_t totalTaxes = 0;
    int32_t totalRewardedWatches = 0; // since an advert last settled a bill

    void Refresh();
    void PayTaxes();
    void PayTaxesRewarded();
    void CalculateRewardedTaxes();
    void CloseAfterPaid();

private:
    static void RenameLabel(const Label* value, std::string_view caption); // the one beside it
    void ShowParts();
    Routine CloseMenu();
};

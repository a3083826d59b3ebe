// The page on which new paint for a car is chosen and paid.
//
// The player tries it on the car itself, whose record only learns of what he has paid. However the page
// closes, the car then wears that again, and the painter begins if there is something new.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <optional>

class Label;
class OwnedCar;

namespace Hearthforge {

class ColorpickerEvents;
class PaintTabsV2;
class ShinyColorControl;
class WorthChip;

class BodyPaintManager final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> btnBuy, btnRewardedBuy, btnReset;
    Ref<Label> btnBuyText;                // the price
    Ref<SceneObject> advice;              // while there is nothing to pay for
    Ref<SceneObject> backBtnConfirmPopup; // asks whether he really leaves without paying
    Ref<ColorpickerEvents> theColorPickerEvent;
    Ref<ShinyColorControl> shine;
    Ref<SceneObject> prints, print; // of the first economy: where they are listed, and the template of one
    Ref<PaintTabsV2> tabs;          // of the second
    Ref<WorthChip> worth;

    const Ref<SceneObject>& Car() const { return car; }

    void ShowAndCalculate(); // after each change
    void ChangeCarPrint(int32_t number);
    void BuyCarPrint(int32_t number); // by itself: there is nothing for the painter to do
    int32_t PrintNbr() const { return worn.print; }
    void BuyAndApply();
    void RewardedBuyPaint();
    void ResetButton();
    void SetChoiceAside(); // he looks at what else there is
    void TakeChoiceUp();
    void CheckIfCanGoBack();
    void ForceGoBack();

    // New paint for worn parts only, in the car's own colour (SpotFix.cpp).
    bool CanTouchUpV2() const;
    int32_t TouchUpPriceV2() const;
    void TouchUpV2(bool useVouchers);

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    struct Look {
        Color color;
        float smoothness = 0, metallic = 0;
        int32_t print = -1; // none
        bool operator==(const Look&) const = default;
        bool HasPaintOf(const Look& other) const; // whatever its print
    };
    void ListPrints();
    Look Worn() const;
    void TryOn(const Look& look);
    void Choose(const Look& look);
    int32_t Price() const;
    void ShowWorth() const;
    void ShowPreview();
    void StartPainter() const;

    struct Order {
        Ref<SceneObject> car;
        Look from, to;
        int32_t price = 0;
    };
    static void Record(OwnedCar& owned, const Look& from, const Look& to);
    void Give(const Order& order, const char* payMethod);
    void GiveForAdvert(const Order& order);

    Ref<SceneObject> car;
    Look paid, worn;
    std::optional<Look> aside;
    Color coatBefore;
    bool TriggerInstantPaint = false; // something was paid
};

}

// A page of the tuning garage: parts of one kind, a FreeChoice, or both, for the car in the bay.
//
// The car wears what the player chooses; its record only learns of what is his. However the page closes, the
// car then looks as its record says.
#pragma once

#include "engine/core/Component.h"
#include "services/tuning/PartKind.h"

#include <string>

class Label;

namespace Hearthforge {

class FreeChoice;

class PartShop final : public Component {
    MEMBERS_BY_NAME

public:
    std::string sells; // the item of a PartKind
    Ref<SceneObject> btnBuy, btnRewardedBuy, btnReset;
    Ref<Label> btnBuyText; // the price
    Ref<Label> partName;   // of what the car wears now
    Ref<SceneObject> namePlate;
    Ref<SceneObject> backBtnConfirmPopup; // asks whether he really leaves without paying
    Ref<SceneObject> rows, row;           // where the parts are listed, and the template of one
    Ref<FreeChoice> choice;
    Ref<SceneObject> RemoveNeonBtn;

    void ShowAndCalculate(); // after each change
    void ChangeCarPart(int32_t part);
    void BuyAndApply();
    void RewardedBuyPaint();
    void RemoveNeons();
    void ResetButton(); // back to what was fitted when the page opened
    void CheckIfCanGoBack();
    void ForceGoBack();
    void ResetButtonAndForceBack();

    // For its rows
    struct Offer {
        std::string name;
        int32_t price = 0;
        SpritePtr picture;
        bool isHis = false;    // free, or bought before
        bool isFitted = false; // according to the car's record
        bool isWorn = false;   // by the car, as it looks now
    };
    Offer OfferOf(int32_t part) const;

protected:
    void OnCreated() override { kind = &PartKind::Of(sells); }
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Order;

    CarCustomization& Custom() const;
    int32_t Fitted() const; // according to the car's record
    bool IsChoiceNew() const;
    bool IsAnythingNew() const;
    Order WhatIsTriedOn() const;
    void ListParts();
    void BeginAnew(); // with what the record says
    void Wear();
    void GoOnWith(const Order& paid);
    static void Give(const Order& order, bool viaAd);

    const PartKind* kind = nullptr;
    Ref<SceneObject> car;
    int32_t fittedAtFirst = PartKind::None;
    int32_t worn = PartKind::None;
    bool isPartTriedOn = false; // what is worn isn't his yet
};

}

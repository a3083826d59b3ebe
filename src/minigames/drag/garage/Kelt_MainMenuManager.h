// The drag garage: one goes through its cars, buys one, fills a cart with parts, and drives to the strip.
#pragma once

#include "engine/core/Component.h"
#include "minigames/drag/garage/Kelt_CartItem.h"

#include <vector>

class Button;
class Label;
class Picture;

class Kelt_MainMenuManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<Kelt_MainMenuManager> instance;

    Ref<SceneObject> spawnPoint;
    std::vector<Ref<SceneObject>> panels; // pages, of which one is shown
    Ref<Label> cashText, vehiclePriceText, vehicleName;
    Ref<Button> selectVehicleButton, purchaseVehicleButton, startButton, purchaseCartButton;
    Ref<Picture> vehicleStats_Engine, vehicleStats_Acceleration, vehicleStats_Speed;
    Ref<SceneObject> cartPanel, cartItemsContent;
    Ref<SceneObject> cartItemReference; // a template
    int32_t selectedVehicleIndex = 0;
    std::vector<Kelt_CartItem> itemsInCart; // one of each type, in the order of choosing

    void NextVehicle() { Browse(1); }
    void PreviousVehicle() { Browse(-1); }
    void SelectVehicle() const;
    void PurchaseVehicle();
    void StartScene() const;
    void OpenPanel(SceneObject* panel) const;
    void OpenParts() const;
    void CloseParts() const; // an empty cart only

    void CheckItemPurchased(const Kelt_CartItem& item);
    void RemoveItemFromCart(const Kelt_CartItem& item);
    void PurchaseCart();

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    void Browse(int32_t step);
    void SpawnVehicle();
    void UpdateCart() const;
    int32_t CartSum() const;

    Ref<SceneObject> currentVehicle;
};

// The drag garage: one goes through its cars, buys one, fills a cart with parts, chooses where to race, and
// drives there.
#pragma once

#include "engine/core/Component.h"
#include "minigames/drag/garage/Kelt_CartItem.h"
#include "ui/panels/PanelHandle.h"

#include <functional>
#include <vector>

class Button;
class Kelt_Vehicle;
class Label;
class Picture;
class TextField;

class Kelt_MainMenuManager final : public Component {
    MEMBERS_BY_NAME

public:
    struct RaceScene {
        int32_t sceneIndex = 0; // its number in the catalogue
        Ref<Label> name;
        Ref<SceneObject> mark; // of the chosen one
    };

    static Ref<Kelt_MainMenuManager> instance;

    Ref<SceneObject> spawnPoint;          // where the car on show stands
    std::vector<Ref<SceneObject>> panels; // pages, of which one is shown
    Ref<SceneObject> welcomePanel;        // asks for the player's name
    Ref<TextField> playerNameInputField;
    Ref<Label> playerName, cashText, vehiclePriceText, vehicleName, vehicleCategory, sceneName;
    Ref<Button> selectVehicleButton, purchaseVehicleButton;
    std::vector<Ref<Button>> ownersButtons; // for whoever has the car on show
    Ref<Picture> vehicleStats_Engine, vehicleStats_Acceleration, vehicleStats_Speed;
    std::vector<RaceScene> scenes;
    PanelHandle IapPopup{PanelId::IapPopup};
    int32_t selectedVehicleIndex = 0;
    Ref<Kelt_Vehicle> currentVehicle, currentOpponent;

    void NextVehicle() { Browse(1); }
    void PreviousVehicle() { Browse(-1); }
    void ShowCurrentOwnedCar();
    void SelectVehicle() const;
    void PurchaseVehicle();
    void GetOpponent(); // in the place of the car on show
    void SelectScene(int32_t sceneIndex);
    void StartScene() const;
    void OpenPanel(SceneObject* panel) const;
    static void SetPlayerName(std::string_view newNickName);
    void TellShortage(std::string_view message) const;                  // and offers coins
    static void Sell(int32_t price, const std::function<void()>& give); // to somebody who has enough

    Ref<SceneObject> cartPanel, cartItemsContent;
    Ref<SceneObject> cartItemReference; // a template
    Ref<Button> purchaseCartButton;
    std::vector<Kelt_CartItem> itemsInCart; // one of each type, in the order of choosing

    void CheckItemPurchased(const Kelt_CartItem& item);
    void AddItemToCart(const Kelt_CartItem& item);
    void RemoveItemFromCart(const Kelt_CartItem& item);
    bool IsInCart(const Kelt_CartItem& item) const;
    void PurchaseCart();

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    void Browse(int32_t step);
    SceneObject& SpawnPoint(); // made when there is none
    void SpawnAllPlayerVehicles();
    void ShowScene() const;
    void ShowPlayerName() const;
    void ShowStats() const;
    void UpdateCartItemsList() const;
    int32_t CartSum() const;
    void Dress() const; // the car on show
};

// The laptop on the office's desk: after a moment in which it logs in, a tile for each thing to do there.
//
// In the first economy one buys cars and furniture, reads e-mail and pays bills. The second has its own cars,
// a special client's e-mail, workers to hire (LaptopWorkers.cpp, LaptopMail.cpp).
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Routine.h"

#include <string>
#include <vector>

class Label;
class QorCustomizationBottomItem;

class LaptopManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<LaptopManager> Current; // while it is open

    // The market place: two lists in the first economy, and every list of the second.
    Ref<SceneObject> OnlineMarketParent;
    Ref<SceneObject> OnlineCarsListParent, OnlineCarsListScrollView, LocalCarsParent;
    Ref<SceneObject> listRows; // where the second economy's go
    Ref<SceneObject> soldOut;  // says so while there are none
    Ref<SceneObject> marketTabs;
    Ref<QorCustomizationBottomItem> onlineTab, localTab;
    Ref<Label> listTitle;
    Ref<SceneObject> EmailParent;

    Ref<SceneObject> loginParent;
    Ref<Label> usernameText, passcodeText;
    std::string fakePasscode = "8061";                                                   // it guards nothing
    float loginStartDelay = 0.4f, loginKeystrokeInterval = 0.18f, loginHoldDelay = 0.6f; // seconds
    Ref<Label> systemTimeText;                                                           // the player's own

    // Tiles: those that only one economy has, and those of the second that come with the player's progress.
    std::vector<Ref<SceneObject>> tilesV1, tilesV2;
    Ref<SceneObject> buyCarsBtn, myCarsBtn, requestsBtn, workersBtn;
    Ref<SceneObject> requestsBadge, billsBadge;

    SceneObject* BuyCarsTile() const { return buyCarsBtn.Get(); }

    void ShowMarketPlace();
    void ShowOnlineCarList();
    void ShowLocalCarsList();
    void ShowBuyCarsV2();
    void ShowWorkersV2();
    void ShowEmail();
    void ShowStart(); // from any page
    void CloseLaptop();

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    Routine SimulateLogin();
    static void ShowPage(SceneObject& page);
    void ShowTiles();
    SceneObject* TutorialTile() const; // none: he may use them all
    void SetMarketTab(bool online);

    void OpenListPanelV2(const std::string& title, bool refreshButton);
    void FillBuyCarsV2();
    void BoughtV2();
    void FillWorkersV2();

    void ShowLetter();
    void ShowSpecialOrderV2();

    Vec3 seat{0}; // where the player was when he opened it
};

// The HUD's hub: all that the game tells the player while he is in the town, and every panel there.
//
// One class, since scenes, panels and buttons name its members. Each of its concerns has a file of its own,
// under whose name the members stand here. References to what the screen shows are optional: many a price or
// notice has a panel of its own, and isn't written here as well.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Layers.h"
#include "engine/core/Math.h"
#include "engine/core/Routine.h"
#include "engine/ui/Sprite.h"
#include "hud/HudBehind.h"
#include "hud/ShowsProgress.h"
#include "startup/Analytics/EconReason.h"
#include "ui/panels/PanelHandle.h"

#include <map>
#include <string>
#include <vector>

class BuyerPanelStatsChat;
class CarController;
class ElementClipPlayer;
class Label;
class PanelStatsChat;
class Picture;
class Slider;
class ToggleButtonVisual;
class TriggerCarSpawn;
struct GameSound;

enum class FreeKind : int32_t;

namespace Hearthforge {

class ItemScript;

class GameCanvas final : public Component, public ShowsProgress {
    MEMBERS_BY_NAME

public:
    static Ref<GameCanvas> Instance;

    // --- what the player is doing (GameCanvas.cpp) ---------------------------------------------------------

    bool isPaused = false; // a panel has the whole screen
    bool isGameOver = false;
    Ref<SceneObject> CurrentSelectedCar;   // whose options are shown, or which he drives
    Ref<SceneObject> CurrentCarPanelStats; // whose details are shown
    Ref<SceneObject> CurrentCarSeller;     // where he buys
    Ref<SceneObject> CurrentCarToSell;
    Ref<SceneObject> LastClickedArea;

    Ref<SceneObject> HeroPlayer;
    Ref<SceneObject> Panel_GameUI; // all that he sees while he is free
    Ref<SceneObject> MiniMap;
    Ref<SceneObject> Crosshair, Sprite_Touch, Item_FoodDrink;
    Ref<SceneObject> Button_Build, Button_Rotate;
    std::vector<Ref<SceneObject>> Panels_Mobile; // shown where one plays by touch
    Ref<Label> Text_Map;
    int32_t layerMaskForInteract = int32_t(Layers::ForRays);

    Ref<Label> Text_Money, Text_Gems, Text_Experience;
    Ref<Picture> Image_Health, Image_Stamina, Image_Hungriness, Image_Thirst;
    Ref<SceneObject> Panel_Hungriness, Panel_Thirst;

    PanelHandle ChooseNamePopup{PanelId::ChooseName};
    PanelHandle CarRepairingUnlockedPopup{PanelId::Panel_CarRepairUnlocked};
    PanelHandle TuningGarageUnlockedPopup{PanelId::Panel_CarTuningUnlocked};
    PanelHandle AuctionUnlockedPopup{PanelId::Panel_AuctionUnlocked};
    PanelHandle AuctionStartPopup{PanelId::AuctionEnter};
    PanelHandle StarterPack{PanelId::StarterPack}, FirstPack{PanelId::FirstPack};
    PanelHandle ExoticPack{PanelId::ExoticPack}, ProPack{PanelId::ProPack};
    PanelHandle SpeedTestPopup{PanelId::TestSpeeedX};
    PanelHandle JunkyardUnlockedPopup{PanelId::Panel_JunkyardUnlocked};
    PanelHandle DragRacingUnlockedPopup{PanelId::Panel_DragRaceUnlocked};
    PanelHandle DragRacingPopup{PanelId::DragRacePopup};
    PanelHandle DriftingPopup{PanelId::DriftPopup};
    PanelHandle DriftingUnlockedPopup{PanelId::Panel_DriftingUnlocked};
    PanelHandle UnlockSpotPopup{PanelId::UnlockSpotsPopup};
    PanelHandle UpgradeMenuObj{PanelId::UpgradeMenu};
    PanelHandle LaptopPopup{PanelId::LaptopPopup};
    PanelHandle FmRadioUnlockPopup{PanelId::FmRadioUnlockPopup};
    PanelHandle BannerAdsPopup{PanelId::BannerAdvertPopup};
    PanelHandle DailyRewardVideoRewardPopup{PanelId::DailyRewardPopup};

    void UpdateStatus(); // after whoever changed money, gems or experience
    void UpdateHealth();
    void UpdateStamina();
    void UpdateHungerUI();
    void UpdateThirstUI();

    void ApplyMaxBargain();
    void ApplyGlobalMultipliers();
    void ApplyTierCarPrices();

    SceneObject* Panel_FoodDrink() const;     // none while its panel isn't loaded
    SceneObject* Container_FoodDrink() const; // this and those below load theirs
    std::string DealershipNameInput() const;
    Label* BannerAdGemPerDayTxt() const;
    Label* BannerTitleTopTxt() const;
    Label* BannerLevelTxt() const;
    Label* BannerUpgradeCostTxt() const;

    // --- levels and experience (Levels.cpp) ----------------------------------------------------------------

    int32_t playerLevel = 0, playerXP = 0; // as they are shown
    Ref<Slider> xpBar;
    Ref<Label> levelText, xpText;
    Ref<SceneObject> LevelUpPopup;
    Ref<Label> LevelUpText;
    Ref<SceneObject> LevelUpCoinRewards, LevelUpFreeNegociations, LevelUpFreeWashing, LevelUpFreeFuel,
        LevelUpFreeTowing, LevelUpFreeRepair, LevelUpGemsRewards;
    Ref<Label> LevelUpCoinRewardstxt, LevelUpFreeNegociationstxt, LevelUpFreeWashingtxt, LevelUpFreeFueltxt,
        LevelUpFreeTowingtxt, LevelUpFreeRepairtxt, LevelUpGemsRewardstxt;

    static int32_t GetXPRequired(int32_t level); // in the first economy

    // Counted otherwise than the game does: each level from a base on takes its own part of the total.
    struct PartOfLevel {
        int32_t into, needed;
        float part; // 0 to 1
    };
    static int32_t CalculateLevelFromXP(int32_t xp, int32_t startLevel);
    static int32_t GetCurrentXPFromPrefs();
    static int32_t GetCurrentLevelFromPrefs(bool recompute, int32_t defaultLevel);
    static PartOfLevel GetLevelProgress(int32_t defaultLevel);

    void checkLevelUpBonus(int32_t currentLevel, int32_t skillPoints);
    void LevelUpCoinsV2(int32_t level, int32_t levels);
    void ChooseRandomPrize();
    void giveFreeNegociations(int32_t count);
    void giveFreeCarWash(int32_t count);
    void giveFreeFuel(int32_t count);
    void giveFreeTowing(int32_t count);
    void giveFreeRepair(int32_t count);

    // --- panels, and what the player can do beside them (PlayerModes.cpp) ----------------------------------

    Ref<SceneObject> Panel_Pause, Panel_Settings, Panel_Inventory;
    Ref<SceneObject> Panel_CarSeller, Panel_CarBuyer, PanelPutOnSale, PutCarOnSalePopup;
    Ref<SceneObject> OpenDoorArrows;

    // Whoever stops the player says who he is: he goes on when the last one lets go. Panels have SuspendsPlay
    // for it, and can't forget him.
    void SuspendPlay(std::string_view who, HudBehind left = HudBehind::Nothing);
    void ResumePlay(std::string_view who);

    void Show_Panel_SellerShop();
    void Hide_Panel_SellerShop();
    void Show_Panel_PutOnSale();
    void Hide_Panel_PutOnSale();
    void ResetPlayerTouch();
    void Show_Panel_CarSale();
    void Hide_Panel_CarSale();
    void Show_Panel_CarInfo();
    void Hide_Panel_CarOptions();
    bool ServiceClosedForNight(); // then it has told the player
    void Click_Continue();
    void Show_Inventory();
    void Hide_Inventory();
    void ToogleMap();
    void Click_Tab();

    // --- the end of a day (DaySummary.cpp) -----------------------------------------------------------------

    Ref<SceneObject> SleepingPopup;
    Ref<Label> SleepingTotalCarsSold, SleepingTotalPrice;
    Ref<SceneObject> SleepingDealershipPassivePrice, SleepingDealershipFreeNegociations,
        SleepingDealershipFreeRepairs, SleepingHouseCarWash, SleepingHouseInspections;
    Ref<Label> SleepingDealershipPassivePriceTxt, SleepingDealershipFreeNegociationsTxt,
        SleepingDealershipFreeRepairsTxt, SleepingHouseCarWashTxt, SleepingHouseInspectionsTxt;

    void Show_Panel_Sleeping(int32_t homelessSalary, int32_t homelessPieces);
    void ShowSleepingV2();

    // --- messages, prompts, notes and effects (Messages.cpp) -----------------------------------------------

    static const Color ItemHighlightColor; // of what the player aims at

    Ref<SceneObject> Panel_WarningPanel, NotificationTop, StickyNotificationTop, NotificationMinimap;
    Ref<Label> NotificationTopText, StickyNotificationTopText, NotificationMinimapText;
    // What he aims at, the key to use it, and what else he can do; each text stands on a plate of its own.
    Ref<Label> Text_Info, Text_InfoKey, Text_RepairHint, Text_GrabHint;
    Ref<Picture> Image_Chore; // a ring: how much of the work in hand is left
    Ref<SceneObject> Button_Interact, GrabBtn;
    Ref<SceneObject> interactBlockingPopup; // while it is shown there is nothing to interact with
    Ref<SceneObject> Panel_Note, CurrentNote;
    Ref<Label> Panel_Note_Text;
    Ref<SceneObject> Panel_SpendGetNotification, Panel_SpendGetNotificationExp,
        Panel_SpendGetNotificationGems;
    Ref<Label> Text_SpendGetNotification, Text_SpendGetNotificationExperience, Text_SpendGetNotificationGems;
    Color color_positive{0, 0, 0, 0}, color_negative{0, 0, 0, 0}; // clear: green and red
    Ref<SceneObject> Image_Sprite_Blood;                          // flashes when he is hurt
    Ref<SceneObject> image_Blinking; // the dark of closed eyes, with the clip that opens them
    Ref<ItemScript> lastInteractedItem;

    Color PositiveColor() const;
    Color NegativeColor() const;

    void Show_Warning_Not(const std::string& textID, bool isPositive);
    void ShowWarningPanel(const std::string& text, bool isPositive);
    void ShowNotification(const std::string& text);
    void ShowNotificationMinimap(const std::string& text);
    void HideNotificationMinimap();
    void HideNotification();
    void ShowStickyNotification(const std::string& text);
    void HideStickyNotification();

    void Show_Warning(ItemScript& item, const std::string& message);
    void Show_WarningShort(const std::string& message);
    void Hide_Warning();
    void Show_GrabbingHint();
    void Hide_GrabbingHint();
    void Show_RepareHint();
    void Hide_RepareHint();
    void ShowHint(const std::string& text);
    void Show_Note(const std::string& text);
    void Hide_Note();
    void Click_ShowNote();
    void SetItemHighlight(ItemScript* item, bool highlighted);
    static bool Offers(const SceneObject& thing); // he can use it from where he stands
    void WritePrompt(const std::string& text, bool hasKey);

    void Show_SpendGet(int32_t amount);
    void Show_SpendGetGems(int32_t amount);
    void Show_SpendGetExperience(int32_t amount);
    void Show_Blood_Effect();
    void Blink(const std::string& destination = {});

    // --- the player's buildings and their name (Buildings.cpp) ---------------------------------------------

    Ref<Label> DealershipTxt, DealershipOpenCloseTxt;
    Ref<ToggleButtonVisual> dealershipSign; // below the first
    std::vector<Ref<Label>> DealershipNames;
    Ref<SceneObject> Dealership0Position, Dealership1Position, Dealership2Position, Dealership3Position;
    Ref<SceneObject> House0Position, House1Position, House2Position, House3Position;
    Ref<SceneObject> StartPlayerosition;
    Ref<SceneObject> DealershipInstance, HouseInstance;

    // Templates, whose names end with the level
    static constexpr const char* DealershipModels = "dealerships/Dealership_level";
    static constexpr const char* HouseModels = "houses/House_level";
    void LoadDealership();
    void CloseDealership(); // to buyers
    void ShowWhetherOpen(bool isOpen);
    void LoadHouse(bool isUpgrade = false);
    void NameDealership(const std::string& name, const std::string& onboardingStep);
    void AskDealershipName();
    void NameDealershipAutomatically();
    void ApplyDealershipNameRealtime(const std::string& newName);

    // --- ways into the store, a buyer at once, and an empty stomach (Shortages.cpp) ------------------------

    static void RememberAdvert(); // that has paid for something

    PanelHandle IapPopup{PanelId::IapPopup};
    Ref<SceneObject> BuyerSpawnInstantButtons;
    Ref<Label> BuyerSpawnInstantCosttxt;
    Ref<SceneObject> HungryPopup, Panel_GameOver;
    Ref<Label> HungryPriceTxt;

    void TelemetryNoCoins(int32_t needed, const std::string& category, const std::string& item);
    void TelemetryNoGems(int32_t needed, const std::string& category, const std::string& item);
    void ShowIapPopup();
    void ShowIapPopupGems();
    void HideIapPopup();

    static int32_t InstantBuyerGems();
    void Show_BuyerSpawnInstantBtns();
    void Hide_BuyerSpawnInstantBtns();

    void Show_GameOverPanel();
    void FillStomach();
    void WaitAndShowGameOver(float seconds);

    // --- services that one pays for (ServiceDesk.cpp) ------------------------------------------------------

    static constexpr const char* TelemetryServiceNegotiation = "negotiation";
    static bool UseFreeOnNextPay; // the button stands for a free pass

    int32_t repairCost = 0, carWashCost = 0, carDetailingCost = 0; // as the popups show them
    Ref<SceneObject> GasStationFuelPopup, WashingStationPopup, AutomaticCarWashPopup, CarRepairPopup,
        CarDetailingPopup, CarInspectionPopup, PreBargainPopup, BuyerPreBargainPopup, BargainPopup,
        BuyerBargainPopup;
    Ref<Label> GasPrice, FreeRefuelling, CarWashPrice, FreeCarWashTxt, CarAutoWashCostTxt, FreeCarAutoWashTxt,
        CarRepairCostTxt, CarRepairTotalCostTxt, FreeCarRepairTxt, CarDetailingCostTxt, FreeCarDetailingTxt,
        FreeInspections, InspectionPriceBtntxt, InspectionPriceSimpletxt;

    void CompleteFuelCar();

    void CompleteCarWashing();

    void showPanelAutomaticCarWash();
    void CompleteAutomaticCarWashing();

    void showPanelCarRepair();
    void CompleteRepairCar();
    void Hide_Panel_CarRepair();

    void showPanelCarDetailing();
    void CompleteCarDetailing();

    void showPanelCarInspection();
    void UseFreeInspectionCar();
    void CompleteInspectionCar();

    void BypassSellerNegociation();
    void CompleteNegociationCar();

    void BypassBuyerNegociation();
    void CompleteBuyerNegociationCar();

    bool TryUseFree(FreeKind kind, SceneObject* car);
    void RefreshFreeOptions();

    static void TelemetryService(const std::string& service, const std::string& payMethod, int32_t cost,
                                 const std::string& currency, const SceneObject* car);
    static std::string TelemetryCarKey(const SceneObject* car);
    static std::string TelemetryCarTier(const SceneObject* car);
    static SceneObject* TelemetryGasStationCar();
    static SceneObject* TelemetryCarWashCar();
    static SceneObject* TelemetryAutoWashCar();
    static SceneObject* TelemetryGarageCar();
    static SceneObject* TelemetryPaintCar();
    SceneObject* TelemetrySellerCar() const;
    static int32_t TelemetryRefuelCost();
    static int32_t TelemetryWashCost(const SceneObject* car);

    // --- services that are under way, finished at once (InstantFinishes.cpp) -------------------------------

    Ref<SceneObject> CarRepairInstantButtons, CarPaintInstantButtons, AutomaticWashInstantButtons,
        CarTuningInstantButtons;
    Ref<Label> CarRepairInstantCostTxt, CarPaintInstantCostTxt, AutomaticWashInstantCostTxt,
        CarTuningInstantCostTxt;

    void Show_CarRepairInstantBtns();
    void Hide_CarRepairInstantBtns();

    void Show_CarPaintInstantBtns();
    void Hide_CarPaintInstantBtns();

    void Show_AutomaticWashInstantBtns();
    void Hide_AutomaticWashInstantBtns();

    void Show_CarTuningInstantBtns();
    void Hide_CarTuningInstantBtns();

    // --- a car and its owner set down at a service (CarMoves.cpp) ------------------------------------------

    PanelHandle TeleportToRepairPopup{PanelId::CarRepairTeleport};
    PanelHandle TeleportToGasStationPopup{PanelId::CarRefuelTeleport};
    PanelHandle TeleportToAutoCarWashPopup{PanelId::AutoCarWashTeleport};
    SpritePtr gemPriceSprite;

    void Show_Panel_TeleportToRepair();
    void Show_Panel_TeleportToGasStation();
    void Show_Panel_TeleportToAutoCarWash();
    void TeleportToRepair();
    void TeleportToRefuel();
    void TeleportToAutoCarWash();
    void HideTeleportToRepair();
    void HideTeleportToAutoCarWash();

    void ShowMovePriceV2(SceneObject& popup, const std::string& adMethod);
    void SetCurrencyIcons(SceneObject& panel, bool gems);
    bool PayTowV2(bool byDriver);

    // --- the tow home, and the scrapyard's truck (Towing.cpp) ----------------------------------------------

    Ref<SceneObject> Panel_CarTowing;
    Ref<Label> CarTowingPriceTxt, FreeTowingTxt;
    Ref<SceneObject> towingProgress, towingAttachButton, towingDetachButton;
    Ref<SceneObject> Panel_JunkyardCarTowPurchase, JunkyardRentTowingBtn, JunkyardRewardedTowingBtn,
        JunkyardBuyTowingCarBtn, JunkyardOwnTowingCarBtn;
    Ref<Label> JunkyardRentTowingTxt, JunkyardBuyTowingCarTxt;
    Ref<SceneObject> progressUI; // of the rental, and of jobs
    Ref<Slider> progressSlider;
    Ref<Label> percentText, TimeText, ProgressText;
    bool RentTowingTruckEnabled = false;
    float progressTimePassed = 0; // seconds of the rental

    void Show_Panel_CarTowing();
    void ShowTowPanelV2();
    void TowButtonV2();
    void SetTowingCurrencyIcon(bool gems);
    static SceneObject* FindDeepV2(const SceneObject& root, const std::string& name);
    static void SetY(const SceneObject& root, const std::string& name, float y, float height = 0);
    void TowToLiftV2();
    void TowCar();

    void Show_Panel_JunkyardBuyCarTow();
    void Hide_Panel_JunkyardBuyCarTow();
    static int32_t RentTowPrice();
    void RentJunkyardTowingCar();
    void EnterJunkyardTowingCar();
    void EndRental();
    void hideTowingRentProgressUi();
    void UpdateCountdownUI(float remainingSeconds);
    void DetachCarTowing();

    // --- what one can do with a car of one's own (CarOptions.cpp) ------------------------------------------

    Ref<SceneObject> Panel_CarOptions;
    Ref<SceneObject> PutOnSaleBtn, RemoveFromSaleBtn, DriveCarBtn, CarInfoBtn, TowCarBtn, TowCarJunkyardBtn,
        TeleportToRepairBtn, TeleportToGasBtn, TeleportToAutomaticWashBtn;
    Ref<SceneObject> scrapBtnV2, takeOffSaleQuestion;
    Ref<SceneObject> GarageCameras, CarSelectTuningType;
    std::vector<Ref<SceneObject>> hideDuringTuning, bringToFrontDuringTuning;
    Ref<SceneObject> BannerAdToUpgrade;
    std::vector<Ref<TriggerCarSpawn>> TriggerCarSpawns;

    void Show_Panel_CarOptions();
    void Show_Panel_CarOptionsFromListV2(SceneObject& car);
    void Show_Panel_TowCarOptions();
    void ShowScrapButtonV2();
    void ScrapCarV2();
    static void RemoveOwnedCarV2(SceneObject& car);   // from the save and from the world
    static std::vector<std::string_view> ScrapKeys(); // how the keys begin that go with it
    void RemoveFromSale();
    void AskToTakeOffSale(); // it forgets the car's price, and sends off whoever comes for it
    void Show_Panel_CarBuyer();
    void Hide_Panel_CarBuyer();
    void Show_Panel_GarageTuning();
    void Hide_Panel_GarageTuning();
    void SetTuningHudHidden(bool hidden);
    void MoveGarageCarOutside();

    // --- at the wheel (Driving.cpp) ------------------------------------------------------------------------

    Ref<SceneObject> RccCamObj, RccCanvasObj; // the camera behind the car, and the controls
    std::shared_ptr<GameSound> carDoor;

    void EnterCar(); // the selected one
    void ExitCar();
    void StartCar();
    void SwitchPlayer(SceneObject& newPlayerCamera); // traffic is where it looks
    void DelayStartEngine();
    void DelayShowCamera();

    // --- what has been bought and sold (shown by trading's panels) -----------------------------------------

    Ref<SceneObject> CarPurchasedPopup;
    Ref<Picture> CarPurchasedImage;
    Ref<Label> CarPurchasedPrice, CarPurchasedXPGain;

    void ShowCarPurchased(int32_t carId, int32_t price);

    // --- how the player stands when a session begins (SessionSnapshot.cpp) ---------------------------------

    void TelemetrySessionSnapshot();
    static int32_t TelemetrySkillsUnlocked();    // -1: unknown
    static int32_t TelemetryMissionsClaimable(); // -1: unknown

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    void ShowHudBehind();
    void GoOn();

    void ShowControls();
    void WelcomeNewcomer();
    void ShowSessionOffers();

    void UpdateLevel();
    void UpdateLevelV1();
    void UpdateLevelV2();
    void ShowLevel(int32_t into, int32_t needed);
    void ShowLastLevel();
    bool CelebrateLevel();
    void HideExperienceNumbers();
    void ShowSkills();
    void GiveLevelCoins(int32_t coins);
    void GiveLevelGems(int32_t gems);

    void PayIncome(int32_t coins, const EconReason& reason);
    void ShowDaySales();
    void OfferNightAdvert();

    void ShowChange(SceneObject* panel, const Ref<Label>& text, int32_t amount, const std::string& shown,
                    const char* lossClip);
    void Hide_Blood_Effect();
    Routine Hint(std::string text);
    Routine Note(std::string text);
    Routine HoldBlinkWhileStreaming(Ref<ElementClipPlayer> clips, std::string destination);

    void OpenStore();
    Routine GameOver(float seconds);

    PanelStatsChat* SellerTalk() const;
    BuyerPanelStatsChat* BuyerTalk() const;

    void OpenMovePanel(PanelHandle panel);
    static void WritePrices(const SceneObject& panel, int32_t price); // wherever a label shows a number
    static void HidePrices(const SceneObject& panel);

    void CountDownRental();

    void OpenOptions();

    void LetDrive(bool may);

    std::map<std::string, HudBehind, std::less<>> suspendedBy;
    Ref<CarController> brakedCar; // while its driver looks at a panel
    double lastTabClick = 0;
    RoutineHandle blinkHold;
    bool towButtonRewiredV2 = false, towCloseFixedV2 = false;
    bool isTuning = false;                   // the car in the garage, which he looks at
    std::vector<int32_t> frontOriginalIndex; // of bringToFrontDuringTuning
};

}

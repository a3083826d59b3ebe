// The second economy's tutorial: it leads a newcomer from his office's door to his second sale, a step at a
// time. The save keeps the number of the step and all else follows from the game as it is, so he may do
// things early or in his own way, leave the game, or lose a car.
//
// Each of its concerns has a file of its own. The first economy has no tutorial: there, everything stands as
// after its end.
#pragma once

#include "engine/core/Component.h"
#include "town/Destination.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Button;
class Picture;
class Rectangle;
class Scene;
class SellerCarSpawn;
class Slider;
namespace Hearthforge {
class CarInfoRandomizer;
class ItemScript;
class LiftStationSpot;
enum class ItemType : int32_t;
}

// What he is to do next. The save and reports have these numbers.
enum class TutorialStep : int32_t {
    Begin = 1, // only a damaged save tells of it
    OpenOffice = 2,
    NameOffice = 3,
    GoToVillage = 4,
    BuyFirstCar = 5,
    BringItHome = 6,
    ListFirstCar = 7,
    SleepAtHome = 8,
    ReopenOffice = 9,
    SellFirstCar = 10,
    BuySecondCar = 11,
    BringItToRepair = 12,
    HaveItRepaired = 13,
    HaveItPainted = 14,
    SellSecondCar = 15,
    Done = 16
};

class TutorialV2 final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr TutorialStep Done = TutorialStep::Done;
    static Ref<TutorialV2> Instance;

    // --- what the rest of the game does differently meanwhile (TutorialGates.cpp) --------------------------

    static TutorialStep Step();
    static bool Active() { return Step() < Done; }

    // Buying and selling
    static bool ForcesStarter();           // the market offers the first car
    static int32_t BuySureAfterRefusals(); // so many, and the seller says yes; -1: he needn't
    static int32_t SavingsForCar();        // coins that he may spend on nothing else, as long as he has none
    static bool FirstCarListed();          // in the step that asks for it
    static bool HoldsClients();            // nobody comes to buy
    static bool LaptopOnlyMyCars();        // of its buttons
    static bool LaptopOnlyBuyCars();
    static void OpenOfficeOnListing(); // a car was listed while the office is closed

    // The day
    static double ClockHoldHour(); // it gets no later than this; 0: it does
    static bool DefersNaming();    // of the dealership
    static bool SkipsFirstNightSummary();

    // The way
    static void GoOnDriving(SceneObject& car); // he had got in before the game was left
    static bool WantsExitHint();               // he has driven far enough to get out
    static bool LocksMinimap();
    static const std::vector<std::string_view>& MapTargets(); // names of pins
    static bool WantsTravelTo(Destination::Id place);

    static void YardPieceDone();

    // --- the chain of steps (TutorialV2.cpp) ---------------------------------------------------------------

    static void Init();
    static void Attach(const Scene& scene);
    static void CheckSoon();
    void DealershipOpened(); // its doors open undisturbed
    static int32_t SecondsInStep();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    // Where he stands on the way to putting a car on sale.
    enum class Listing { InCar, Door, Laptop, MyCars, CarMenu };

    // What the later steps show: one thing at a time.
    struct Plan {
        std::string phase;
        const SceneObject* look = nullptr;
        const SceneObject* route = nullptr;
        float routeArrival = 0; // 0: as everywhere
        SceneObject* mark = nullptr;
    };

    using Glows = std::vector<Button*>;
    using CarTest = std::function<bool(const Hearthforge::CarInfoRandomizer&)>;

    static void TrackExitHint(); // each frame (TutorialGates.cpp)
    void Check();
    static void MendBases(TutorialStep step);
    void Enter(TutorialStep step);
    void Advance(TutorialStep step, TutorialStep next);
    void End();
    static int32_t Counter(TutorialStep step);
    static int32_t PaintJobs();
    static bool IsRepaired(); // his second car
    static bool IsPainted();
    void NoteFirstDrive();
    static void SetFirstCarListed();
    static TutorialStep Ahead(TutorialStep step);
    static TutorialStep AheadWithoutMeans(TutorialStep step);
    static TutorialStep Task(TutorialStep step);
    bool Finished(TutorialStep step) const;
    static bool Talking();

    std::string Text(TutorialStep step) const;
    static Listing ListingPhase();
    static std::string_view NameOf(Listing phase);
    static std::string ListingText();
    static std::string PutOnSaleLabel();

    std::string Where(TutorialStep step) const;
    void LogWhere(TutorialStep step, const std::string& where);
    static void LogSlow(TutorialStep step);
    static void LogReached(TutorialStep step, int32_t secondsInLast, std::optional<TutorialStep> from);

    // --- what he sees in the world and on the map (TutorialGuidance.cpp) -----------------------------------

    void Guide(TutorialStep step);
    void Show(const std::string& text, TutorialStep task);
    static SceneObject* Target(TutorialStep step);
    void Route(TutorialStep step);
    const SceneObject* FirstCarRouteTarget() const;
    static bool Lost(const SceneObject* to, float arrival);
    void EndRoute();
    void GuideFirstDrive(const SceneObject* car);
    bool SettledFor(float seconds);
    void TurnToLaptop();
    void GuideLater(TutorialStep step, Glows& glows);
    static Plan LaterPlan(TutorialStep step);
    static Plan PlanToUse(const std::string& phase, SceneObject* thing);
    static Plan PlanToGetIn(const std::string& phase, SceneObject& car);
    static Plan PlanToBuy(TutorialStep step);
    static Plan PlanToRepair();
    static Plan PlanToPaint();
    static Plan PlanToList(TutorialStep step);
    static bool IsOfficeOpen();
    void BusStopSpots(bool areShown);
    void CarPin(SceneObject* car);
    static void DrivableToRepair();
    void Renudge(TutorialStep step);
    void Nudge();

    // Things of the town; none where there is no such thing.
    static Hearthforge::CarInfoRandomizer* OwnCar(const CarTest& isMeant);
    static Hearthforge::CarInfoRandomizer* CarToList(); // the one with him in town, or the first
    static bool SecondCarToList();
    static bool TookCarAlong(); // the one for sale, from its yard
    static bool Listed();
    static SceneObject* Client();
    static SellerCarSpawn* Starter(); // who sells a newcomer's first car
    static SceneObject* StarterCar();
    static SceneObject* StopAt(std::string_view name);
    static SceneObject* NearestDoor();
    static SceneObject* MapIcon(std::string_view name);
    static Hearthforge::LiftStationSpot* LiftWithCar();
    static bool Near(const SceneObject* target, float metres);

    // --- what he sees on the screen (TutorialPrompts.cpp) --------------------------------------------------

    void FirstDrive(TutorialStep step, bool isWanted);
    void LockMenu(bool isLocked);
    void ApplyGlows(const Glows& wanted);
    static Glows ButtonsCalling(const SceneObject* root, std::string_view method);
    static void ListingGlows(Glows& wanted);
    static void LaptopBuyGlows(Glows& wanted);
    void LaterGlows(TutorialStep step, Glows& wanted) const;
    static void BuyGlows(Glows& wanted);
    void Finger(const std::vector<std::string_view>* to);
    void ShowPlaceOnMap(bool isFull) const;
    static Rectangle* TapTarget();
    static std::string TapStage();
    static Slider* ListingSlider();

    // --- the first evening (TutorialEvening.cpp) -----------------------------------------------------------

    void NoteFirstListing();
    Routine Evening();
    Routine Fade(float from, float to, float seconds);

    double nextCheck = 0;                  // game time
    std::optional<TutorialStep> shownStep; // whose state the members below hold
    double holdUntil = 0;                  // game time
    bool talking = false;
    bool drove = false; // his first car
    std::string loggedWhere;
    RoutineHandle evening;
    Ref<Picture> fade;

    std::string shownText;
    bool turned = false; // his eyes, once a step
    bool routed = false; // the map's route is the tutorial's
    Ref<SceneObject> routedTo;
    std::string routedPhase, lookedPhase, laterPhase;
    double settledSince = -1, lastNudge = 0;
    bool laptopWasOpen = false, menuWasOpen = false;
    Ref<SceneObject> carPin;
    bool areSpotsShown = true;

    std::vector<Ref<Button>> glowing;
    bool menuLocked = false;
    std::vector<Ref<Button>> lockedButtons;
    const std::vector<std::string_view>* fingerTo = nullptr;
};

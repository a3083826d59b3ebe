// An evening at the auction: one car after the other comes to the ring, and the player bids against the
// guests.
#pragma once

#include "engine/core/Component.h"

#include <memory>
#include <optional>
#include <vector>

class Animator;
class AuctionBidding;
class AudioSource;
struct GameSound;

class AuctionSystem final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<Animator>> CarPositions;          // each drives a car to the ring
    std::vector<Ref<SceneObject>> CarSpawnContainers; // the cars are made in these
    std::vector<Ref<SceneObject>> CarExitPoints;
    std::vector<Ref<Animator>> rivals; // the guests who bid, in the order of their names
    Ref<SceneObject> ExitPointPlayer;
    Ref<SceneObject> CameraMainAuction; // with all that is seen only during a visit
    Ref<AudioSource> auctioneerSource, hallSource;
    std::shared_ptr<GameSound> bidSound, callSound, priceSound, gavelSound, soldSound, applauseSound;

    float previewDuration = 3;  // seconds
    float biddingDuration = 5;  // after the last bid
    int32_t currentBid = 0;     // coins, as they are shown and paid
    int32_t startingBid = 0;    // fractions of bids are of this
    bool biddingActive = false; // bids are accepted

    bool IsRunning() const { return isVisited; }
    void StartNow();
    void PlayerBid(int which); // of the four buttons
    void BuyCar();             // the one that he has won
    void SkipToNextCar();
    bool MayLeave() const;           // false: he has been told why not
    void Leave();                    // before the last car is sold
    SceneObject* CarToFetch() const; // that he has won, and that still stands before the hall

protected:
    void OnFrame() override;
    void OnDisabled() override;

private:
    Routine Visit();
    Routine RunLot(int32_t index);
    Routine Bidding();
    Routine Decision();
    Routine Answer();      // of one rival, in the first economy
    Routine RivalsBidV2(); // until they have made all their bids

    SceneObject* MakeCar(int32_t index);
    SceneObject* MakeCarV2(int32_t index);
    void Raise(std::optional<size_t> rival, int32_t by); // none: the player
    void RivalBids(float fraction);
    float BidFraction(int which) const;
    void EndLot();
    void TellWhoBoughtIt() const;
    void ReleaseCars();
    void ExitAuction();
    AuctionBidding* Panel() const;

    bool isVisited = false; // the player is inside
    RoutineHandle visit;
    Ref<SceneObject> currentSpawnedCar;
    std::vector<Ref<SceneObject>> wonCars; // hidden until he leaves
    float timer = 0;                       // seconds left
    float totalPlayerBidPercent = 0;       // on this car
    int32_t telemetryPlayerBids = 0;
    int32_t lot = 0; // counted; a rival who still thinks about another one keeps silent
    int32_t v2AiBids = 0, v2AiTarget = 0;
    bool lastBidderIsPlayer = false;
    std::optional<size_t> leadingRival; // none: the player leads, or nobody yet
    bool waitingForUserDecision = false;
    bool skipCurrentCar = false;
};

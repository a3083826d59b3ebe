/*
 * Lets the sellers of one market and their cars come and go with the player's distance, the
 * opening hours and the change of day. At creation the second economy may add sellers, and each
 * one then gets his place and number. After that OnFrame finds the player a few times a second and
 * passes his position to Check, which starts the SpawnCars routine, removes cars or renews them.
 * The flag carsSpawned tells whether the market is set up, and the distances are measured to the
 * nearest seller's place.
 */
#include "town/TriggerCarSpawn.h"

#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/render/Frustum.h"
#include "hud/GameCanvas.h"
#include "market/MainMarketLayoutV2.h"
#include "market/MarketServiceV2.h"
#include "market/MarketSiteV2.h"
#include "market/SealedTentV2.h"
#include "packages/vehicle/CarController.h"
#include "player/HeroPlayerScript.h"
#include "state/EconomyService.h"
#include "town/TownLayoutV2.h"
#include "trading/SellerCarSpawn.h"

#include <algorithm>
#include <limits>

using Economy::MarketLocation;
using Hearthforge::GameCanvas;
using Hearthforge::HeroPlayerScript;

KIND(TriggerCarSpawn, Component)
{
    FIELD(characters);
    FIELD(spawnDelayPerCar);
    FIELD(exitDelay);
    FIELD(spawnDistance);
    FIELD(despawnDistance);
    FIELD(hiddenDistance);
    FIELD(TeleportCharacterPos);
}

static constexpr double CheckInterval = 0.25; // s
static constexpr float TeleportJump = 40;     // m between two checks
static constexpr double TeleportGrace = 3;    // s in which the player's eyes are still shut
static constexpr float StarterReach = 3;      // m from the marker

static const SceneObject& PlaceOf(const SellerCarSpawn& seller)
{
    return seller.CarSpawnLocation ? *seller.CarSpawnLocation : seller.Object();
}

// --- the second economy's sellers --------------------------------------------------------------------------

void TriggerCarSpawn::OnCreated()
{
    // Done in both economies; all that follows is for the second one only.
    for (const Ref<SellerCarSpawn>& seller : characters)
        if (seller)
            seller->appearGate = this;
    if (!EconomyService::IsV2())
        return;
    // The location must be known before AddV2Sellers, which picks its template by it. The
    // numbering comes after that call, so that v2Spots includes the added sellers.
    v2Location = MarketServiceV2::LocationOf(*this);
    const int32_t starter = AddV2Sellers();
    for (size_t i = 0; i < characters.size(); ++i)
        if (SellerCarSpawn* seller = characters[i].Get()) {
            seller->v2Location = v2Location;
            seller->v2Spot = int32_t(i);
            seller->v2Spots = int32_t(characters.size());
            seller->v2StarterIndex = starter;
        }
    // PlaceV2Sellers takes the size minus one, which would wrap around on an empty list.
    if (!characters.empty())
        PlaceV2Sellers(starter);
}

// Returns the index of the seller whose car place is nearest to the marker, or -1 if there is no
// template, no seller to copy from, no marker, or none within StarterReach.
int32_t TriggerCarSpawn::AddV2Sellers()
{
    const char* name = v2Location == MarketLocation::Main   ? "EconomyV2/SellersMain"
                       : v2Location == MarketLocation::Town ? "EconomyV2/SellersTown"
                                                            : nullptr;
    const SceneObject* made = name ? Content::Template(name) : nullptr;
    const auto first =
        std::ranges::find_if(characters, [](const Ref<SellerCarSpawn>& seller) { return bool(seller); });
    if (!made || first == characters.end())
        return -1;
    // Refers to the seller himself and not to the list's element, so it stays good when
    // emplace_back moves the list. The iterator does not.
    const SellerCarSpawn& model = **first;
    const SceneObject* added = made->Instantiate();
    for (SellerCarSpawn* seller : added->GetAllBelow<SellerCarSpawn>(true)) {
        seller->PickupSpawnPosition = model.PickupSpawnPosition;
        seller->CarPickupSpot = model.CarPickupSpot;
        seller->appearGate = this;
        seller->Object().SetActive(false);
        characters.emplace_back(seller);
    }

    const SceneObject* marker = added->FindChild("StarterSpotMarker");
    int32_t starter = -1;
    // Starting at the reach makes one comparison do for both: a place has to be closer than 3 m
    // and closer than the best so far.
    float nearest = StarterReach;
    for (size_t i = 0; marker && i < characters.size(); ++i) {
        if (!characters[i] || !characters[i]->CarSpawnLocation)
            continue;
        const float away = glm::distance(characters[i]->CarSpawnLocation->Position(), marker->Position());
        if (away < nearest) {
            nearest = away;
            starter = int32_t(i);
        }
    }
    return starter;
}

void TriggerCarSpawn::PlaceV2Sellers(int32_t starter)
{
    const size_t last = characters.size() - 1;
    if (const MarketSiteV2* site = MarketSiteV2::Of(Object())) {
        site->Apply(characters);
        AttachTent(last);
    } else if (v2Location == MarketLocation::Town) {
        TownLayoutV2::Apply(characters, starter);
        // The tent goes to the last seller who isn't the starter: with five sellers and starter 4
        // it goes to seller 3. A lone seller gets none.
        if (last > 0)
            AttachTent(starter == int32_t(last) ? last - 1 : last);
    } else {
        if (v2Location == MarketLocation::Main)
            MainMarketLayoutV2::Apply(characters);
        AttachTent(last);
    }
}

void TriggerCarSpawn::AttachTent(size_t seller)
{
    if (characters[seller])
        SealedTentV2::Attach(Object(), *characters[seller], int32_t(seller), v2Location);
}

// --- coming and going --------------------------------------------------------------------------------------

static std::optional<Vec3> PlayerPosition()
{
    if (HeroPlayerScript::Instance && HeroPlayerScript::Instance->Object().IsActive())
        return HeroPlayerScript::Instance->Object().Position();
    // The hero may be inactive, and then the active player car stands in for him. If there is
    // neither, OnFrame skips the check and everything stays as it is.
    if (CarController::ActivePlayerCar)
        return CarController::ActivePlayerCar->Object().Position();
    return std::nullopt;
}

void TriggerCarSpawn::OnFrame()
{
    if (Clock::GameTime() < nextCheck)
        return;
    nextCheck = Clock::GameTime() + CheckInterval;
    if (const std::optional<Vec3> player = PlayerPosition())
        Check(*player);
}

bool TriggerCarSpawn::IsOpen() const
{
    return !EconomyService::IsV2() || MarketServiceV2::IsOpenNow(v2Location);
}

void TriggerCarSpawn::Check(const Vec3& player)
{
    const double now = Clock::GameTime();
    const bool isFirst = !lastPlayer;
    // The player's last position is at most a few frames more than 0.25 s old, so over 40 m
    // between two checks is taken for a teleport and not for driving.
    const bool jumped = lastPlayer && glm::distance(*lastPlayer, player) > TeleportJump;
    lastPlayer = player;
    if (isFirst || jumped)
        teleportedUntil = now + TeleportGrace;

    const float away = DistanceTo(player);
    const bool isOpen = IsOpen();
    // Closing time waits for the talk to end: nothing is removed or hidden until a later check
    // finds the panel closed.
    if (!isOpen && IsBargaining())
        return;
    // Here cars go without the exit delay, either because the market has closed or because the
    // player was moved out of sight of it.
    if (carsSpawned && (!isOpen || (jumped && away > hiddenDistance)))
        RemoveCars();
    if (!isOpen) {
        HideIdleSellers();
        return;
    }
    if (away <= spawnDistance) {
        farSince.reset();
        // Restarting is harmless for a market that is partly set up, since SpawnCars passes over
        // sellers who have a car for sale.
        if (!carsSpawned || isFirst) // or it was switched off while they came
            spawning = StartRoutine(SpawnCars());
    } else if (carsSpawned && away > despawnDistance) {
        // The player has to stay away for exitDelay without a break. Any check that finds him back
        // within despawnDistance clears the time, so driving along the edge doesn't make cars
        // flicker.
        if (!farSince)
            farSince = now;
        else if (now - *farSince >= exitDelay)
            RemoveCars();
    } else
        farSince.reset();

    if (carsSpawned)
        RenewCars();
    // A sold car is replaced only while the player is too far off to see the new one appear.
    if (carsSpawned && away > hiddenDistance)
        RenewSoldCars();
    if (!carsSpawned && away > spawnDistance)
        HideIdleSellers(); // people cost something even where nobody sees them
}

// Without any seller this gives the largest float, so the player counts as far away and nothing is
// spawned.
float TriggerCarSpawn::DistanceTo(const Vec3& player) const
{
    float nearest = std::numeric_limits<float>::max();
    for (const Ref<SellerCarSpawn>& seller : characters)
        if (seller)
            nearest = std::min(nearest, glm::distance(PlaceOf(*seller).Position(), player));
    return nearest;
}

// Nobody packs up in the middle of a talk.
bool TriggerCarSpawn::IsBargaining() const
{
    const GameCanvas* hud = GameCanvas::Instance.Get();
    // The open panel must belong to a seller of this list; a talk at another market doesn't hold
    // this one up.
    return hud && hud->CurrentCarSeller && hud->Panel_CarSeller && hud->Panel_CarSeller->IsActive() &&
           std::ranges::any_of(characters, [hud](const Ref<SellerCarSpawn>& seller) {
               return seller && hud->CurrentCarSeller == &seller->Object();
           });
}

void TriggerCarSpawn::HideIdleSellers() const
{
    // A seller who has a car, or is just getting one, stays.
    for (const Ref<SellerCarSpawn>& seller : characters)
        if (seller && !seller->car_container && !seller->IsSpawning())
            seller->Object().SetActive(false);
}

void TriggerCarSpawn::RenewSoldCars() const
{
    for (const Ref<SellerCarSpawn>& seller : characters)
        if (seller && seller->HasSoldCar())
            seller->StartCarSpawn();
}

void TriggerCarSpawn::RenewCars()
{
    if (const int32_t today = MarketServiceV2::Day(); today != dayOfCars) {
        dayOfCars = today;
        // On a new day every seller is due for another car. The list is worked off over as many
        // checks as it takes, since each car is swapped only when its place is out of view.
        outdated = characters;
    }
    if (outdated.empty() || IsBargaining())
        return;
    // Returning false keeps a seller for the next check. Empty entries are dropped, or the list
    // would never run out.
    std::erase_if(outdated, [this](const Ref<SellerCarSpawn>& seller) {
        if (seller && (seller->IsSpawning() || !MayAppear(PlaceOf(*seller).Position())))
            return false;
        if (seller)
            seller->StartCarSpawn();
        return true;
    });
}

void TriggerCarSpawn::RemoveCars()
{
    farSince.reset();
    // The routine is stopped before the cars go, or it would carry on and bring new ones to a
    // market that is being cleared.
    spawning.Stop();
    outdated.clear();
    for (const Ref<SellerCarSpawn>& seller : characters)
        if (seller)
            seller->DestroyCar();
    carsSpawned = false;
}

Routine TriggerCarSpawn::SpawnCars()
{
    // Only a market set up from nothing takes over today's date. After an interruption the old
    // date stays, so RenewCars still notices that the remaining cars are from an earlier day.
    if (!carsSpawned)
        dayOfCars = MarketServiceV2::Day();
    // Set before the first wait, so that the next Check doesn't start the routine again while it
    // is running.
    carsSpawned = true;
    for (size_t i = 0; i < characters.size(); ++i) {
        if (!characters[i] || characters[i]->HasCarForSale())
            continue;
        characters[i]->StartCarSpawn();
        co_await Wait::Seconds(spawnDelayPerCar);
    }
}

void TriggerCarSpawn::OnDisabled()
{
    spawning.Stop();
    // With no last position, the next Check counts as the first: it resumes the interrupted
    // routine if the player is near, and allows cars to appear in view for the grace time.
    lastPlayer.reset();
}

bool TriggerCarSpawn::MayAppear(const Vec3& position) const
{
    const Camera* eyes = Camera::Main();
    // Any one of these is enough: the grace time after a teleport, no camera, or a place beyond
    // hiddenDistance. Otherwise the view decides.
    if (Clock::GameTime() < teleportedUntil || !eyes ||
        glm::distance(position, eyes->Object().Position()) > hiddenDistance)
        return true;
    // The new car isn't there yet, so a box around its place is tested instead.
    const Bounds car = Bounds::Around(position + Space::Up, {3, 1.5f, 3});
    return !Frustum(eyes->GetView()).Sees(car);
}

#include "market/SealedTentV2.h"

#include "economy/SealedCarV2.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/text/Texts.h"
#include "engine/ui/Canvas.h"
#include "hud/GameCanvas.h"
#include "market/MarketServiceV2.h"
#include "market/SealedCarPopupV2.h"
#include "packages/people/Sight.h"
#include "player/items/ItemScript.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/Ground.h"
#include "state/NamesV2.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCarsV2.h"
#include "trading/SellerCarSpawn.h"
#include "ui/Utils.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

using Economy::MarketLocation;
using Hearthforge::GameCanvas;
using Hearthforge::ItemScript;

KIND(SealedTentV2, Component) {}

static constexpr float CheckInterval = 0.25f;
static constexpr float CarShowsFrom = 0.55f; // of the cover's way up

static std::vector<SealedTentV2*> all; // those that stand in a scene

void SealedTentV2::Attach(SceneObject& group, SellerCarSpawn& seller, int32_t spot, MarketLocation loc)
{
    auto* tent = group.Add<SealedTentV2>();
    tent->Loc = loc;
    tent->spot = spot;
    tent->seller = &seller;
    tent->anchor = seller.CarSpawnLocation ? seller.CarSpawnLocation : Ref<SceneObject>(&seller.Object());
    MarketServiceV2::SetTentSpot(loc, spot);
}

void SealedTentV2::OnEnabled()
{
    all.push_back(this);
}

void SealedTentV2::OnDisabled()
{
    std::erase(all, this);
    revealing = false;
}

bool SealedTentV2::SellsAt(MarketLocation loc, int32_t spot)
{
    return std::ranges::any_of(all, [&](const SealedTentV2* each) {
        return each->Loc == loc && each->spot == spot && each->OnSaleNow();
    });
}

bool SealedTentV2::OnSaleNow() const
{
    return EconomyService::IsV2() && MarketServiceV2::IsOpenNow(Loc) && MarketServiceV2::SealedTentNow(Loc) &&
           !MarketServiceV2::IsBought(Loc, spot);
}

bool SealedTentV2::Talk(const SceneObject& who)
{
    const auto found = std::ranges::find_if(all, [&who](const SealedTentV2* each) {
        return each->tent == &who || (each->seller && &each->seller->Object() == &who);
    });
    if (found == all.end() || !(*found)->OnSaleNow())
        return false;
    if (SealedCarPopupV2* popup = SealedCarPopupV2::Find(); popup && !popup->Object().IsActive())
        popup->OpenFor(**found);
    return true;
}

// --- the tent ----------------------------------------------------------------------------------------------

void SealedTentV2::OnFrame()
{
    nextCheck -= Clock::GameFrame();
    if (nextCheck > 0 || revealing)
        return;
    nextCheck = CheckInterval;
    const bool isOn = OnSaleNow();
    if (isOn && !tent)
        Build();
    if (tent && tent->IsActiveItself() != isOn && (!isOn || HasRoom()))
        tent->SetActive(isOn);
    if (isOn && seller && !seller->Object().IsActiveItself())
        seller->Object().SetActive(true);
    if (ItemScript* talk = seller ? seller->Get<ItemScript>().Get() : nullptr)
        talk->SetEnabled(!IsSoldOut());
    if (IsSoldOut() && seller && seller->Object().IsActive() &&
        Sight::IsHidden(seller->Object().Position(), Sight::Person))
        seller->StartCarSpawn(); // he has nothing else to sell, and goes
}

bool SealedTentV2::IsSoldOut() const
{
    return MarketServiceV2::SealedTentNow(Loc) && MarketServiceV2::IsBought(Loc, spot);
}

// It is solid, and shuts nobody in.
bool SealedTentV2::HasRoom() const
{
    const BoxCollider& room = *tent->Get<BoxCollider>();
    std::array<Collider*, 32> found;
    const size_t count = Physics::OverlapBox(tent->PointToWorld(room.center), room.size / 2.0f,
                                             tent->Rotation(), found, {.layers = Layers::All});
    return std::all_of(found.begin(), found.begin() + count,
                       [](const Collider* each) { return Ground::Carries(*each); });
}

void SealedTentV2::Build()
{
    const SceneObject* made = Content::Template(CoverModel);
    if (!made || !anchor)
        return;
    const Vec3 place = anchor->Position();
    tent = made->Instantiate();
    tent->SetPositionAndRotation(Ground::Below(place + Vec3(0, 3, 0), 10).value_or(place),
                                 Space::Yaw(Space::ToEuler(anchor->Rotation()).y));
    tent->SetActive(false);
}

// --- what is under it --------------------------------------------------------------------------------------

void SealedTentV2::SetSolid(bool isSolid) const
{
    if (tent)
        for (Collider* collider : tent->GetAllBelow<Collider>())
            collider->SetEnabled(isSolid);
}

bool SealedTentV2::Sell(int32_t gems)
{
    const std::optional<Economy::MarketCarV2> car =
        Economy::SealedCarV2::Reveal(EconomyService::Profile(), EconomyService::Catalog(),
                                     EconomyService::SaveId(), MarketServiceV2::Day(), Loc);
    if (!car || !car->model->Usable())
        return false;
    SetSolid(false); // or the car finds its ground on the roof
    SceneObject* given = OwnedCarsV2::Give(*car, {.source = "sealed_car", .price = Hearthforge::Gems(gems)},
                                           anchor.Get(), [this](OwnedCar&) {
                                               MarketServiceV2::MarkBought(Loc, spot);
                                               MarketServiceV2::MarkSealedFirstOpened(Loc);
                                           });
    if (!given) {
        SetSolid(true);
        return false;
    }
    const int32_t model = car->model->ourCarId;
    const int32_t value = given->Get<Hearthforge::CarInfoRandomizer>()->carRealPriceGold;
    Telemetry::EconV2Action("sealed_car_bought", {.carId = model,
                                                  .modelId = Telemetry::ModelIdV2(model),
                                                  .amount = gems,
                                                  .currency = "gems",
                                                  .value = value});
    const std::string message = Texts::Get(
        "V2_SealedCarRevealHere", "Sealed Car: {0}! Worth about {1}. It's yours: drive it or tow it.");
    revealing = true;
    StartRoutine(
        Reveal(Texts::Fill(Texts::Fill(message, NamesV2::Car(model), 0), Utils::FormatPrice(value, false), 1),
               given));
    return true;
}

static void SetSeen(const Ref<SceneObject>& car, bool isSeen)
{
    if (!car)
        return;
    for (MeshRenderer* renderer : car->GetAllBelow<MeshRenderer>())
        renderer->SetEnabled(isSeen);
    for (Canvas* canvas : car->GetAllBelow<Canvas>())
        canvas->SetEnabled(isSeen);
}

Routine SealedTentV2::Reveal(std::string message, Ref<SceneObject> car)
{
    SceneObject* cover = tent ? tent->FindChild("SealedCover") : nullptr;
    if (cover) {
        SetSeen(car, false);
        const Vec3 place = cover->LocalPosition(), size = cover->LocalScale();
        const Quat turn = cover->LocalRotation();
        bool isSeen = false;
        for (float time = 0; time < RevealSeconds && tent; time += Clock::GameFrame()) {
            const float part = time / RevealSeconds;
            const float lift = std::sin(std::min(1.0f, time) * std::numbers::pi_v<float> / 2);
            const float shrink = Space::SmoothStep(part);
            cover->SetLocalPosition(place + Vec3(0, 1.6f * lift, -5 * part * part));
            cover->SetLocalRotation(turn * Space::FromEuler({0, 0, -25 * part * part}));
            cover->SetLocalScale(size * (1 - 0.98f * std::min(shrink + 0.45f * (1 - shrink), 1.0f)));
            if (!isSeen && lift > CarShowsFrom)
                SetSeen(car, isSeen = true);
            co_await Wait::Frame();
        }
    }
    SetSeen(car, true);
    if (tent)
        tent->Destroy(); // the next one is whole again
    revealing = false;
    if (Hearthforge::AudioManager::Instance)
        Hearthforge::AudioManager::Instance->Play_MoneySpent();
    if (GameCanvas::Instance)
        GameCanvas::Instance->Show_Warning_Not(message, true);
}

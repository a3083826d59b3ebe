#include "player/furniture/HammerKnock.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "hud/GameCanvas.h"
#include "player/FPSArms.h"
#include "player/FPSHandRotator.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSounds.h"
#include "world/OutlineEffectBuyer.h"

#include <cmath>

KIND(HammerKnock, Component)
{
    FIELD(visual);
    FIELD(firstHitTime);
    FIELD(secondHitTime);
    FIELD(audioFirstKnock);
    FIELD(boardLifetime);
    OPERATION(Knock);
    OPERATION(DropBoard);
    OPERATION(RemoveFallenBoard);
}

using namespace Hearthforge;

static constexpr float SwingEnd = 0.08f;  // seconds after the second blow
static constexpr float ShakeTime = 0.12f; // after each
static constexpr float ShakeHeight = 0.01f;

void HammerKnock::OnCreated()
{
    item = Get<ItemScript>();
}

void HammerKnock::OnDisabled()
{
    if (!knocking)
        return;
    knocking.Stop();
    item->isInteracted = false;
    item->ResetWork();
}

void HammerKnock::Knock()
{
    if (knocking || !item || !item->IsEnabled() || !Object().IsActive())
        return;
    if (FPSArms::IsHandsFull())
        return GameCanvas::Instance->Show_Warning_Not("Throw the trash bag in the bin first!", false);
    FPSHandRotator::Instance->Switch_Hand(Hand_Type::Build);
    knocking = StartRoutine(KnockNow());
}

Routine HammerKnock::KnockNow()
{
    item->isInteracted = true;
    FPSHandRotator::Instance->KnockWithHammer();
    const Vec3 restPlace = visual ? visual->LocalPosition() : Vec3(0);
    bool isHeard = false;
    for (float time = 0; time < secondHitTime + SwingEnd;) {
        time += Clock::GameFrame();
        const int hits = int(time >= firstHitTime) + int(time >= secondHitTime);
        if (!isHeard && time >= firstHitTime - audioFirstKnock) {
            GameAudio::Play(GameAudio::Sounds().hammerKnock);
            isHeard = true;
        }
        item->ShowWork(1 - 0.5f * float(hits));
        if (hits > 0)
            ShakeBoard(restPlace, time - (hits == 1 ? firstHitTime : secondHitTime));
        co_await Wait::Frame();
    }
    if (visual)
        visual->SetLocalPosition(restPlace);
    DropBoard();
    item->ResetWork();
    item->isInteracted = false;
    ItemScript::LetNextFollow();
    item->Interact();
}

void HammerKnock::ShakeBoard(const Vec3& restPlace, float sinceBlow)
{
    if (!visual)
        return;
    const float height =
        sinceBlow < ShakeTime ? ShakeHeight * std::sin(80 * sinceBlow) * (1 - sinceBlow / ShakeTime) : 0;
    visual->SetLocalPosition(restPlace + Space::Up * height);
}

// A copy falls: the board itself belongs to its place.
void HammerKnock::DropBoard()
{
    if (!visual)
        return;
    SceneObject* board = visual->Instantiate(visual->Position(), visual->Rotation());
    board->SetLocalScale(visual->Scale());
    if (OutlineEffectBuyer* glow = board->Get<OutlineEffectBuyer>())
        glow->Destroy();
    board->Add<BoxCollider>();
    Body& body = *board->Add<Body>();
    body.SetMass(2);
    Vec3 way(0);
    if (HeroPlayerScript::Instance) {
        way = HeroPlayerScript::Instance->Object().Position() - board->Position();
        way.y = 0;
        if (glm::length(way) > 0.001f)
            way = glm::normalize(way);
    }
    body.SetVelocity(way * 1.2f + Space::Up * 0.6f);
    Random& chance = Random::Shared();
    const Quat anyway = Space::FromEuler({chance.Between(-90.0f, 90.0f), chance.Between(0.0f, 360.0f), 0});
    body.SetAngularVelocity(anyway * Space::Forward * 4.0f);
    RemoveFallenBoard();
    fallenBoard = board;
    CallLater("RemoveFallenBoard", boardLifetime); // also when the place itself is hidden by then
}

void HammerKnock::RemoveFallenBoard()
{
    if (fallenBoard)
        fallenBoard->Destroy();
}

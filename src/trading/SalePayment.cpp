#include "trading/SalePayment.h"

#include "engine/anim/Animator.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/nav/NavAgent.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "hud/HudPart.h"
#include "player/FPSArms.h"
#include "player/HeroPlayerScript.h"
#include "state/AudioManager.h"
#include "trading/BuyerController.h"
#include "ui/Utils.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSounds.h"

#include <algorithm>

using Hearthforge::AudioManager;
using Hearthforge::BuyerController;
using Hearthforge::FPSArms;
using Hearthforge::HeroPlayerScript;

KIND(SalePayment, Component)
{
    ORDER(2); // the player's arm has been posed by then
    FIELD(pos);
    FIELD(screenTap);
    FIELD(screenApproved);
    FIELD(posAmount);
    FIELD(cards);
    FIELD(cash);
    FIELD(cardChance);
    FIELD(cardInHandPos);
    FIELD(cardInHandEuler);
    FIELD(cashInHandPos);
    FIELD(cashInHandEuler);
    FIELD(thumbFallback);
    FIELD(cardTapLocal);
    FIELD(posHeldPos);
    FIELD(posHeldEuler);
    FIELD(posHiddenPos);
    FIELD(posTapEuler);
    FIELD(posTapGap);
    FIELD(posScreenLocal);
    FIELD(posHandOffset);
    FIELD(posFingerDir);
    FIELD(posPalmDir);
    FIELD(posCurl);
    FIELD(takeFingerDir);
    FIELD(takePalmDir);
    FIELD(takeAbove);
    FIELD(takePalmDepth);
    FIELD(takeRetreatPos);
    FIELD(takeReach);
    FIELD(cashInPlayerHandPos);
    FIELD(cashInPlayerHandEuler);
    FIELD(cashGripCurl);
    FIELD(cardState);
    FIELD(cashState);
    FIELD(idleState);
    FIELD(pullBackTime);
    FIELD(handOverDistance);
    FIELD(reachTime);
}

Ref<SalePayment> SalePayment::instance;

static constexpr float WalkSeconds = 1.5f; // at most
static constexpr float TerminalSeconds = 0.35f;
static constexpr Vec3 NearestPos{-0.32f, -0.4f, 0.25f},
    FarthestPos{0.3f, 0.15f, 0.62f}; // as the camera sees it

static Vec3 Level(const Vec3& way)
{
    return {way.x, 0, way.z};
}

static float PartOf(double start, float duration)
{
    return std::clamp(float(Clock::GameTime() - start) / duration, 0.0f, 1.0f);
}

// --- the scene ---------------------------------------------------------------------------------------------

SalePayment* SalePayment::Instance()
{
    if (!instance)
        if (const SceneObject* made = Content::Template(PrefabPath))
            made->Instantiate();
    return instance.Get();
}

void SalePayment::OnCreated()
{
    instance = this;
    for (const Ref<SceneObject>& prop : cards)
        propScales[prop] = prop->LocalScale();
    if (cash)
        propScales[cash] = cash->LocalScale();
    HideAll();
}

void SalePayment::OnDisabled()
{
    if (running)
        Finish();
}

Routine SalePayment::Pay(Ref<BuyerController> buyer, int32_t price)
{
    SalePayment* scene = Instance();
    if (!scene || scene->running || !buyer)
        co_return;
    scene->StartRoutine(scene->Run(buyer, price));
    co_await Wait::Until([scene = Ref(scene)] { return !scene || !scene->running; });
}

Routine SalePayment::Run(Ref<BuyerController> who, int32_t price)
{
    running = true;
    buyer = who;
    arms = FPSArms::Instance && FPSArms::Instance->Borrow() ? FPSArms::Instance : nullptr;
    const bool paysByCard = Random::Shared().Value() < cardChance && !cards.empty();
    co_await WalkUp();
    if (IsBuyerOk()) {
        if (arms && !IsPlayerNear()) { // he has walked off, and nobody's arm is that long
            arms->Release();
            arms = {};
        }
        buyerPropPos = paysByCard ? cardInHandPos : cashInHandPos;
        buyerPropEuler = paysByCard ? cardInHandEuler : cashInHandEuler;
        if (paysByCard)
            co_await PayByCard(cards[size_t(Random::Shared().Below(int32_t(cards.size())))], price);
        else
            co_await PayInCash();
    }
    Finish();
}

void SalePayment::Finish()
{
    StopAllRoutines();
    HideAll();
    if (arms)
        arms->Release();
    arms = {};
    buyer = {};
    running = false;
}

void SalePayment::HideAll()
{
    HudPart::Show(pos, false);
    for (const auto& [prop, scale] : propScales)
        if (prop) {
            prop->SetLocalScale(scale);
            prop->SetActive(false);
        }
    buyerProp = {};
    playerProp = {};
    posShown = false;
}

bool SalePayment::IsBuyerOk() const
{
    return buyer && buyer->IsActiveAndEnabled();
}

// --- the buyer ---------------------------------------------------------------------------------------------

Routine SalePayment::WalkUp()
{
    const Ref<HeroPlayerScript> player = HeroPlayerScript::Instance;
    const Ref<NavAgent> agent = buyer->Get<NavAgent>();
    if (!player || !agent || !agent->IsOnMesh())
        co_return;
    const auto way = [this, player] {
        return Level(buyer->Object().Position() - player->Object().Position());
    };
    if (glm::length(way()) > handOverDistance + 0.15f) {
        // Whoever goes to a point slows down before it, so he is sent farther than he goes.
        agent->SetStopped(false);
        agent->SetDestination(player->Object().Position() + glm::normalize(way()) * handOverDistance * 0.7f);
        const double deadline = Clock::GameTime() + WalkSeconds;
        co_await Wait::Until([this, player, agent, way, deadline] {
            return !IsBuyerOk() || !player || !agent || Clock::GameTime() >= deadline ||
                   glm::length(way()) <= handOverDistance + 0.05f;
        });
        if (!IsBuyerOk() || !agent)
            co_return;
        agent->SetStopped(true);
        agent->ClearVelocity();
    }
    const double start = Clock::GameTime();
    while (IsBuyerOk() && Clock::GameTime() < start + 0.3) {
        buyer->FacePlayer(10);
        co_await Wait::Frame();
    }
}

bool SalePayment::IsPlayerNear() const
{
    const HeroPlayerScript* player = HeroPlayerScript::Instance.Get();
    return player &&
           glm::distance(player->Object().Position(), buyer->Object().Position()) < 2 * handOverDistance;
}

void SalePayment::BeginReach(const Ref<SceneObject>& prop, std::string state)
{
    buyerProp = prop;
    prop->SetActive(true);
    StartRoutine(Grow(prop, 0.2f));
    if (Animator* body = buyer->Body())
        body->CrossFade(state, 0.2f);
}

// --- by card -----------------------------------------------------------------------------------------------

Routine SalePayment::PayByCard(Ref<SceneObject> card, int32_t price)
{
    HudPart::Write(posAmount, "<sprite=0> " + Utils::FormatPrice(price, false));
    HudPart::Show(screenTap, true);
    HudPart::Show(screenApproved, false);
    if (arms) {
        posShown = true;
        HoldTerminal(posHiddenPos, posHeldEuler);
        HudPart::Show(pos, true);
        co_await MoveTerminal(posHeldPos, posHeldEuler, TerminalSeconds);
        co_await PresentTerminal();
    }
    if (!IsBuyerOk())
        co_return;
    BeginReach(card, cardState);
    co_await FollowCard(card);
    if (!IsBuyerOk())
        co_return;

    GameAudio::Play(GameAudio::Sounds().posTap);
    co_await HoldUnderCard(card, 0.35f);
    HudPart::Show(screenTap, false);
    HudPart::Show(screenApproved, true);
    GameAudio::Play(GameAudio::Sounds().posApproved);
    if (posShown)
        co_await HoldUnderCard(card, 0.1f);

    StartRoutine(PullCardBack(card));
    if (posShown) {
        co_await MoveTerminal(posHeldPos, posHeldEuler, 0.3f);
        co_await Wait::Seconds(0.35f);
        co_await MoveTerminal(posHiddenPos, posHeldEuler, TerminalSeconds);
    } else
        co_await Wait::Seconds(0.6f);
    co_await Wait::Until([card] { return !card || !card->IsActiveItself(); });
}

// The hand keeps its place on the terminal.
void SalePayment::HoldTerminal(const Vec3& position, const Vec3& euler)
{
    posCam = position;
    posEulerCur = euler;
    const Quat turn = Space::FromEuler(euler) * glm::inverse(Space::FromEuler(posHeldEuler));
    if (arms)
        arms->SetPose(position + turn * posHandOffset, turn * posFingerDir, turn * posPalmDir, posCurl);
}

Routine SalePayment::MoveTerminal(Vec3 toPos, Vec3 toEuler, float duration)
{
    const Vec3 fromPos = posCam, fromEuler = posEulerCur;
    const double start = Clock::GameTime();
    for (float part = 0; part < 1;) {
        co_await Wait::Frame();
        part = PartOf(start, duration);
        const float eased = Space::SmoothStep(part);
        HoldTerminal(glm::mix(fromPos, toPos, eased), glm::mix(fromEuler, toEuler, eased));
    }
}

// To where the card will be.
Routine SalePayment::PresentTerminal()
{
    const Vec3 fromPos = posCam, fromEuler = posEulerCur;
    const double start = Clock::GameTime();
    for (float part = 0; part < 1 && IsBuyerOk();) {
        co_await Wait::Frame();
        part = PartOf(start, TerminalSeconds);
        const float eased = Space::SmoothStep(part);
        if (IsBuyerOk())
            HoldTerminal(glm::mix(fromPos, PosUnderPoint(CardTapPoint()), eased),
                         glm::mix(fromEuler, posTapEuler, eased));
    }
}

Routine SalePayment::FollowCard(Ref<SceneObject> card)
{
    const double start = Clock::GameTime();
    for (float part = 0; part < 1 && IsBuyerOk();) {
        co_await Wait::Frame();
        part = PartOf(start, reachTime);
        if (posShown && IsBuyerOk())
            HoldTerminal(glm::mix(PosUnderPoint(CardTapPoint()), PosUnderPoint(card->Position()),
                                  Space::SmoothStep(2 * part - 1)),
                         posTapEuler);
    }
}

Routine SalePayment::HoldUnderCard(Ref<SceneObject> card, float seconds)
{
    const double start = Clock::GameTime();
    while (IsBuyerOk() && Clock::GameTime() < start + seconds) {
        if (posShown)
            HoldTerminal(PosUnderPoint(card->Position()), posTapEuler);
        co_await Wait::Frame();
    }
}

Routine SalePayment::PullCardBack(Ref<SceneObject> card)
{
    if (Animator* body = IsBuyerOk() ? buyer->Body() : nullptr)
        body->CrossFade(idleState, pullBackTime);
    co_await Wait::Seconds(pullBackTime * 0.8f);
    co_await Shrink(card, 0.15f);
    buyerProp = {};
}

Vec3 SalePayment::CardTapPoint() const
{
    return buyer->Object().PointToWorld(cardTapLocal);
}

Vec3 SalePayment::PosUnderPoint(const Vec3& point) const
{
    const SceneObject* eyes = Eyes();
    if (!eyes || !pos)
        return posCam;
    const Quat turned = eyes->Rotation() * Space::FromEuler(posTapEuler);
    const Vec3 screen = turned * (posScreenLocal * pos->LocalScale());
    const Vec3 back = turned * Vec3(0, 0, -1);
    // The player may walk off or look elsewhere: the terminal stays in his hand.
    return glm::clamp(eyes->PointToLocal(point - back * posTapGap - screen), NearestPos, FarthestPos);
}

// --- in cash -----------------------------------------------------------------------------------------------

Routine SalePayment::PayInCash()
{
    BeginReach(cash, cashState);
    co_await Wait::Seconds(reachTime * 0.85f);
    if (!IsBuyerOk())
        co_return;
    const SceneObject* eyes = Eyes();
    if (!arms || !eyes || !IsPlayerNear()) {
        co_await Wait::Seconds(0.4f);
        if (AudioManager::Instance)
            AudioManager::Instance->Play_Item_Grab();
        co_await Shrink(cash, 0.15f);
        co_return;
    }

    Vec3 aim = eyes->PointToLocal(cash->Position()) + takeAbove;
    aim *= std::min(1.0f, takeReach / glm::length(aim));
    aim.z = std::max(aim.z, 0.3f);
    const Vec3 wrist = aim - glm::normalize(takeFingerDir) * takePalmDepth;
    co_await arms->MoveHand(wrist + Vec3(0, 0.06f, -0.04f), takeFingerDir, takePalmDir, -0.1f, 0.3f);
    co_await arms->MoveHand(wrist, takeFingerDir, takePalmDir, 0, 0.15f);
    co_await Grip(wrist);

    playerProp = cash;
    if (AudioManager::Instance)
        AudioManager::Instance->Play_Item_Grab();
    if (Animator* body = IsBuyerOk() ? buyer->Body() : nullptr)
        body->CrossFade(idleState, pullBackTime);
    co_await Wait::Seconds(0.2f);
    co_await arms->MoveHand(takeRetreatPos, takeFingerDir, takePalmDir, cashGripCurl, 0.3f);
    co_await arms->MoveHand(arms->hiddenHandPos, takeFingerDir, takePalmDir, cashGripCurl, 0.25f);
}

// The notes go from one hand into the other.
Routine SalePayment::Grip(Vec3 wrist)
{
    buyerProp = {};
    const Vec3 fromPosition = cash->Position();
    const Quat fromRotation = cash->Rotation();
    const double start = Clock::GameTime();
    for (float part = 0; part < 1;) {
        co_await Wait::Frame();
        part = PartOf(start, 0.18f);
        const float eased = Space::SmoothStep(part);
        arms->SetPose(wrist, takeFingerDir, takePalmDir, eased * cashGripCurl);
        const Pose held = PlayerHoldPose();
        cash->SetPositionAndRotation(glm::mix(fromPosition, held.position, eased),
                                     glm::slerp(fromRotation, held.rotation, eased));
    }
}

Pose SalePayment::PlayerHoldPose() const
{
    const Quat hand = Space::LookAlong(arms->FingerDirection(), arms->PalmDirection());
    return {arms->handRoot->Position() + hand * cashInPlayerHandPos,
            hand * Space::FromEuler(cashInPlayerHandEuler)};
}

// --- each frame, after everybody has moved -----------------------------------------------------------------

SceneObject* SalePayment::Eyes() const
{
    if (arms && arms->cameraTransform)
        return arms->cameraTransform.Get();
    const Camera* camera = Camera::Main();
    return camera ? &camera->Object() : nullptr;
}

void SalePayment::OnLateFrame()
{
    if (!running)
        return;
    if (IsBuyerOk()) {
        buyer->FacePlayer(4);
        if (buyerProp) {
            const Pose held =
                PinchPose(buyer->Body(), buyer->Object(), thumbFallback, buyerPropPos, buyerPropEuler);
            buyerProp->SetPositionAndRotation(held.position, held.rotation);
        }
    }
    if (const SceneObject* eyes = Eyes(); posShown && eyes)
        pos->SetPositionAndRotation(eyes->PointToWorld(posCam),
                                    eyes->Rotation() * Space::FromEuler(posEulerCur));
    if (playerProp && arms) {
        const Pose held = PlayerHoldPose();
        playerProp->SetPositionAndRotation(held.position, held.rotation);
    }
}

// --- what hands hold ---------------------------------------------------------------------------------------

Routine SalePayment::Grow(Ref<SceneObject> prop, float duration)
{
    const double start = Clock::GameTime();
    for (float part = 0; part < 1 && prop; part = PartOf(start, duration)) {
        prop->SetLocalScale(propScales[prop] * (0.2f + 0.8f * Space::SmoothStep(part)));
        co_await Wait::Frame();
    }
    if (prop)
        prop->SetLocalScale(propScales[prop]);
}

Routine SalePayment::Shrink(Ref<SceneObject> prop, float duration)
{
    const double start = Clock::GameTime();
    for (float part = 0; part < 1 && prop; part = PartOf(start, duration)) {
        prop->SetLocalScale(propScales[prop] * (1 - part));
        co_await Wait::Frame();
    }
    if (!prop)
        co_return;
    prop->SetActive(false);
    prop->SetLocalScale(propScales[prop]);
}

static Vec3 Perpendicular(const Vec3& up, const Vec3& forward)
{
    return up - forward * glm::dot(up, forward);
}

Pose SalePayment::PinchPose(Animator* body, const SceneObject& person, const Vec3& thumbFallback,
                            const Vec3& localPos, const Vec3& localEuler)
{
    const auto bone = [body](BodyPart part) { return body ? body->Bone(part) : nullptr; };
    const SceneObject* hand = bone(BodyPart::RightHand);
    if (!hand)
        return {person.Position(), person.Rotation()};
    const SceneObject* index = bone(BodyPart::RightIndexProximal);
    const SceneObject* middle = bone(BodyPart::RightMiddleProximal);
    const SceneObject* ring = bone(BodyPart::RightRingProximal);
    const SceneObject* little = bone(BodyPart::RightLittleProximal);
    const SceneObject* thumbTip = bone(BodyPart::RightThumbDistal);
    const SceneObject* indexTip = bone(BodyPart::RightIndexIntermediate);

    const SceneObject* knuckle = middle ? middle : index ? index : ring;
    const Vec3 knuckles = knuckle ? knuckle->Position() : hand->Position() + person.Forward() * 0.08f;
    const Vec3 forward = glm::normalize(knuckles - hand->Position());

    const SceneObject* outer = little ? little : ring;
    const bool hasWidth = index && outer && index->Position() != outer->Position();
    Vec3 up = Perpendicular(
        hasWidth ? index->Position() - outer->Position() : person.DirectionToWorld(thumbFallback), forward);
    if (glm::dot(up, up) < 0.0001f)
        up = Perpendicular(person.Up(), forward);

    const Quat held = Space::LookAlong(forward, glm::normalize(up));
    const Vec3 pinch = thumbTip && indexTip ? (thumbTip->Position() + indexTip->Position()) * 0.5f
                                            : knuckles + held * Vec3(0, 0.02f, 0.02f);
    return {pinch + held * localPos, held * Space::FromEuler(localEuler)};
}

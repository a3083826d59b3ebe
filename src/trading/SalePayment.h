// The moment in which a buyer pays: by card, at the terminal in the player's hand, or in cash into that hand.
//
// It only shows it: the money was counted when the car was sold. One such scene runs at a time, and however
// it ends, all that it shows is gone afterwards.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <map>
#include <string>
#include <vector>

class Animator;
class Label;
class NavAgent;

namespace Hearthforge {
class BuyerController;
class FPSArms;
}

class SalePayment final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr const char* PrefabPath = "payment/SalePayment";

    static SalePayment* Instance(); // made at the first need; none without its template
    static Routine Pay(Ref<Hearthforge::BuyerController> buyer, int32_t price); // ends when he has paid

    // Where something is that a person holds between thumb and forefinger of the right hand: so far off the
    // fingertips, and turned like that. Where the hand's bones don't tell, `thumbFallback` is its upper side.
    static Pose PinchPose(Animator* body, const SceneObject& person, const Vec3& thumbFallback,
                          const Vec3& localPos, const Vec3& localEuler);

    Ref<SceneObject> pos;                       // the terminal
    Ref<SceneObject> screenTap, screenApproved; // what its screen shows
    Ref<Label> posAmount;
    std::vector<Ref<SceneObject>> cards;
    Ref<SceneObject> cash;

    float cardChance = 0.5f;
    Vec3 cardInHandPos{0, 0, 0.035f}, cardInHandEuler{90, 270, 0};
    Vec3 cashInHandPos{0, 0, 0.06f}, cashInHandEuler{90, 270, 0};
    Vec3 thumbFallback{0.13f, 0.94f, 0.31f};
    Vec3 cardTapLocal{0.055f, 1.41f, 0.62f}; // before the buyer: where he will hold the card

    // Of the terminal, as the camera sees it.
    Vec3 posHeldPos{0.07f, -0.13f, 0.36f}, posHeldEuler{15, -8, 0};
    Vec3 posHiddenPos{0.2f, -0.6f, 0.3f};
    Vec3 posTapEuler{60, -8, 0}; // with its screen to the card
    float posTapGap = 0.02f;
    Vec3 posScreenLocal{0, 0.05f, -0.0147f}; // the screen's middle on it

    // Of the player's hand: on the terminal, and when it takes notes.
    Vec3 posHandOffset{0.05f, -0.095f, 0.025f}, posFingerDir{-0.35f, 1, 0.2f}, posPalmDir{-1, 0, 0.3f};
    float posCurl = 0.6f;
    Vec3 takeFingerDir{-0.15f, -0.3f, 1}, takePalmDir{0, -1, -0.25f};
    Vec3 takeAbove{0, 0.035f, 0};
    float takePalmDepth = 0.075f; // from the wrist to where it grips
    Vec3 takeRetreatPos{0.16f, -0.32f, 0.32f};
    float takeReach = 0.65f;
    Vec3 cashInPlayerHandPos{0, 0.025f, 0.08f}, cashInPlayerHandEuler{270, 0, 0};
    float cashGripCurl = 0.45f;

    std::string cardState = "PayCard", cashState = "PayCash", idleState = "Idle Walk Run Blend";
    float pullBackTime = 0.4f;
    float handOverDistance = 1.05f; // where he stops before the player
    float reachTime = 0.8f;

protected:
    void OnCreated() override;
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    Routine Run(Ref<Hearthforge::BuyerController> who, int32_t price);
    Routine WalkUp();
    Routine PayByCard(Ref<SceneObject> card, int32_t price);
    Routine PayInCash();
    void Finish();
    void HideAll();

    bool IsBuyerOk() const;
    bool IsPlayerNear() const;
    void BeginReach(const Ref<SceneObject>& prop, std::string state);

    // The terminal
    void HoldTerminal(const Vec3& position, const Vec3& euler);
    Routine MoveTerminal(Vec3 toPos, Vec3 toEuler, float duration);
    Routine PresentTerminal();
    Routine FollowCard(Ref<SceneObject> card);
    Routine HoldUnderCard(Ref<SceneObject> card, float seconds);
    Routine PullCardBack(Ref<SceneObject> card);
    Vec3 CardTapPoint() const;
    Vec3 PosUnderPoint(const Vec3& point) const;

    Routine Grip(Vec3 wrist);
    Pose PlayerHoldPose() const;
    SceneObject* Eyes() const;

    Routine Grow(Ref<SceneObject> prop, float duration);
    Routine Shrink(Ref<SceneObject> prop, float duration);

    static Ref<SalePayment> instance;

    bool running = false;
    Ref<Hearthforge::BuyerController> buyer;
    Ref<Hearthforge::FPSArms> arms; // none: the hand is needed elsewhere
    Ref<SceneObject> buyerProp;     // in his hand
    Vec3 buyerPropPos{0}, buyerPropEuler{0};
    Ref<SceneObject> playerProp; // in the player's
    bool posShown = false;
    Vec3 posCam{0}, posEulerCur{0};
    std::map<Ref<SceneObject>, Vec3, RefOrder> propScales;
};

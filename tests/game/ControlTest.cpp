// Small parts of the interface, as a player meets them.
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/device/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DriverHands.h"
#include "packages/vehicle/DrivingPedal.h"
#include "play/Play.h"
#include "ui/FadeImageAutoHide.h"
#include "ui/HideInSeconds.h"
#include "ui/PinchScrollDetection.h"
#include "ui/PressScale.h"
#include "ui/QorUIHelper.h"
#include "ui/SafeAreaFitter.h"
#include "ui/UIFlyIn.h"
#include "ui/UiPulseScale.h"
#include "ui/menus/TravelCard.h"
#include "ui/panels/OfferPopupIntro.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

constexpr float PausedScale = 0.000001f;

class SmallControls : public testing::Test {
protected:
    SmallControls()
    {
        canvas = SceneObject::Create("Sheet");
        canvas->Add<Rectangle>();
        canvas->Add<Canvas>();
    }
    SceneObject* Make(const char* part) const { return Content::Template(part)->Instantiate(canvas); }
    Rectangle* MakeArea(const char* name) const
    {
        return SceneObject::Create(name, canvas)->Add<Rectangle>();
    }

    Play play{"LoadScreen"};
    SceneObject* canvas;
};

}

TEST_F(SmallControls, KeepOutOfCutOuts)
{
    using Constraint = SafeAreaFitter::Constraint;
    using Horizontal = SafeAreaFitter::HorizontalConstraint;
    using Vertical = SafeAreaFitter::VerticalConstraint;
    const Vec2 screen = SafeAreaFitter::GetResolution();
    const auto pixels = [](float part, float whole) { return int(std::lround(part * whole)); };
    // 5 % on the left, 10 % above, 2.5 % on the right and below.
    const Screen::Margins hidden{pixels(0.05f, screen.x), pixels(0.025f, screen.y), pixels(0.025f, screen.x),
                                 pixels(0.1f, screen.y)};
    const struct {
        Constraint type;
        Horizontal across;
        Vertical upright;
        Vec2 min, max;
    } cases[] = {
        {Constraint::NONE, Horizontal::LEFT_AND_RIGHT, Vertical::TOP_AND_BOTTOM, {0, 0}, {1, 1}},
        {Constraint::SNAP,
         Horizontal::LEFT_AND_RIGHT,
         Vertical::TOP_AND_BOTTOM,
         {0.05f, 0.025f},
         {0.975f, 0.9f}},
        {Constraint::SNAP, Horizontal::LEFT, Vertical::TOP, {0.05f, 0}, {1, 0.9f}},
        {Constraint::PUSH, Horizontal::LEFT, Vertical::TOP, {0.05f, -0.1f}, {1.05f, 0.9f}},
        {Constraint::PUSH, Horizontal::RIGHT, Vertical::BOTTOM, {-0.025f, 0.025f}, {0.975f, 1.025f}},
        {Constraint::ENLARGE, Horizontal::LEFT, Vertical::TOP, {0, -0.1f}, {1.05f, 1}},
        {Constraint::ENLARGE, Horizontal::RIGHT, Vertical::BOTTOM, {-0.025f, 0}, {1, 1.025f}},
    };
    for (const auto& each : cases) {
        Screen::SetHidden({});
        Rectangle* area = MakeArea("panel");
        area->Stretch();
        area->Object().SetActive(false);
        auto* fitter = area->Object().Add<SafeAreaFitter>();
        fitter->m_HorizontalConstraintType = fitter->m_VerticalConstraintType = each.type;
        fitter->m_HorizontalConstraint = each.across;
        fitter->m_VerticalConstraint = each.upright;
        area->Object().SetActive(true);
        EXPECT_EQ(area->AnchorMax(), Vec2(1));
        Screen::SetHidden(hidden); // the player turns the device
        play.RunFor(0.05f);
        const std::string name = "case " + std::to_string(&each - cases);
        for (int axis = 0; axis < 2; ++axis) {
            EXPECT_NEAR(area->AnchorMin()[axis], each.min[axis], 0.001f) << name;
            EXPECT_NEAR(area->AnchorMax()[axis], each.max[axis], 0.001f) << name;
        }
        fitter->Restore();
        EXPECT_EQ(area->AnchorMin(), Vec2(0));
    }
    Screen::SetHidden({});
}

TEST_F(SmallControls, AFadeEndsInAPauseAndWithoutItsPanel)
{
    Clock::SetScale(PausedScale);
    auto* owner = canvas->Add<UiPulseScale>();
    SceneObject* panel = &MakeArea("panel")->Object();
    int ended = 0;
    const auto end = [&ended] { ++ended; };
    owner->StartRoutine(QorUIHelper::FadeOutAndHide(panel, end, true, 5, 0));
    play.RunFor(0.1f);
    EXPECT_TRUE(panel->IsActive());
    play.RunFor(0.4f);
    EXPECT_FALSE(panel->IsActive());
    owner->StartRoutine(QorUIHelper::FadeInAndShow(panel, end, true, 5, 0));
    play.RunFor(0.5f);
    EXPECT_EQ(panel->Get<CanvasGroup>()->Alpha(), 1);
    EXPECT_TRUE(panel->IsActive() && CanvasGroup::Of(*panel).interactable);
    owner->StartRoutine(QorUIHelper::FadeOutAndHide(panel, end, true, 5, 0));
    play.RunFor(0.1f);
    panel->Destroy();
    play.RunFor(0.5f);
    EXPECT_EQ(ended, 3);
}

TEST_F(SmallControls, SomeMoveInAPauseAndSomeWait)
{
    auto* pulse = MakeArea("pulse")->Object().Add<UiPulseScale>();
    Rectangle* flying = MakeArea("flying");
    flying->Object().Add<UIFlyIn>();
    SceneObject* brief = &MakeArea("brief")->Object();
    brief->Add<HideInSeconds>();
    SceneObject* flash = &MakeArea("flash")->Object();
    auto* picture = flash->Add<Picture>();
    flash->Add<FadeImageAutoHide>();

    Clock::SetScale(PausedScale);
    play.RunFor(0.6f);
    EXPECT_NEAR(pulse->Object().LocalScale().x, 1.3f, 0.02f);
    play.RunFor(3);
    EXPECT_NEAR(flying->Position().x, -1000, 1);
    EXPECT_TRUE(brief->IsActive() && picture->IsEnabled());

    Clock::SetScale(1);
    play.RunFor(1);
    EXPECT_EQ(flying->Position(), Vec2(0));
    EXPECT_TRUE(brief->IsActive() && picture->IsEnabled());
    play.RunFor(1.2f);
    EXPECT_FALSE(brief->IsActive() || picture->IsEnabled());
    EXPECT_TRUE(flash->IsActive());
}

TEST_F(SmallControls, AnOfferOpensBeforeItCloses)
{
    SceneObject* offer = Make("look/offer");
    const auto intro = offer->Get<OfferPopupIntro>();
    std::vector<int> starts;
    for (const OfferPopupIntro::Item& item : intro->Items())
        starts.push_back(int(std::lround(item.start * 100)));
    EXPECT_THAT(starts, testing::ElementsAre(22, 28, 34, 40, 54)); // a title, a row of three, the button

    play.RunFor(1.25f);
    EXPECT_FALSE(play.Press("Close"));
    play.RunFor(0.2f);
    int closed = 0;
    Find::Object("Close")->Get<Button>()->onClick.Add([&closed] { ++closed; });
    ASSERT_TRUE(play.Press("Close"));
    EXPECT_FALSE(play.Press("Close"));
    EXPECT_TRUE(offer->IsActive());
    play.RunFor(0.2f);
    EXPECT_FALSE(offer->IsActive());
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(Find::Object("Card", true)->LocalScale(), Vec3(1));
}

TEST_F(SmallControls, FollowTwoFingers)
{
    SceneObject* object = &MakeArea("map")->Object();
    object->Add<PinchScrollDetection>();
    float sum = 0;
    int calls = 0;
    const ListenerId listener = PinchScrollDetection::OnPinch.Add([&](float value) {
        sum += value;
        ++calls;
    });
    const auto touch = [this](int64_t finger, Touch::Phase phase, float x) {
        Input::FeedTouch(finger, phase, {x, 100});
        play.RunFor(0.01f);
    };
    touch(1, Touch::Phase::Began, 100);
    touch(2, Touch::Phase::Began, 300);
    touch(2, Touch::Phase::Held, 290);
    EXPECT_EQ(sum, 0); // the first one only measures
    EXPECT_EQ(calls, 1);
    touch(2, Touch::Phase::Held, 190);
    EXPECT_FLOAT_EQ(sum, 1);
    touch(1, Touch::Phase::Ended, 100);
    touch(2, Touch::Phase::Held, 400);
    EXPECT_EQ(calls, 2);
    touch(2, Touch::Phase::Ended, 400);

    touch(3, Touch::Phase::Began, 100);
    object->SetActive(false);
    touch(3, Touch::Phase::Ended, 100); // unseen
    object->SetActive(true);
    touch(4, Touch::Phase::Began, 100);
    touch(5, Touch::Phase::Began, 300);
    touch(5, Touch::Phase::Held, 200);
    EXPECT_EQ(calls, 3);

    object->Destroy();
    Input::FeedWheel(1);
    play.RunFor(0.05f);
    EXPECT_EQ(calls, 3);
    PinchScrollDetection::OnPinch.Remove(listener);
}

TEST_F(SmallControls, AButtonComesBackWhenTheFingerSlidesOff)
{
    SceneObject* button = Make("parts/horn_button");
    play.RunFor(0.05f);
    Input::FeedMouse(Canvas::ScreenSize() / 2.0f, Vec2(0));
    play.RunFor(0.05f);
    Input::FeedKey(Key::MouseLeft, true);
    play.RunFor(0.5f);
    EXPECT_NEAR(button->LocalScale().x, 0.93f, 0.001f);
    Input::FeedMouse({1, 1}, Vec2(0));
    play.RunFor(0.5f);
    EXPECT_EQ(button->LocalScale().x, 1);
    Input::FeedKey(Key::MouseLeft, false);
}

TEST_F(SmallControls, AThumbSteersBackWithoutLifting)
{
    const Vec2 left = Canvas::ScreenSize() * Vec2(0.2f, 0.5f), right = Canvas::ScreenSize() * Vec2(0.5f),
               beside = Canvas::ScreenSize() * Vec2(0.9f, 0.5f);
    for (const PedalType type : {PedalType::Left, PedalType::Right}) {
        Rectangle* arrow = MakeArea("arrow");
        arrow->SetAnchor({type == PedalType::Left ? 0.2f : 0.5f, 0.5f});
        arrow->Object().Add<Picture>();
        arrow->Object().Add<DrivingPedal>()->type = type;
    }
    play.RunFor(0.05f);
    const auto steering = [this](Touch::Phase phase, const Vec2& place) {
        Input::FeedTouch(1, phase, place);
        play.RunFor(2);
        return DriverHands::Now().steering;
    };
    EXPECT_LT(steering(Touch::Phase::Began, left), 0);
    EXPECT_GT(steering(Touch::Phase::Held, right), 0);
    EXPECT_GT(steering(Touch::Phase::Held, beside), 0) << "a thumb strays";
    EXPECT_EQ(steering(Touch::Phase::Ended, beside), 0);
}

TEST_F(SmallControls, TheRedLineBeginsWhereTheEngineEnds)
{
    const auto line = Make("parts/rev_counter")->FindChild("Red line")->Get<Picture>();
    auto* car = SceneObject::Create("car")->Add<CarController>();
    CarController::ActivePlayerCar = car;
    for (const auto& [rpm, fill] : {std::pair(7000.0f, 0.1866f), {9000.0f, 0.02f}, {12000.0f, 0.02f}}) {
        car->maxEngineRPM = rpm;
        play.RunFor(0.05f);
        EXPECT_NEAR(line->FillAmount(), fill, 0.0001f);
    }
}

TEST_F(SmallControls, TheBusArrivesWithTheTown)
{
    Rectangle* dark = MakeArea("blink");
    dark->Stretch();
    auto* blink = dark->Object().Add<Picture>();
    SceneObject* object = Content::Template("parts/travel_card")->Instantiate(&dark->Object());
    const auto card = object->Get<TravelCard>();
    card->blink = blink;
    play.RunFor(0.1f);
    EXPECT_FALSE(object->IsActive()); // nobody travels

    Clock::SetScale(PausedScale);
    card->Begin("Mill Lane");
    EXPECT_EQ(card->header->Text(), "TRAVELLING TO");
    EXPECT_EQ(card->destination->Text(), "MILL LANE");
    play.RunFor(15);
    const float way = card->track->Size().x;
    EXPECT_GT(card->bus->Position().x, 0.85f * way);
    EXPECT_LT(card->bus->Position().x, 0.9f * way);
    card->Finish();
    play.RunFor(0.5f);
    EXPECT_FLOAT_EQ(card->bus->Position().x, way);
    EXPECT_FLOAT_EQ(card->travelled->Size().x, way);
    EXPECT_TRUE(object->IsActive());
    blink->SetAlpha(0);
    play.RunFor(0.1f);
    EXPECT_FALSE(object->IsActive());

    std::string last;
    for (int i = 0; i < 30; ++i) {
        card->Begin("");
        EXPECT_THAT(card->tip->Text(), HasSubstr("TIP: "));
        EXPECT_NE(card->tip->Text(), last);
        last = card->tip->Text();
    }
    EXPECT_FALSE(card->destination->Object().IsActive());
    card->tipTerms = {"TRAVEL_Tip_Unwritten"};
    card->tipFallbacks.clear();
    card->Begin("");
    EXPECT_EQ(card->tip->Text(), "TIP: ");
}

TEST_F(SmallControls, ADraggedKnobThrowsSparkles)
{
    SceneObject* slider = Make("parts/sparkle_slider");
    const SceneObject* layer = slider->FindChild("Sparkles");
    const auto alive = [layer] {
        int count = 0;
        for (size_t i = 0; i < layer->ChildCount(); ++i)
            count += layer->Child(i)->IsActive();
        return count;
    };
    play.RunFor(0.05f);
    const Vec2 middle = Canvas::ScreenSize() / 2.0f;
    Input::FeedMouse(middle, Vec2(0));
    Input::FeedKey(Key::MouseLeft, true);
    play.RunFor(0.04f);
    EXPECT_EQ(alive(), 6);
    const float unit = canvas->Get<Canvas>()->Scale();
    Input::FeedMouse(middle + Vec2(100 * unit, 0), Vec2(0));
    play.RunFor(0.04f);
    EXPECT_NEAR(alive(), 6 + 8, 1);
    Input::FeedMouse(middle + Vec2(-200 * unit, 0), Vec2(0));
    play.RunFor(0.04f);
    EXPECT_EQ(alive(), 28); // there are no more
    Input::FeedKey(Key::MouseLeft, false);
    play.RunFor(1);
    EXPECT_EQ(alive(), 0);
}

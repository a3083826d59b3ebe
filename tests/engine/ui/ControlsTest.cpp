// Controls as a player uses them: pressed, dragged, scrolled and typed into.
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/device/OffscreenContext.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ColorWheel.h"
#include "engine/ui/ElementClipPlayer.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"

#include <gtest/gtest.h>

namespace {

class Controls : public testing::Test {
protected:
    Controls()
    {
        canvas = SceneObject::Create("canvas");
        canvas->Add<Rectangle>();
        canvas->Add<Canvas>();
    }

    SceneObject* Make(SceneObject* parent, const Vec2& lowerLeft, const Vec2& size)
    {
        SceneObject* object = SceneObject::Create("element", parent);
        auto* rectangle = object->Add<Rectangle>();
        rectangle->SetAnchor({0, 0});
        rectangle->SetPivot({0, 0});
        rectangle->SetPosition(lowerLeft);
        rectangle->SetSizeDelta(size);
        object->Add<Picture>();
        return object;
    }

    static void Press(const Vec2& from, const Vec2& to)
    {
        Input::FeedMouse(from, {0, 0});
        Loop::RunFrame(0.02);
        Input::FeedKey(Key::MouseLeft, true);
        Loop::RunFrame(0.02);
        for (const float part : {0.5f, 1.0f}) {
            Input::FeedMouse(glm::mix(from, to, part), {0, 0});
            Loop::RunFrame(0.02);
        }
        Input::FeedKey(Key::MouseLeft, false);
        Loop::RunFrame(0.02);
    }
    static void Click(const Vec2& place) { Press(place, place); }
    static void Tap(const Vec2& place)
    {
        for (const auto phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
            Input::FeedTouch(7, phase, place);
            Loop::RunFrame(0.02);
        }
        Loop::RunFrame(0.02);
    }

    SceneObject* canvas;
};

}

TEST_F(Controls, AButtonWorksOnlyWhileItCanBeUsed)
{
    auto* button = Make(canvas, {100, 100}, {200, 100})->Add<Button>();
    int clicks = 0;
    button->onClick.Add([&] { ++clicks; });
    Click({150, 150});
    EXPECT_EQ(clicks, 1);
    button->SetInteractable(false);
    Click({150, 150});
    button->SetInteractable(true);
    canvas->Add<CanvasGroup>()->interactable = false;
    Click({150, 150});
    button->Press();
    EXPECT_EQ(clicks, 1);
}

TEST_F(Controls, ACopyOfADisabledButtonShowsAllOfItselfAgain)
{
    SceneObject* original = Make(canvas, {100, 100}, {200, 100});
    SceneObject* lip = Make(original, {0, 0}, {200, 10});
    auto* button = original->Add<Button>();
    button->hiddenWhenDisabled = {lip};
    const Color dark{0, 0, 0, 1}, pale{0.5f, 0.5f, 0.5f, 1}, gold{1, 1, 0, 1};
    button->ink = dark;
    button->otherInk = pale;
    for (const Color& color : {dark, gold, dark})
        Make(original, {0, 0}, {200, 10})->Add<Label>()->SetColor(color);
    const auto inks = [](const SceneObject& object) {
        std::vector<Color> found;
        for (const Label* text : object.GetAllBelow<Label>())
            found.push_back(text->GetColor());
        return found;
    };
    button->SetInteractable(false);
    Loop::RunFrame(0.02);
    ASSERT_FALSE(lip->IsActive());
    EXPECT_EQ(inks(*original), (std::vector{pale, gold, pale})) << "the price, too";
    SceneObject* copy = original->Instantiate(canvas);
    copy->Get<Button>()->SetInteractable(true);
    Loop::RunFrame(0.02);
    EXPECT_TRUE(copy->Child(0)->IsActive());
    EXPECT_EQ(inks(*copy), (std::vector{dark, gold, dark}));
}

TEST_F(Controls, AFingerLeavesNothingLitOrFocused)
{
    auto* button = Make(canvas, {100, 100}, {200, 100})->Add<Button>();
    auto* field = Make(canvas, {100, 300}, {200, 100})->Add<TextField>();
    Tap({150, 150});
    EXPECT_EQ(button->GetState(), Selectable::State::Normal);
    Tap({150, 350});
    EXPECT_TRUE(field->IsFocused());
    Tap({150, 150});
    EXPECT_FALSE(field->IsFocused());
}

TEST_F(Controls, AStickHiddenUnderTheThumbReturnsToItsPlace)
{
    SceneObject* area = Make(canvas, {0, 0}, {600, 600});
    const auto ring = Make(area, {100, 100}, {200, 200})->Get<Rectangle>();
    area->Add<Joystick>()->ring = ring;
    area->SetActive(false); // the stick learns its place when it is shown
    area->SetActive(true);
    Input::FeedTouch(7, Touch::Phase::Began, {400, 400});
    Loop::RunFrame(0.02);
    ASSERT_NE(ring->Position(), Vec2(100));
    area->SetActive(false);
    Input::FeedTouch(7, Touch::Phase::Ended, {400, 400});
    Loop::RunFrame(0.02);
    area->SetActive(true);
    EXPECT_EQ(ring->Position(), Vec2(100));
}

TEST_F(Controls, AStickTakesTheThumbThatCameDownOnWhatCoveredIt)
{
    SceneObject* area = Make(canvas, {0, 0}, {600, 600});
    const Joystick* stick = area->Add<Joystick>();
    area->Get<Joystick>()->ring = Make(area, {100, 100}, {200, 200})->Get<Rectangle>();
    SceneObject* panel = Make(canvas, {0, 0}, {900, 900});
    panel->Add<Button>();
    Input::FeedTouch(7, Touch::Phase::Began, {400, 400});
    Loop::RunFrame(0.02);
    Input::FeedTouch(7, Touch::Phase::Held, {400, 300});
    Loop::RunFrame(0.02);
    EXPECT_EQ(stick->Value(), Vec2(0));
    panel->SetActive(false);
    for (int i = 0; i < 2; ++i)
        Loop::RunFrame(0.02);
    EXPECT_EQ(stick->Value(), Vec2(0)) << "it goes nowhere by itself";
    Input::FeedTouch(7, Touch::Phase::Held, {400, 350});
    Loop::RunFrame(0.02);
    EXPECT_GT(stick->Value().y, 0.3f);
    Input::FeedTouch(7, Touch::Phase::Ended, {400, 350});
    Loop::RunFrame(0.02);
    EXPECT_EQ(stick->Value(), Vec2(0));
}

TEST_F(Controls, AStickGoesOnForAThumbThatHeldItWhileItWasHidden)
{
    SceneObject* area = Make(canvas, {0, 0}, {600, 600});
    const Joystick* stick = area->Add<Joystick>();
    area->Get<Joystick>()->ring = Make(area, {100, 100}, {200, 200})->Get<Rectangle>();
    Input::FeedTouch(7, Touch::Phase::Began, {400, 300});
    Loop::RunFrame(0.02);
    Input::FeedTouch(7, Touch::Phase::Held, {400, 390});
    Loop::RunFrame(0.02);
    const Vec2 pushed = stick->Value();
    EXPECT_GT(pushed.y, 0.3f);
    for (const bool isShown : {false, true}) {
        area->SetActive(isShown);
        for (int i = 0; i < 2; ++i)
            Loop::RunFrame(0.02);
    }
    EXPECT_EQ(stick->Value(), pushed);
    Input::FeedTouch(7, Touch::Phase::Ended, {400, 390});
    Loop::RunFrame(0.02);
    EXPECT_EQ(stick->Value(), Vec2(0));
}

TEST_F(Controls, ASliderHoldsItsValueToTheRange)
{
    SceneObject* track = Make(canvas, {100, 100}, {1000, 40});
    auto* slider = track->Add<Slider>();
    std::vector<float> told;
    slider->onValueChanged.Add([&](float value) { told.push_back(value); });
    slider->SetWholeNumbers(true);
    slider->SetRange(10, 20);
    Press({100, 120}, {700, 120});
    EXPECT_EQ(slider->Value(), 16);
    slider->SetRange(0, 14.3f); // a fractional end is held to first, then rounded
    EXPECT_EQ(slider->Value(), 14);
    EXPECT_EQ(told, (std::vector<float>{10, 13, 16, 14}));
    slider->SetValueSilently(3);
    EXPECT_EQ(told.size(), 4u);
}

TEST_F(Controls, AToggleShowsWhatItIs)
{
    SceneObject* object = Make(canvas, {100, 100}, {100, 60});
    auto* toggle = object->Add<Toggle>();
    SceneObject* mark = Make(object, {0, 0}, {10, 10});
    toggle->shownWhenOn = mark;
    toggle->SetOnSilently(false);
    EXPECT_FALSE(mark->IsActive());
    Click({150, 130});
    EXPECT_TRUE(toggle->IsOn());
    EXPECT_TRUE(mark->IsActive());
}

TEST_F(Controls, AScrolledListThatBecomesShortComesBackIntoItsWindow)
{
    auto* view = Make(canvas, {100, 100}, {400, 500})->Add<ScrollView>();
    Rectangle* content = Make(&view->Object(), {0, 0}, {400, 1500})->Get<Rectangle>();
    view->content = content;
    view->SetNormalizedPosition({0, 0});
    for (const float height : {700.0f, 200.0f}) {
        content->SetSizeDelta({400, height});
        content->SetPosition({0, 500}); // wholly above the window
        Loop::RunFrame(0.02);
        EXPECT_FLOAT_EQ(content->Position().y, height > 500 ? 0 : 500 - height);
    }
}

TEST_F(Controls, AListScrollsToItsEndsAndNoFurther)
{
    SceneObject* window = Make(canvas, {100, 100}, {400, 500});
    auto* view = window->Add<ScrollView>();
    SceneObject* content = Make(window, {0, -1000}, {400, 1500});
    view->content = content->Get<Rectangle>();
    EXPECT_FLOAT_EQ(view->NormalizedPosition().y, 1);
    Input::FeedMouse({200, 200}, {0, 0});
    Input::FeedWheel(-1);
    Loop::RunFrame(0.02);
    Loop::RunFrame(0.02);
    EXPECT_NEAR(view->NormalizedPosition().y, 0.88f, 0.001f);
    Press({200, 150}, {200, 590});
    EXPECT_LT(view->NormalizedPosition().y, 0.5f);
    for (int i = 0; i < 100; ++i)
        Loop::RunFrame(0.02); // it runs on, and rests at the end
    EXPECT_GE(view->NormalizedPosition().y, 0);
    view->SetNormalizedPosition({0, 0});
    EXPECT_FLOAT_EQ(content->Get<Rectangle>()->Position().y, 0);

    // A finger that has rested leaves it where it is.
    Input::FeedTouch(7, Touch::Phase::Began, {200, 500});
    for (int i = 0; i < 30; ++i) {
        Loop::RunFrame(0.02);
        Input::FeedTouch(7, Touch::Phase::Held, {200, std::max(500 - i * 20, 300)});
    }
    Input::FeedTouch(7, Touch::Phase::Ended, {200, 300});
    Loop::RunFrame(0.02);
    const float released = content->Get<Rectangle>()->Position().y;
    for (int i = 0; i < 20; ++i)
        Loop::RunFrame(0.02);
    EXPECT_LT(released, -100);
    EXPECT_EQ(content->Get<Rectangle>()->Position().y, released);
}

TEST_F(Controls, ATapOnARunningListStopsItAndPressesNothingThatPasses)
{
    SceneObject* window = Make(canvas, {100, 100}, {400, 500});
    auto* view = window->Add<ScrollView>();
    SceneObject* content = Make(window, {0, -9500}, {400, 10000});
    view->content = content->Get<Rectangle>();
    int presses = 0;
    content->Add<Button>()->onClick.Add([&] { ++presses; });
    Press({200, 150}, {200, 590});
    const float released = view->NormalizedPosition().y;
    Loop::RunFrame(0.02);
    ASSERT_LT(view->NormalizedPosition().y, released);
    Tap({200, 300});
    const float stopped = view->NormalizedPosition().y;
    Tap({200, 300}); // and on, before he can have noticed what has come to rest there
    EXPECT_EQ(view->NormalizedPosition().y, stopped);
    EXPECT_EQ(presses, 0);
    for (int i = 0; i < 100; ++i)
        Loop::RunFrame(0.02);
    Tap({200, 300});
    EXPECT_EQ(presses, 1);

    content->Get<Button>()->isForGood = true;
    view->SetNormalizedPosition({0, 0.01f});
    Press({200, 150}, {200, 590}); // to its end, where it rests at once
    Loop::RunFrame(0.1);
    Tap({200, 300});
    EXPECT_EQ(presses, 1) << "another one lies there now";
    Loop::RunFrame(1.6);
    Tap({200, 300});
    EXPECT_EQ(presses, 2);
}

TEST_F(Controls, ATextFieldTakesWhatIsTyped)
{
    SceneObject* object = Make(canvas, {100, 100}, {400, 80});
    auto* field = object->Add<TextField>();
    field->characterLimit = 5;
    std::string ended;
    field->onEndEdit.Add([&](const std::string& text) { ended = text; });
    Input::FeedText("lost");
    Loop::RunFrame(0.02);
    Click({150, 130});
    Input::FeedText("Żółw<b>");
    Input::FeedKey(Key::W, true);
    Loop::RunFrame(0.02);
    EXPECT_EQ(field->Text(), "Żółw<");
    EXPECT_FALSE(Input::IsHeld(Key::W)); // letters aren't keys of the game now
    for (int i = 0; i < 2; ++i) {        // it repeats while it is held
        Input::FeedKey(Key::Backspace, true);
        Loop::RunFrame(0.02);
        Loop::RunFrame(0.02);
    }
    Input::FeedKey(Key::Return, true);
    Loop::RunFrame(0.02);
    EXPECT_EQ(ended, "Żół");
    EXPECT_TRUE(Input::IsHeld(Key::W));

    field->Focus();
    auto* next = Make(canvas, {100, 300}, {400, 80})->Add<TextField>();
    next->Focus(); // there is one keyboard
    Input::FeedText("x");
    Loop::RunFrame(0.02);
    EXPECT_EQ(field->Text(), "Żół");
    EXPECT_EQ(next->Text(), "x");
}

TEST_F(Controls, ALongTextMovesWithTheCaret)
{
    SceneObject* object = Make(canvas, {100, 100}, {300, 80});
    auto* field = object->Add<TextField>();
    auto* label = SceneObject::Create("text", object)->Add<Label>();
    label->Area().Stretch(10);
    field->label = label;
    field->caret = Make(&label->Object(), {0, 0}, {3, 40})->Get<Picture>();
    field->Focus();
    const auto press = [](Key key, int times = 1) {
        for (int i = 0; i < times; ++i)
            for (const bool isDown : {true, false}) {
                Input::FeedKey(key, isDown);
                Loop::RunFrame(0.02);
            }
    };
    Input::FeedText("The very best used cars of Brasmeadow");
    Loop::RunFrame(0.02);
    const auto isInside = [&] {
        float left = 1e9f, right = -1e9f;
        for (const UiVertex& vertex : label->Mesh().vertices) {
            left = std::min(left, vertex.position.x);
            right = std::max(right, vertex.position.x);
        }
        const float caret = field->caret->Area().Position().x;
        return left >= -140 && right <= 140 && caret >= 0 && caret <= 280;
    };
    EXPECT_TRUE(isInside());
    EXPECT_GT(label->Scrolled(), 0);
    press(Key::Left, 6);
    Input::FeedText("s");
    press(Key::Home);
    press(Key::Delete, 4);
    EXPECT_EQ(field->Text(), "very best used cars of Brassmeadow");
    EXPECT_EQ(label->Scrolled(), 0);
    EXPECT_TRUE(isInside());
}

TEST_F(Controls, ElementsFollowNamedClips)
{
    SceneObject* card = Make(canvas, {0, 0}, {100, 100});
    SceneObject* badge = Make(card, {5, 5}, {10, 10});
    const auto level = [](float from, float to) { return Curve({{0, from, 0, 0}, {1, to, 0, 0}}); };
    auto* player = card->Add<ElementClipPlayer>();
    player->clips = {
        {"Appear", false, {{.alpha = level(0, 1)}, {.element = badge->Get<Rectangle>(), .x = level(5, 25)}}},
        {"Flash", true, {{.element = badge->Get<Rectangle>(), .active = level(-1, 1)}}}};
    const auto run = [](float seconds) {
        for (int i = 0; i < int(seconds * 20 + 0.5f); ++i)
            Loop::RunFrame(0.05);
    };
    Clock::SetScale(0.000001f); // a pause

    player->Play();
    EXPECT_EQ(card->Get<Picture>()->GetColor().a, 0); // nothing flashes up before the first frame
    run(0.5f);
    EXPECT_NEAR(card->Get<Picture>()->GetColor().a, 0.5f, 0.01f);
    player->SetSpeed(0);
    player->SetTime(0.9f);
    run(5);
    EXPECT_FLOAT_EQ(player->Time(), 0.9f);
    player->SetSpeed(1);
    run(0.5f);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(card->Get<Picture>()->GetColor().a, 1);
    EXPECT_EQ(badge->Get<Rectangle>()->Position(), Vec2(25, 5));

    player->Play("No such clip");
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_FALSE(player->Has("No such clip"));
    player->Play("Flash");
    EXPECT_FALSE(badge->IsActive());
    run(0.75f);
    EXPECT_TRUE(badge->IsActive());
    run(0.5f);
    EXPECT_FALSE(badge->IsActive());
    player->Stop();
    run(0.5f);
    EXPECT_FALSE(badge->IsActive());
}

TEST_F(Controls, AButtonIsFoundByWhatItCalls)
{
    SceneObject* popup = Make(canvas, {0, 0}, {100, 100});
    for (SceneObject* parent : {canvas, popup}) {
        auto* button = SceneObject::Create("button", parent)->Add<Button>();
        button->onClick.authored = {{canvas, "SetActive", ArgumentMode::Bool, Value(false), true}};
    }
    popup->SetActive(false);
    EXPECT_EQ(Button::AllCalling("SetActive").size(), 2u);
    EXPECT_EQ(&Button::Calling("SetActive", popup)->Object(), popup->FindChild("button"));
    EXPECT_THROW(Button::Calling("BuyCar")->Press(), MissingObject);
}

TEST_F(Controls, AColorWheelHasEveryColor)
{
    const OffscreenContext context; // its disc is a picture of its own
    auto* wheel = Make(canvas, {100, 100}, {200, 200})->Add<ColorWheel>();
    std::vector<Color> told;
    wheel->onColorChanged.Add([&] { told.push_back(wheel->Chosen()); });
    const Color colors[] = {
        {1, 0, 0, 1}, {0.1f, 0.2f, 0.3f, 1}, {0.5f, 0.5f, 0.5f, 1}, {0.9f, 0.2f, 0.7f, 1}, {0, 0, 0, 1}};
    for (const Color& color : colors) {
        wheel->SetSilently(color);
        for (float Color::*part : {&Color::r, &Color::g, &Color::b})
            EXPECT_NEAR(wheel->Chosen().*part, color.*part, 0.001f);
    }
    EXPECT_TRUE(told.empty());

    Press({200, 200}, {200, 420}); // from the middle over the edge
    ASSERT_GE(told.size(), 3u);
    EXPECT_EQ(told.front(), (Color{1, 1, 1, 1}));
    EXPECT_EQ(told.back(), (Color{1, 0, 0, 1}));
    wheel->SetLight(0.5f);
    Click({200, 200});
    EXPECT_EQ(told.back(), (Color{0.5f, 0.5f, 0.5f, 1})) << "as dark as he wanted it";
}

// What a press means: who gets it, and when it is a click.
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Picture.h"
#include "engine/ui/PointerReceiver.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Taps.h"

#include <gtest/gtest.h>

namespace {

std::string heard;

class Listener : public PointerReceiver {
    MEMBERS_BY_NAME

public:
    bool isList = false;
    bool isOffer = false; // tells only whether a click makes a deal

protected:
    void OnPressed(const Pointer&) override { Hear("down"); }
    void OnReleased(const Pointer&) override { Hear("up"); }
    void OnClicked(const Pointer&) override
    {
        if (isOffer)
            heard += Taps::MayDeal() ? "deal " : "click ";
        else
            Hear("click");
    }
    void OnDragged(const Pointer&) override { Hear("drag"); }
    bool WantsDrags() const override { return isList; }

private:
    void Hear(const char* what)
    {
        if (!isOffer)
            heard += Object().Name() + " " + what + " ";
    }
};

SceneObject* MakeElement(const char* name, SceneObject* parent, const Vec2& position, const Vec2& size)
{
    SceneObject* object = SceneObject::Create(name, parent);
    auto* rectangle = object->Add<Rectangle>();
    rectangle->SetAnchor({0, 0});
    rectangle->SetPosition(position);
    rectangle->SetSizeDelta(size);
    object->Add<Picture>();
    return object;
}

std::string Do(const std::vector<Vec2>& way, double after = 1.1)
{
    Input::FeedMouse(way.front(), {0, 0});
    Loop::RunFrame(after);
    Input::FeedKey(Key::MouseLeft, true);
    Loop::RunFrame(0.02);
    for (const Vec2& place : way) {
        Input::FeedMouse(place, {0, 0});
        Loop::RunFrame(0.02);
    }
    Input::FeedKey(Key::MouseLeft, false);
    Loop::RunFrame(0.02);
    return std::exchange(heard, {});
}

}

KIND(Listener, PointerReceiver) {}

TEST(Pointers, GiveAPressToTheTopmostElementThatListens)
{
    SceneObject* canvas = SceneObject::Create("canvas");
    canvas->Add<Rectangle>();
    canvas->Add<Canvas>();
    SceneObject* list = MakeElement("list", canvas, {500, 500}, {600, 600});
    list->Add<Listener>()->isList = true;
    SceneObject* button = MakeElement("button", list, {300, 300}, {200, 100});
    button->Add<Listener>();
    button->Add<Listener>(); // several may listen on one element
    SceneObject* icon = MakeElement("icon", button, {100, 50}, {50, 50});
    icon->Get<Picture>()->SetAlpha(0);
    const Vec2 onIcon(500, 500), onList(300, 300), outside(50, 50);

    struct Case {
        const char* what;
        std::vector<Vec2> way;
        const char* heard;
    };
    const Case cases[] = {
        {"a tap", {onIcon}, "button down button down button up button up button click button click "},
        {"a tap that trembles",
         {onIcon, onIcon + Vec2(5, 0)},
         "button down button down button up button up button click button click "},
        {"a drag goes to the list",
         {onIcon, onIcon + Vec2(0, 40)},
         "button down button down button up button up list down list drag list up "},
        {"a tap beside the button", {onList}, "list down list up list click "},
        {"a tap on nothing", {outside}, ""},
    };
    for (const Case& each : cases)
        EXPECT_EQ(Do(each.way), each.heard) << each.what;

    button->Add<CanvasGroup>()->blocksTouches = false;
    EXPECT_EQ(Do({onIcon}), "list down list up list click ");

    SceneObject* popup = MakeElement("popup", canvas, {500, 500}, {900, 900});
    EXPECT_EQ(Do({onIcon}), ""); // it covers the list, though nobody listens there
    popup->SetActive(false);
    EXPECT_EQ(Do({onIcon}), "list down list up list click ");

    // Whoever drags a list again and again finds other rows under his finger each time.
    button->Get<CanvasGroup>()->blocksTouches = true;
    Do({onIcon, onIcon + Vec2(0, 40)});
    button->SetActive(false);
    EXPECT_EQ(Do({onIcon, onIcon + Vec2(0, 40)}, 0.1), "list down list drag list up ");
    button->SetActive(true);
    button->Get<CanvasGroup>()->blocksTouches = false;

    list->Get<Listener>()->isList = false; // nobody wants the way as a drag
    EXPECT_EQ(Do({onList, onList + Vec2(0, 60)}), "list down list up list click ");

    SceneObject* sheet = MakeElement("sheet", list, {300, 300}, {600, 600});
    sheet->Add<Listener>();
    sheet->Add<Canvas>()->hasOwnOrder = true;
    EXPECT_EQ(Do({onList}), "sheet down sheet up sheet click ");
    Taps::Rest(); // for what has just come
    EXPECT_EQ(Do({onList}, 0.2), "");
    EXPECT_EQ(Do({onList}), "sheet down sheet up sheet click ");
    Taps::Rest(sheet);
    EXPECT_EQ(Do({onList}, 0.2), "");
    Taps::Rest(canvas->FindChild("popup").Get());
    EXPECT_EQ(Do({onList}, 0.2), "sheet down sheet up sheet click ") << "it has been there before";
    sheet->Get<Canvas>()->SetEnabled(false);
    EXPECT_EQ(Do({onList}), "list down list up list click ");
}

TEST(Taps, MakeNoDealThatHeHasNotRead)
{
    SceneObject* canvas = SceneObject::Create("canvas");
    canvas->Add<Rectangle>();
    canvas->Add<Canvas>();
    MakeElement("use", canvas, {500, 500}, {600, 600})->Add<Listener>();
    SceneObject* offer = MakeElement("offer", canvas, {500, 500}, {600, 600});
    offer->Add<Listener>()->isOffer = true;

    struct Case {
        const char* what;
        double pause;
        int taps;
        float wanders;
        const char* heard;
    };
    const Case cases[] = {
        {"twice at once", 0.2, 1, 20, ""},
        {"twice to be sure", 0.5, 1, 20, "click "},
        {"on and on", 0.5, 5, 5, "click click click click click "},
        {"on and on, slowly", 1.3, 4, 15, "click click click click "},
        {"until he must have seen it", 1.3, 9, 10, "click click click click click click click click deal "},
        {"elsewhere", 0.1, 1, 90, "deal "},
        {"once he has read it", 1.6, 1, 0, "deal "},
    };
    const Vec2 place(400, 500);
    for (const Case& each : cases) {
        offer->SetActive(false);
        Do({place}, 2);
        offer->SetActive(true); // where he has just tapped
        std::string all;
        for (int i = 1; i <= each.taps; ++i)
            all += Do({place + Vec2(each.wanders * float(i), 0)}, each.pause);
        EXPECT_EQ(all, each.heard) << "taps " << each.what;
    }
    EXPECT_EQ(Do({place}, 2) + Do({place}, 0.1), "deal click ") << "twice to be sure, and means one";
    Loop::RunFrame(2);
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(Do({place}, 1), "deal ") << "he wants several";
    Input::SetMouseIsFinger(true);
    EXPECT_EQ(Do({place, place + Vec2(20, 0)}, 2), "deal ") << "a thumb rolls";
    EXPECT_EQ(Do({place, place + Vec2(50, 0)}, 2), "click ") << "he only looks round";
    Input::SetMouseIsFinger(false);

    Loop::RunFrame(2);
    Taps::Rest(offer);
    EXPECT_EQ(Do({place}, 0.1) + Do({place}, 0.3), "click ") << "he began before he could notice it";
    EXPECT_EQ(Do({place}, 0.4) + Do({place}, 0.4) + Do({place}, 0.4), "click click deal ") << "he aims at it";

    auto* price = MakeElement("price", offer, {0, 0}, {100, 100})->Add<Label>();
    Loop::RunFrame(2);
    price->SetText("9.500");
    EXPECT_EQ(Do({place}, 0.3) + Do({place + Vec2(150, 0)}, 0.9), "click click ") << "all over it";
    const Vec2 elsewhere(50, 50);
    Do({elsewhere}, 2);
    price->SetText("9.200");
    Do({elsewhere}, 0.5);
    Do({elsewhere}, 0.5);
    EXPECT_EQ(Do({place}, 0.5), "click ") << "he taps about without a look";
    Loop::RunFrame(2);
    price->SetText("9.000");
    EXPECT_EQ(Do({place}, 0.8) + Do({place}, 1) + Do({place}, 1.6), "click click deal ")
        << "it cost less a moment ago, and he taps on";

    auto* button = MakeElement("scrap it", canvas, {500, 500}, {600, 600})->Add<Button>();
    button->isForGood = true;
    button->onClick.Add(canvas, [] { heard += "scrapped "; });
    EXPECT_EQ(Do({place}, 0.5), "") << "it came up under his finger";
    EXPECT_EQ(Do({place}, 1.6), "scrapped ");
}

TEST(Pointers, LeadAFingerToTheSmallControlThatItCovers)
{
    SceneObject* canvas = SceneObject::Create("canvas");
    canvas->Add<Rectangle>();
    canvas->Add<Canvas>();
    const auto listener = [](const char* name, SceneObject* parent, const Vec2& position, const Vec2& size) {
        SceneObject* object = MakeElement(name, parent, position, size);
        object->Add<Listener>();
        return object;
    };
    SceneObject* plate = MakeElement("plate", canvas, {500, 500}, {600, 600});
    listener("left", plate, {300, 300}, {50, 50});
    listener("right", plate, {380, 300}, {50, 50});
    listener("large", plate, {300, 100}, {300, 150});
    SceneObject* row = listener("row", plate, {300, 500}, {500, 150});
    listener("detail", row, {400, 75}, {40, 40});
    SceneObject* window = MakeElement("window", plate, {100, 300}, {100, 100});
    window->Add<Mask>();
    listener("scrolled away", window, {50, 130}, {50, 50});

    struct Case {
        const char* what;
        Vec2 place;
        const char* reached;
    };
    const Case cases[] = {
        {"beside it", {460, 510}, "left"},
        {"between two, the nearer one", {538, 500}, "left"},
        {"between two, the nearer one", {543, 500}, "right"},
        {"on a neighbour", {556, 500}, "right"},
        {"too far off", {430, 500}, ""},
        {"beside a large one, which is easily met", {500, 380}, ""},
        {"beside a part of what can be pressed itself", {610, 720}, "detail"},
        {"on what holds that part", {450, 700}, "row"},
        {"beside one that nobody sees", {300, 540}, ""},
    };
    const auto tap = [](const Vec2& place) {
        Loop::RunFrame(1);
        for (const Touch::Phase phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
            Input::FeedTouch(1, phase, place);
            Loop::RunFrame(0.02);
        }
        return std::exchange(heard, {});
    };
    for (const Case& each : cases) {
        const std::string name = each.reached;
        const std::string expected = name.empty() ? "" : name + " down " + name + " up " + name + " click ";
        EXPECT_EQ(tap(each.place), expected) << each.what;
    }
    EXPECT_EQ(Do({{460, 510}}), "") << "a mouse points";

    SceneObject* popup = MakeElement("popup", canvas, {250, 500}, {430, 600}); // its edge lies beside them
    EXPECT_EQ(tap({462, 500}), "");
    popup->Get<Rectangle>()->SetPosition({262, 500}); // and now on the left one
    EXPECT_EQ(tap({482, 500}), "left down left up left click ") << "what is left of it";
}

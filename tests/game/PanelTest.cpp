// Panels that are loaded when somebody needs them, and popups that take turns.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "ui/QorCustomizationBottomItem.h"
#include "ui/Utils.h"
#include "ui/panels/MultipleSelection_Panel.h"
#include "ui/panels/PanelLoader.h"
#include "ui/panels/PanelSlot.h"
#include "ui/panels/PopupQueue.h"
#include "ui/panels/SceneBindings.h"

#include <gtest/gtest.h>

using Hearthforge::AdvancedGameManager;
using Hearthforge::GameCanvas;

namespace {

class Panels : public testing::Test {
protected:
    Panels()
    {
        canvas = SceneObject::Create("Hud");
        canvas->Add<Rectangle>();
        canvas->Add<Canvas>();
        Content::Template("PanelSlots")->Instantiate(canvas);
    }

    Play play{"Street", {{"session_number", 2}}};
    SceneObject* canvas;
};

}

// Listens to events in the tests of the bindings.
class Witness final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Button> button;
    Ref<SceneObject> panel;
    PanelHandle handle;
    Event<float> onMoved;
    std::string heard;

    void Nothing() { heard += "nothing;"; }
    void Take(int32_t number) { heard += std::to_string(number) + ";"; }
    void Take(float number) { heard += std::to_string(int(number * 100)) + "%;"; }
};
KIND(Witness, Component)
{
    FIELD(button);
    FIELD(panel);
    FIELD(handle);
    FIELD(onMoved);
    OPERATION(Nothing);
    OVERLOAD(Take, void(int32_t));
    OVERLOAD(Take, void(float));
}

TEST(PanelIds, NamesLeadToNumbersAndBack)
{
    EXPECT_EQ(PanelIds::PrefabName(PanelId::CarTunningSelect), "Car Tunning Select");
    EXPECT_EQ(PanelIds::PrefabName(PanelId(61)), "61");
    const std::pair<const char*, int> cases[] = {
        {"Car Tunning Select", 8},
        {"CarTunningSelect", 8},
        {"car tunning select", 0},
        {"Panel_CarSold", 37},
        {"HomelessPopup", 76},
        {"None", 0},
        {"", 0},
        {"TestSpeeedX", 69},
    };
    for (const auto& [name, number] : cases) {
        PanelId id;
        EXPECT_EQ(PanelIds::TryFromPrefabName(name, id), number != 0) << name;
        EXPECT_EQ(int(id), number) << name;
    }
}

TEST(Prices, AreGroupedWithFullStops)
{
    const std::pair<int32_t, const char*> cases[] = {{0, "0"},
                                                     {999, "999"},
                                                     {1000, "1.000"},
                                                     {-1500, "-1.500"},
                                                     {-100, "-100"},
                                                     {2500000, "2.500.000"},
                                                     {INT32_MIN, "-2.147.483.648"}};
    for (const auto& [price, text] : cases)
        EXPECT_EQ(Utils::FormatPrice(price, false), text);
    EXPECT_EQ(Utils::FormatPrice(1500, true), "<b>1.500</b>");
}

TEST_F(Panels, LiveWhileTheyAreOpenOrHeld)
{
    int made = 0;
    const ListenerId listener = PanelLoader::Instantiated.Add([&made](PanelId, Ref<SceneObject>) { ++made; });
    const PanelHandle store = PanelId::IapPopup;
    store.SetActive(false);
    EXPECT_FALSE(store.IsLoaded());

    store.SetActive(true);
    ASSERT_TRUE(store.activeInHierarchy());
    EXPECT_EQ(store.Load(), store.Instance());
    const SceneObject& slot = PanelSlot::Find(PanelId::IapPopup)->Object();
    EXPECT_EQ(store.Instance()->Parent(), slot.Parent());
    EXPECT_EQ(store.Instance()->SiblingIndex(), slot.SiblingIndex() + 1);

    store.SetActive(false);
    play.RunFor(0.9f);
    store.SetActive(true); // reopened in time
    store.SetActive(false);
    play.RunFor(0.9f);
    EXPECT_TRUE(store.IsLoaded());
    SceneObject* owner = SceneObject::Create("owner");
    PanelLoader::Hold(PanelId::IapPopup, owner);
    play.RunFor(2);
    EXPECT_TRUE(store.IsLoaded());
    EXPECT_EQ(made, 1);
    owner->Destroy();
    play.RunFor(0.9f);
    EXPECT_TRUE(store.IsLoaded());
    play.RunFor(0.3f);
    EXPECT_FALSE(store.IsLoaded());
    store.Load();
    EXPECT_EQ(made, 2);
    PanelLoader::Instantiated.Remove(listener);
}

TEST_F(Panels, APanelOnItsWayIsTakenOver)
{
    const PanelHandle store = PanelId::IapPopup;
    store.PreloadAsync();
    EXPECT_TRUE(PanelLoader::IsLoading(PanelId::IapPopup));
    EXPECT_TRUE(play.WaitUntil([] { return !PanelLoader::IsLoading(PanelId::IapPopup); }, 5));
    EXPECT_FALSE(store.IsLoaded());
    EXPECT_TRUE(store.Load());

    const Log::Capture log;
    EXPECT_FALSE(PanelHandle(PanelId::Panel_Chat).Load());
    EXPECT_TRUE(log.Contains("PanelLoader: Panel_Chat is not in the PanelCatalog."));
}

TEST_F(Panels, BindingsReachAcrossFiles)
{
    const Log::Capture log;
    SceneObject* object = SceneObject::Create("bound", canvas);
    object->SetActive(false);
    auto* witness = object->Add<Witness>();
    SceneObject* far = SceneObject::Create("far button", canvas);
    far->Add<Rectangle>();
    auto* button = far->Add<Button>();

    auto* bindings = object->Add<SceneBindings>();
    bindings->fields = {{"", "Witness", 0, "button", "Button", "far button"},
                        {"", "Witness", 0, "handle", "Whatever", "Car Tunning Select"},
                        {"", "Witness", 0, "panel", "SceneObject", "IapPopup"},
                        {"", "Witness", 1, "button", "Button", "far button"},
                        {"", "Witness", 0, "missing", "Button", "far button"},
                        {"", "Witness", 0, "button", "Witness", "bound"}};
    SceneBindings::EventBinding number;
    number.componentType = number.targetType = "Witness";
    number.eventField = "onMoved";
    number.targetName = "bound";
    number.methodName = "Take";
    number.mode = 3;
    number.intArg = 5;
    SceneBindings::EventBinding values = number;
    values.mode = 0;
    SceneBindings::EventBinding wrong = number;
    wrong.mode = 6;
    bindings->events = {number, values, wrong};
    object->SetActive(true);

    EXPECT_EQ(witness->button, button);
    EXPECT_EQ(witness->handle.Id(), PanelId::CarTunningSelect);
    EXPECT_EQ(witness->panel, PanelLoader::GetInstance(PanelId::IapPopup));
    for (const char* warning : {"SceneBindings(bound): component Witness at '' not found.",
                                "SceneBindings(bound): no field missing on Witness",
                                "SceneBindings(bound): field button on Witness cannot hold Witness",
                                "SceneBindings(bound): Witness.Take(bool) not found."})
        EXPECT_TRUE(log.Contains(warning)) << warning;

    witness->onMoved.Raise(0.25f);
    EXPECT_EQ(witness->heard, "5;25%;");
    EXPECT_EQ(witness->onMoved.authored.front().operation, "Take");
}

TEST_F(Panels, ASlotCallsWhatIsOnItsPanel)
{
    const Log::Capture log;
    PanelLoader::Load(PanelId::IapPopup)->Add<Witness>();
    PanelSlot* slot = PanelSlot::Find(PanelId::IapPopup);
    slot->Call("Witness.Nothing");
    EXPECT_EQ(PanelLoader::GetInstance(PanelId::IapPopup)->Get<Witness>()->heard, "nothing;");
    slot->Call("Witness.Take");
    slot->Call("Show");
    EXPECT_TRUE(log.Contains("PanelSlot.Call: Witness.Take not found on IapPopup"));
    EXPECT_TRUE(log.Contains("PanelSlot.Call expects \"Type.Method\", got Show"));
}

TEST_F(Panels, PopupsTakeTurns)
{
    canvas->Add<GameCanvas>();
    auto* player = canvas->Add<AdvancedGameManager>();
    const PanelHandle first = PanelId::Panel_DriftingUnlocked, second = PanelId::ProPack;
    PopupQueue::Show(first);
    PopupQueue::Show(first);
    PopupQueue::Show(second);
    EXPECT_TRUE(play.WaitUntil([&] { return first.activeSelf(); }, 5));
    play.Click(play.ButtonsInSight().at(0)->Object());
    EXPECT_TRUE(first.activeSelf()) << "he was about to press something else";
    play.RunFor(1);
    EXPECT_FALSE(second.activeSelf());

    ASSERT_TRUE(play.Press("SetActive")); // the popup's own button
    EXPECT_FALSE(first.activeSelf());
    play.RunFor(0.2f);
    EXPECT_FALSE(second.activeSelf());
    player->CurrentMode = AdvancedGameManager::Mode::ReadingNote;
    play.RunFor(1);
    EXPECT_FALSE(second.activeSelf());
    EXPECT_FALSE(PopupQueue::IsIdle());
    player->CurrentMode = AdvancedGameManager::Mode::Free;
    EXPECT_TRUE(play.WaitUntil([&] { return second.activeSelf(); }, 0.2f));
    EXPECT_EQ(Telemetry::LastOfferId(), "propack");

    int failures = 0;
    PopupQueue::Show(PanelId::Panel_Chat, {}, {}, [&failures] { ++failures; }); // in no catalogue
    second.SetActive(false);
    play.RunFor(1.5f);
    EXPECT_EQ(failures, 0);
    play.RunFor(1.5f);
    EXPECT_EQ(failures, 1);
    EXPECT_TRUE(PopupQueue::IsIdle());
}

TEST_F(Panels, TabsChangePages)
{
    const PanelHandle menu = PanelId::UpgradeMenu;
    auto* selector = menu.GetComponent<QorMenu::MultipleSelection_Panel>();
    ASSERT_TRUE(selector);
    const auto isShown = [selector](size_t page) {
        return selector->itemPanels[page].panel->Object().IsActive();
    };
    const auto tap = [&](size_t page) {
        const Vec3 tab = selector->itemPanels[page].bottomItem->Object().Position();
        play.Click(canvas->Get<Canvas>()->ToScreen(tab));
    };

    selector->bottomItemIndicesToHideOnStart.clear();
    selector->SelectPanel(2);
    menu.SetActive(true);
    play.RunFor(0.5f);
    EXPECT_EQ(selector->CurrentPanelIndex(), 2);
    tap(1);
    tap(0); // ignored while the first change runs
    play.RunFor(0.6f);
    EXPECT_EQ(selector->CurrentPanelIndex(), 1);
    EXPECT_TRUE(isShown(1) && !isShown(0) && !isShown(2));

    selector->SelectPanel(0);
    play.RunFor(0.1f);
    selector->SelectPanel(3); // whoever asked last gets his page
    play.RunFor(0.6f);
    EXPECT_EQ(selector->CurrentPanelIndex(), 3);
    EXPECT_TRUE(isShown(3) && !isShown(0) && !isShown(1));

    menu.SetActive(false);
    menu.SetActive(true);
    play.RunFor(0.5f);
    EXPECT_EQ(selector->CurrentPanelIndex(), selector->defaultPanelIndex);
}

TEST(PopupQueue, OffersNothingInTheFirstSession)
{
    Play play("Street", {{"session_number", 1}});
    PopupQueue::Show(PanelId::StarterPack);
    EXPECT_TRUE(PopupQueue::IsIdle());
    PopupQueue::Show(PanelId::Panel_DriftingUnlocked);
    EXPECT_FALSE(PopupQueue::IsIdle());
}

// What messages become on the notification band, and in which order and for how long they show.
#include "engine/core/Allocations.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"
#include "state/Till.h"
#include "ui/notifications/NotificationBand.h"
#include "ui/notifications/NotificationCatalog.h"
#include "ui/panels/PopupQueue.h"

#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <regex>
#include <sys/resource.h>

using Hearthforge::GameCanvas;
using enum NotificationKind;

namespace {

std::string Repeated(std::string_view word, int times)
{
    std::string text;
    for (int i = 0; i < times; ++i)
        text += word;
    return text;
}

class Band : public testing::Test {
protected:
    explicit Band(bool byTouch = false) : play("Street", {}, byTouch)
    {
        pill = Find::First<NotificationBand>()->Object().FindPath("Slot/Pill");
    }

    bool IsShown() const { return pill->IsActive(); }
    std::string Title() const { return IsShown() ? pill->FindChild("Title")->Get<Label>()->Text() : ""; }
    std::string BadgeText(const char* name) const
    {
        const SceneObject* badge = pill->FindChild(name);
        return badge->IsActive() ? badge->FindChild("Text")->Get<Label>()->Text() : "";
    }
    float Fill() const { return pill->FindChild("Timer")->Get<Picture>()->FillAmount(); }
    float CircleSize() const { return pill->FindChild("Circle")->LocalScale().x; }

    // How long the message that is on its way stays, without its way in and out.
    float SecondsShown()
    {
        EXPECT_TRUE(play.WaitUntil([this] { return IsShown(); }, 1));
        const double start = Clock::UnscaledTime();
        EXPECT_TRUE(play.WaitUntil([this] { return !IsShown(); }, 10));
        return float(Clock::UnscaledTime() - start) - 0.42f - 0.26f;
    }

    Play play;
    GameCanvas* hud = GameCanvas::Instance.Get();
    SceneObject* pill;
};

class BandByTouch : public Band {
protected:
    BandByTouch() : Band(true) {}
};

}

TEST(NotificationItem, TurnsMessagesIntoNotices)
{
    struct Case {
        std::string text;
        NotificationKind kind;
        NotificationItem wanted;
    };
    const std::string eight = "12345678";
    const Case cases[] = {
        {"Insufficent Money!", Ok, {"NOTIF_NO_CASH|coin", "Not enough cash", "coin", "", Error, 3.2f, -1}},
        {"  Cleaned! ", Error, {"NOTIF_CLEANED|bin", "Cleaned", "bin", "", Ok, 2.6f, -1}},
        {"Car already polished!", Ok, {"NOTIF_ALREADY_DONE|sparkle", "Already done", "sparkle", "", Info, 3}},
        {"This car is clean already!", Ok, {"NOTIF_ALREADY_DONE|wash", "Already done", "wash", "", Info, 3}},
        {"Hammer Needed!", Ok, {"NOTIF_WRONG_TOOL|tool", "Pick the right tool", "tool", "", Error, 3.2f}},
        {"+1 Free Car Wash", Ok, {"NOTIF_FREE_PASS|gift", "Free pass added", "gift", "+1", Ok, 2.6f}},
        {"You can now listen to the FM Radio!",
         Error,
         {"You can now listen to the FM Radio!|unlock", "You can now listen to the FM Radio!", "unlock", "",
          Ok, 2.6f}},
        {"Sold cars 3/5", Hint, {"Sold cars", "Sold cars", "info", "3/5", Hint, 3.5f, 0.6f}},
        {"Sold cars 03 / 5 ", Ok, {"Sold cars", "Sold cars", "check", "3/5", Ok, 2.6f, 0.6f}},
        {"Done 7/5", Error, {"Done", "Done", "warn", "7/5", Error, 3.2f, 1}},
        {"Step 2/0", Night, {"Step", "Step", "info", "2/0", Night, 4.5f, 0}},
        {"3/5", Hint, {"3/5", "3/5", "info", "", Hint, 3.5f}},
        {"Gear 3/5 on", Hint, {"Gear 3/5 on", "Gear 3/5 on", "info", "", Hint, 3.5f}},
        {"Cars 99999999999/5", Hint, {"Cars 99999999999/5", "Cars 99999999999/5", "info", "", Hint, 3.5f}},
        {Repeated("é", 60), Hint, {Repeated("é", 60), Repeated("é", 60), "info", "", Hint, 4.94f}},
        {Repeated("a", 200), Hint, {Repeated("a", 200), Repeated("a", 200), "info", "", Hint, 6}},
    };
    for (const auto& [text, kind, wanted] : cases) {
        const NotificationItem item = NotificationItem::Make(text, kind);
        EXPECT_EQ(item.key, wanted.key) << text;
        EXPECT_EQ(item.title, wanted.title) << text;
        EXPECT_EQ(item.icon, wanted.icon) << text;
        EXPECT_EQ(item.chip, wanted.chip) << text;
        EXPECT_EQ(item.kind, wanted.kind) << text;
        EXPECT_FLOAT_EQ(item.seconds, wanted.seconds) << text;
        EXPECT_FLOAT_EQ(item.progress, wanted.progress) << text;
    }
}

// Whoever shows a sentence leaves its translation to the notice: here are all that stand in the code.
TEST(NotificationItem, SpeaksThePlayersLanguage)
{
    const std::regex shown(
        R"x((?:Show_Warning_Not|Refuse|Notify|StoreNotice::Tell|NotificationBand::Show\w*)\(\s*"([^"]+)")x");
    ASSERT_TRUE(Texts::SetLanguage("German"));
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(BM_SOURCE_DIR "/src")) {
        if (file.path().extension() != ".cpp" || file.path().string().find("/engine/") != std::string::npos)
            continue;
        std::ifstream stream(file.path());
        const std::string code{std::istreambuf_iterator(stream), {}};
        for (std::sregex_iterator found(code.begin(), code.end(), shown), end; found != end; ++found) {
            const std::string text = (*found)[1];
            EXPECT_NE(NotificationItem::Make(text, Info).title, text) << file.path();
            ++count;
        }
    }
    EXPECT_GT(count, 50);
}

TEST_F(Band, TellsThatTheGameCantBeSaved)
{
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit former;
    getrlimit(RLIMIT_FSIZE, &former);
    const rlimit full{0, former.rlim_max}; // refuses writes just as a full disk does
    setrlimit(RLIMIT_FSIZE, &full);
    Prefs::SetInt("Money", 1);
    EXPECT_FALSE(Prefs::Store().CommitNow());
    EXPECT_TRUE(
        play.WaitUntil([this] { return Title() == "The game can't be saved. Is the disk full?"; }, 1));
    setrlimit(RLIMIT_FSIZE, &former);
    EXPECT_TRUE(Prefs::Store().CommitNow());
    EXPECT_TRUE(play.WaitUntil([this] { return Title() == "Saved again"; }, 5));
}

TEST_F(Band, TellsWhatHasBecomeOfADamagedSave)
{
    std::string name = std::filesystem::temp_directory_path() / "damaged-XXXXXX";
    const std::filesystem::path folder = mkdtemp(name.data());
    std::ofstream(folder / "save.db") << "no save at all";
    ASSERT_EQ(Prefs::Store().Open(folder / "save.db"), PrefOpening::Ready);
    Prefs::SetText("DealershipName", "Sunny Motors"); // or he is asked for it first
    EXPECT_TRUE(play.WaitUntil(
        [this] { return Title() == "Your save was damaged beyond repair: this is a new game"; }, 5));
    Prefs::Store().Close();
    std::filesystem::remove_all(folder);
}

TEST(NotificationCatalog, KnowsMessagesInTheCurrentLanguage)
{
    const std::string german = "Du musst dieses Auto erst kaufen!";
    EXPECT_FALSE(NotificationCatalog::Find(german));
    ASSERT_TRUE(Texts::SetLanguage("German"));
    for (const std::string& text : {german, std::string("carNotPurchased")}) {
        const NotificationCatalog::Entry* entry = NotificationCatalog::Find(text);
        ASSERT_TRUE(entry) << text;
        EXPECT_EQ(entry->Term, "NOTIF_BUY_CAR_FIRST");
    }
    for (const NotificationCatalog::Entry& entry : NotificationCatalog::All)
        if (!entry.Term.empty())
            EXPECT_NE(Texts::Get(entry.Term), "") << entry.Term;
}

TEST_F(Band, CountsRepetitionsAndHurriesWhenOthersWait)
{
    hud->Show_Warning_Not("", true);
    EXPECT_FALSE(Hearthforge::Till::Sell(Hearthforge::Coins(1'000'000), {"test"}, [] {}));
    hud->Show_Warning_Not("Insufficent Money!", false); // waits already
    play.RunFor(2);
    EXPECT_EQ(Title(), "Not enough cash");
    EXPECT_EQ(BadgeText("Count"), "");
    const float left = Fill();
    hud->Show_Warning_Not("Insufficent Money!", false);
    hud->Show_Warning_Not("Insufficent Money!", false);
    play.RunFor(0.1f);
    EXPECT_EQ(BadgeText("Count"), "×3");
    EXPECT_GT(Fill(), left);
    EXPECT_NE(pill->LocalPosition().x, 0); // shakes again

    for (const char* text : {"one", "two", "three", "four", "two"})
        hud->Show_Warning_Not(text, true);
    EXPECT_EQ(BadgeText("More"), "+4");
    EXPECT_TRUE(play.WaitUntil([this] { return Title() == "one"; }, 1.1f + 0.26f + 0.1f));
    EXPECT_EQ(BadgeText("Count"), "");
    EXPECT_EQ(BadgeText("More"), "+3");
    EXPECT_TRUE(play.WaitUntil([this] { return Title() == "four"; }, 6));
    EXPECT_EQ(BadgeText("More"), "");
    EXPECT_NEAR(SecondsShown(), 2.6f, 0.1f);

    hud->Show_Warning_Not("The game can't be saved!", false);
    hud->Show_Warning_Not("one", true);
    play.RunFor(3.4f);
    EXPECT_EQ(Title(), "The game can't be saved. Is the disk full?") << "it takes that long to read";
    EXPECT_TRUE(play.WaitUntil([this] { return Title() == "one"; }, 0.5f));
}

TEST_F(Band, WaitsUntilThePopupsHaveGone)
{
    const PanelHandle popup = PanelId::FmRadioUnlockPopup;
    PopupQueue::Show(popup);
    ASSERT_TRUE(play.WaitUntil([&] { return popup.activeInHierarchy(); }, 5));
    NotificationBand::ShowAfterPopups("Saved", Ok);
    play.RunFor(4);
    EXPECT_FALSE(IsShown());
    popup.SetActive(false);
    EXPECT_TRUE(play.WaitUntil([this] { return Title() == "Saved"; }, 1));

    PopupQueue::Show(popup);
    ASSERT_TRUE(play.WaitUntil([&] { return popup.activeInHierarchy(); }, 5));
    play.RunFor(1);
    EXPECT_FALSE(IsShown()) << "it makes way for the next one";
    popup.SetActive(false);
    EXPECT_TRUE(play.WaitUntil([this] { return Title() == "Saved"; }, 1));
}

TEST_F(Band, GoesOnInAPause)
{
    Clock::SetScale(0.000001f);
    hud->Show_Warning_Not("Saved", true);
    play.RunFor(0.2f);
    const float height = pill->LocalPosition().y;
    EXPECT_NE(height, 0);
    play.RunFor(0.1f);
    EXPECT_NE(pill->LocalPosition().y, height);
    EXPECT_NEAR(SecondsShown() + 0.3f, 2.6f, 0.1f);
}

TEST_F(Band, HoldsItsLinesBetweenMessages)
{
    NotificationBand::SetObjective("Clean the yard 1/5");
    NotificationBand::SetStanding("Go home");
    play.RunFor(5);
    EXPECT_EQ(Title(), "Go home");
    hud->Show_Warning_Not("Saved", true);
    EXPECT_TRUE(play.WaitUntil([this] { return Title() == "Saved"; }, 0.4f));
    EXPECT_TRUE(play.WaitUntil([this] { return Title() == "Go home"; }, 4));
    NotificationBand::ClearStanding();
    EXPECT_TRUE(play.WaitUntil([this] { return Title() == "Clean the yard"; }, 1));
    Texts::SetLanguage("German");
    EXPECT_EQ(Title(), "Räume den Hof auf");
    Texts::SetLanguage("English");

    play.RunFor(1);
    EXPECT_FLOAT_EQ(Fill(), 0.2f);
    NotificationBand::SetObjective("Clean the yard 2/5");
    play.RunFor(0.2f);
    EXPECT_EQ(BadgeText("Chip"), "2/5");
    EXPECT_GT(Fill(), 0.2f);
    EXPECT_LT(Fill(), 0.4f);
    EXPECT_GT(CircleSize(), 1.1f);
    play.RunFor(1);
    EXPECT_FLOAT_EQ(Fill(), 0.4f);
    NotificationBand::SetObjective("Clean the yard 2/5");
    play.RunFor(0.2f);
    EXPECT_EQ(CircleSize(), 1);
    NotificationBand::NudgeObjective();
    play.RunFor(0.2f);
    EXPECT_GT(CircleSize(), 1.1f);

    NotificationBand::ClearObjective();
    EXPECT_TRUE(play.WaitUntil([this] { return !IsShown(); }, 1));
}

TEST_F(BandByTouch, KeepsItsLinesOffPopups)
{
    NotificationBand::SetObjective("Clean the yard 1/5");
    EXPECT_TRUE(play.WaitUntil([this] { return IsShown(); }, 3));
    PopupQueue::ShowNow(PanelId::Panel_SuccessCarSpotParking); // one that doesn't stop the player
    EXPECT_TRUE(play.WaitUntil([this] { return !IsShown(); }, 1));
    PanelHandle(PanelId::Panel_SuccessCarSpotParking).SetActive(false);
    EXPECT_TRUE(play.WaitUntil([this] { return IsShown(); }, 3));
    SceneObject* service = SceneObject::Create("a service's, which nobody queues", &hud->Object());
    service->Add<Rectangle>()->Stretch();
    service->Add<Picture>();
    EXPECT_TRUE(play.WaitUntil([this] { return !IsShown(); }, 1));
}

TEST_F(Band, CostsNothingWhileNothingChanges)
{
    for (const char* objective : {"", "Clean the yard 1/5"}) {
        NotificationBand::SetObjective(objective);
        play.RunFor(2);
        const Canvas& canvas = *Canvas::Of(*pill);
        const uint32_t changes = canvas.Changes(), version = pill->PoseVersion();
        size_t fewest = SIZE_MAX; // in a second: something else may still be loading
        for (int second = 0; second < 4 && fewest > 0; ++second) {
            const size_t before = AllocationCount();
            play.RunFor(1);
            fewest = std::min(fewest, AllocationCount() - before);
        }
        EXPECT_EQ(fewest, 0u) << objective;
        EXPECT_EQ(canvas.Changes(), changes) << objective;
        EXPECT_EQ(pill->PoseVersion(), version) << objective;
    }
}

TEST_F(Band, ShrinksLongTexts)
{
    const Rectangle& slot = *pill->Parent()->Get<Rectangle>();
    const Label& title = *pill->FindChild("Title")->Get<Label>();
    struct Case {
        std::string text;
        bool isOnOneLine;
        float size;
    };
    const Case cases[] = {{"Saved", true, 25},
                          {Repeated("ten units ", 4), true, 19},
                          {Repeated("ten units ", 6), false, 20},
                          {Repeated("ten units ", 16), false, 13}};
    for (const auto& [text, isOnOneLine, size] : cases) {
        NotificationBand::SetStanding(text);
        play.RunFor(1);
        EXPECT_EQ(title.wraps, !isOnOneLine) << text;
        EXPECT_EQ(title.fontSize, size) << text;
        EXPECT_LE(pill->Get<Rectangle>()->Size().x, slot.Size().x + 0.01f) << text;
    }
}

TEST_F(Band, StandsBetweenItsNeighbours)
{
    Find::First<NotificationBand>()->Object().Destroy();
    SceneObject* canvas = SceneObject::Create("Hud");
    canvas->Add<Rectangle>();
    canvas->Add<Canvas>();
    SceneObject* details = SceneObject::Create("Panel_Details", SceneObject::Create("SafeArea", canvas));
    details->Parent()->Add<Rectangle>()->Stretch();
    details->Add<Rectangle>()->Stretch();
    const auto add = [](const char* name, SceneObject* parent, const Vec2& corner, const Vec2& position) {
        auto* area = SceneObject::Create(name, parent)->Add<Rectangle>();
        area->Place(corner, corner, position, {200, 80});
        return area;
    };
    add("AreaDealershipClosed", details, {0, 1}, {300, -70});
    Rectangle* right = add("RightArea", details, {1, 1}, {-300, -70});
    add("Area_Gems", &right->Object(), {0.5f, 0.5f}, {0, 0});
    SceneObject* older = SceneObject::Create("older", canvas);

    canvas->SetActive(false);
    canvas->Add<GameCanvas>()->NotificationTop = older;
    canvas->SetActive(true);
    EXPECT_FALSE(older->IsActiveItself());
    NotificationBand::SetStanding("Saved");
    play.RunFor(1);
    const auto corners = [] {
        return Find::First<NotificationBand>()->Object().FindChild("Slot")->Get<Rectangle>()->WorldCorners();
    };
    EXPECT_NEAR(corners()[1].x, 416, 0.01f);
    EXPECT_NEAR(corners()[1].y, 1080 - 25, 0.01f);
    EXPECT_NEAR(corners()[2].x, 1920 - 416, 0.01f);
    Canvas::SetScreenSize({2340, 1080});
    play.RunFor(0.1f);
    EXPECT_NEAR(corners()[2].x, 2340 - 416, 0.01f);
}

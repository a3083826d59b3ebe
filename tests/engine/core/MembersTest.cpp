// Members by name: what templates, bindings between scenes and panels, and calls by name stand on.
#include "engine/core/Members.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <gmock/gmock.h>

namespace Yard {

struct Price {
    int coins = 0;
    Ref<SceneObject> board;
};

class Gate : public Component {
    MEMBERS_BY_NAME

public:
    Event<int> onPaid;
    std::string heard;

private:
    Ref<Gate> next;
    std::vector<Price> prices;
    int unlisted = 3;

    void Open() { heard += "open "; }
    void Open(int coins) { heard += "open " + std::to_string(coins) + " "; }
    void Show(SceneObject* object, const std::string& text) { heard += object->Name() + text + " "; }
    void Follow(Ref<Gate> other) { next = other; }
    void Fail() { throw std::runtime_error("stuck"); }

    friend struct GateAccess;
};

class WideGate final : public Gate {
    MEMBERS_BY_NAME
};

struct GateAccess {
    static auto& Next(Gate& gate) { return gate.next; }
    static auto& Prices(Gate& gate) { return gate.prices; }
    static auto& Unlisted(Gate& gate) { return gate.unlisted; }
};

}

RECORD(Yard::Price)
{
    FIELD(coins);
    FIELD(board);
}
KIND(Yard::Gate, Component)
{
    FIELD(onPaid);
    FIELD(next);
    FIELD(prices);
    OVERLOAD(Open, void());
    OVERLOAD(Open, void(int));
    OPERATION(Show);
}
KIND(Yard::WideGate, Yard::Gate) {}
MEMBERS(Yard::Gate)
{
    OPERATION(Follow);
    OPERATION(Fail);
}

using Yard::Gate;
using Yard::GateAccess;

TEST(Members, AreFoundByNameAlsoInTheBaseKind)
{
    const Kind* kind = Kinds::Find("Yard.WideGate");
    ASSERT_TRUE(kind);
    EXPECT_TRUE(kind->FindField("next"));
    EXPECT_FALSE(kind->FindField("unlisted"));

    Gate* gate = SceneObject::Create("gate")->Add<Yard::WideGate>();
    const Value coins = 5;
    kind->FindOperationFor("Open", {})->Call(*gate, {});
    kind->FindOperationFor("Open", {&coins, 1})->Call(*gate, {&coins, 1});
    const std::array<Value, 2> shown{Ref<Referable>(&gate->Object()), "!"};
    kind->FindOperationFor("Show", shown)->Call(*gate, shown);
    EXPECT_EQ(gate->heard, "open open 5 gate! ");

    const Value text = "five";
    EXPECT_FALSE(kind->FindOperationFor("Open", {&text, 1}));
    EXPECT_TRUE(kind->FindOperation("Fail", {})); // another concern lists it
    const Value wrongKind = Ref<Referable>(&gate->Object());
    EXPECT_THROW(kind->FindOperationFor("Follow", {&wrongKind, 1})->Call(*gate, {&wrongKind, 1}),
                 std::invalid_argument);
}

TEST(Members, ACopyKeepsListedFieldsAndPointsToItsOwnParts)
{
    SceneObject* yard = SceneObject::Create("yard");
    SceneObject* outside = SceneObject::Create("outside");
    Gate* left = SceneObject::Create("left", yard)->Add<Gate>();
    Gate* right = SceneObject::Create("right", yard)->Add<Gate>();
    GateAccess::Next(*left) = right;
    GateAccess::Unlisted(*left) = 9;
    GateAccess::Prices(*left) = {{100, yard}, {200, outside}};
    left->onPaid.authored = {{right, "Open", ArgumentMode::EventValues, {}, true}};
    left->onPaid.Add([left](int) { left->heard += "closure "; });

    Gate* copy = yard->Instantiate()->FindChild("left")->Get<Gate>();
    Gate* copiedRight = copy->Object().Parent()->FindChild("right")->Get<Gate>();
    ASSERT_NE(copiedRight, right);
    EXPECT_EQ(GateAccess::Next(*copy), copiedRight);
    EXPECT_EQ(GateAccess::Unlisted(*copy), 3);
    EXPECT_EQ(GateAccess::Prices(*copy)[0].board, copy->Object().Parent());
    EXPECT_EQ(GateAccess::Prices(*copy)[1].board, outside);

    copy->onPaid.Raise(42);
    EXPECT_EQ(copiedRight->heard, "open 42 ");
    EXPECT_EQ(copy->onPaid.RuntimeCount(), 0u);
    EXPECT_EQ(left->heard + right->heard, "");
}

TEST(Members, ListenersBearChangesAndFailures)
{
    SceneObject* object = SceneObject::Create("gate");
    Gate* gate = object->Add<Gate>();
    Gate* other = SceneObject::Create("other")->Add<Gate>();
    gate->onPaid.authored = {{gate, "Fail", ArgumentMode::None, {}, true},
                             {gate, "Open", ArgumentMode::Int, Value(7), true},
                             {gate, "Open", ArgumentMode::None, {}, false},
                             {object, "SetActive", ArgumentMode::Bool, Value(false), true}};
    ListenerId second = 0;
    gate->onPaid.Add([&](int) {
        gate->heard += "first ";
        gate->onPaid.Remove(second);
        gate->onPaid.Add([&](int) { gate->heard += "late "; });
    });
    second = gate->onPaid.Add([&](int) { gate->heard += "never "; });
    gate->onPaid.Add(other, [&](int) { gate->heard += "owned "; });
    gate->onPaid.Raise(1);
    EXPECT_EQ(gate->heard, "open 7 first owned ");
    EXPECT_FALSE(object->IsActive());

    other->Object().Destroy();
    gate->heard.clear();
    gate->onPaid.Raise(1);
    EXPECT_EQ(gate->heard, "open 7 first late ");
}

TEST(Members, AMessageReachesAllThatKnowIt)
{
    SceneObject* yard = SceneObject::Create("yard");
    Gate* gates[] = {yard->Add<Gate>(), yard->Add<Yard::WideGate>()};
    yard->Send("Open", {5});
    yard->Send("Open", {"five"});
    yard->Send("Close");
    for (const Gate* gate : gates)
        EXPECT_EQ(gate->heard, "open 5 ");
}

TEST(Members, AListenerMayReplaceItsEvent)
{
    const std::pair<void (*)(Event<>&), int> cases[] = {
        {[](Event<>& event) { event = Event<>(); }, 1},
        {[](Event<>& event) { event.Clear(); }, 1},
        {[](Event<>& event) { Event<>().Swap(event); }, 2}, // what is swapped out is heard to its end
    };
    for (const auto& [replace, expected] : cases) {
        Event<> event;
        int heard = 0;
        event.Add([&event, &heard, replace] {
            replace(event);
            ++heard;
        });
        event.Add([&heard] { ++heard; });
        event.Raise();
        event.Raise();
        EXPECT_EQ(heard, expected);
        EXPECT_EQ(event.RuntimeCount(), 0u);
    }
}

TEST(Ref, ReadsAsNoneOnceItsTargetIsDestroyed)
{
    SceneObject* object = SceneObject::Create("car");
    const Ref<SceneObject> car = object;
    const Ref<Gate> gate = object->Add<Gate>();
    std::map<Ref<SceneObject>, int, RefOrder> places{{car, 4}};
    gate->Destroy();
    EXPECT_FALSE(gate);
    EXPECT_FALSE(object->Get<Gate>());
    EXPECT_TRUE(car);

    object->Destroy();
    EXPECT_FALSE(car);
    EXPECT_EQ(car, nullptr);
    EXPECT_THROW(car->Name(), MissingObject);
    Loop::RunFrame(0.01);
    EXPECT_FALSE(Ref<SceneObject>(SceneObject::Create("next")) == car); // though it took the place
    EXPECT_EQ(places.at(car), 4);
}

TEST(Found, NothingEndsOnlyTheCallbackAndIsToldOnce)
{
    SceneObject* yard = SceneObject::Create("yard");
    Gate* gate = SceneObject::Create("gate", yard)->Add<Gate>();
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[=] { yard->Get<Gate>()->heard = ""; }, "yard has no Gate"},
        {[=] { gate->Object().FindPath(std::string("../") + "shed")->Destroy(); },
         "yard/gate has no ../shed"},
        {[=] { gate->Object().Child(2)->Destroy(); }, "yard/gate has no child of that number"},
        {[=] { yard->Parent()->Destroy(); }, "yard has no parent"},
        {[] { Find::First<Yard::WideGate>()->heard = ""; }, "the scenes have no WideGate"},
        {[] { Find::Object("shed")->Destroy(); }, "the scenes have no shed"},
        {[] { Ref<Gate>()->heard = ""; }, "a reference leads to no Gate"},
    };
    Log::Capture log;
    for (const auto& [action, message] : cases)
        gate->onPaid.Add(gate, [action](int) { action(); });
    gate->onPaid.Raise(1);
    gate->onPaid.Raise(1);
    ASSERT_EQ(log.Lines().size(), std::size(cases));
    for (size_t i = 0; i < std::size(cases); ++i)
        EXPECT_EQ(log.Lines()[i].message, cases[i].second + std::string(" (in yard/gate)"));
}

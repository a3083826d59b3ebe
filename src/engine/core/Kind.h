// What the game knows by text name: the kinds of components with their fields, events and operations.
//
// A component registers itself in its own .cpp, one short line a member, private ones included:
//
//     KIND(Hearthforge::GameCanvas, Component)
//     {
//         FIELD(startMoney);
//         FIELD(onLevelUp);
//         OPERATION(Show_Panel_PutOnSale);
//     }
//
// A class that several concerns fill lists the members of each in that concern's own .cpp:
//
//     MEMBERS(Hearthforge::GameCanvas)
//     {
//         FIELD(auctionPanel);
//         OPERATION(BuyAuctionEntryGems);
//     }
//
// The class says MEMBERS_BY_NAME in its header; the macros are in Members.h and stand outside namespaces.
// Only members that data or calls by name use are listed; those of the base kind are found too.
#pragma once

#include "engine/core/Value.h"
#include "engine/core/ValueType.h"

#include <cstddef>
#include <functional>
#include <span>
#include <string>
#include <vector>

class Component;
class SceneObject;

struct Operation {
    using Thunk = void (*)(Referable& target, const void* member, std::span<const Value> arguments);

    const char* name;
    std::span<const ArgumentKind> parameters;
    Thunk thunk; // shared by all operations of one signature
    alignas(void*) std::byte member[2 * sizeof(void*)];

    void Call(Referable& target, std::span<const Value> arguments) const { thunk(target, member, arguments); }
};

// Which of the frequent callbacks a kind has work for; the others are never made.
struct Callbacks {
    bool frame = false;
    bool lateFrame = false;
    bool physicsStep = false;
    bool trigger = false; // any of the three
    bool triggerStayed = false;
};

// What the registrations of a class list.
struct MemberList {
    std::vector<Field> fields;
    std::vector<Operation> operations;
    int order = 0; // kinds with a lower number get their frame calls earlier
};

class Kind {
public:
    Kind(std::string_view typeName, const Kind* const* baseKind, Component* (*makeOne)(), Callbacks handled,
         const MemberList& listed);

    const std::string& Name() const { return name; }         // "Hearthforge.GameCanvas"
    std::string_view ShortName() const { return shortName; } // "GameCanvas"
    const Kind* Base() const { return base ? *base : nullptr; }
    bool IsA(const Kind& other) const;
    bool IsAbstract() const { return !create; }
    const Callbacks& Handles() const { return callbacks; }
    int Order() const { return members.order; }
    uint32_t Number() const { return number; } // in the order of registration

    const std::vector<Field>& Fields() const { return members.fields; }             // without the base's
    const std::vector<Operation>& Operations() const { return members.operations; } // without the base's
    const std::vector<Field>& AllFields() const;                                    // with the base's
    const Field* FindField(std::string_view fieldName) const;                       // the base's too
    const Operation* FindOperation(std::string_view operationName,
                                   std::span<const ArgumentKind> parameters) const;
    const Operation* FindOperationFor(std::string_view operationName, std::span<const Value> arguments) const;

    Component* Make(SceneObject& object) const; // throws for abstract kinds

private:
    std::string name;
    std::string_view shortName;
    const Kind* const* base;
    Component* (*create)();
    Callbacks callbacks;
    uint32_t number;
    const MemberList& members;
    mutable std::vector<Field> allFields; // made when first asked for: bases may register later
};

// Runs over every reference that a value holds, also inside lists, records and authored listeners.
void ForEachReference(const ValueType& type, void* value, const std::function<void(Ref<Referable>&)>& action);

namespace Kinds {

const Kind* Find(std::string_view fullName);
const std::vector<const Kind*>& All();

}

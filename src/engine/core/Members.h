// The registration of members by name: included by the .cpp of a component, never by a header.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Kind.h"
#include "engine/core/SceneObject.h"
#include "engine/core/ValueTypes.h"

#include <cstring>
#include <type_traits>

// What an operation may take: bool, int, enums, float, texts, and references or pointers to objects.
template <class T>
struct ArgumentOf;

// The types must match exactly. The general template is only declared, so an operation that takes
// a double or an unsigned number fails to compile, and From() converts nothing: a value that holds
// an int doesn't serve for a float.
template <class T>
requires std::is_same_v<T, bool> || std::is_same_v<T, float> || std::is_same_v<T, int32_t>
struct ArgumentOf<T> {
    static constexpr ArgumentKind kind = std::is_same_v<T, bool>    ? ArgumentKind::Bool
                                         : std::is_same_v<T, float> ? ArgumentKind::Float
                                                                    : ArgumentKind::Int;
    static T From(const Value& value) { return std::get<T>(value); }
};
template <class T>
requires std::is_enum_v<T>
struct ArgumentOf<T> {
    static constexpr ArgumentKind kind = ArgumentKind::Int;
    // Enums travel as their number. The cast doesn't check that an enumerator has it.
    static T From(const Value& value) { return T(std::get<int32_t>(value)); }
};
template <>
struct ArgumentOf<std::string> {
    static constexpr ArgumentKind kind = ArgumentKind::Text;
    // Refers to the text inside the value, without a copy, so it lasts only as long as the
    // arguments do.
    static const std::string& From(const Value& value) { return std::get<std::string>(value); }
};
// The inherited From() gives a string, which turns into a view of the value's own text. An
// operation that wants to keep the text beyond the call has to copy it.
template <>
struct ArgumentOf<std::string_view> : ArgumentOf<std::string> {
};

void RequireKind(const Ref<Referable>& object, const Kind* wanted); // throws when it is something else

template <class T>
struct ArgumentOf<Ref<T>> {
    static constexpr ArgumentKind kind = ArgumentKind::Object;
    static Ref<T> From(const Value& value)
    {
        const Ref<Referable>& object = std::get<Ref<Referable>>(value);
        // The Ref below is made from the bare id, so this check is what keeps an object of another
        // kind from passing as T. kindOf<T> is read at the call, when the registrations have long
        // run.
        RequireKind(object, kindOf<T>);
        return Ref<T>::FromId(object.Id());
    }
};
template <class T>
struct ArgumentOf<T*> {
    static constexpr ArgumentKind kind = ArgumentKind::Object;
    // Goes through the Ref, so a pointer gets the same check of its kind.
    static T* From(const Value& value) { return ArgumentOf<Ref<T>>::From(value).Get(); }
};

// Calls a member function whose class has been forgotten. There is one thunk for each signature,
// not for each method: all operations of type void(bool) share one Call() and differ only in the
// stored member pointer. So an Operation can be a plain struct with a plain function pointer.
template <class Result, class... Arguments>
struct OperationThunk {
    using Member = Result (Referable::*)(Arguments...);

    // Const and references are stripped first, so `const std::string&` counts as std::string. The
    // array is static, so it outlives the registration that hands it on.
    static constexpr std::array<ArgumentKind, sizeof...(Arguments)> kinds{
        ArgumentOf<std::remove_cvref_t<Arguments>>::kind...};

    // The caller has to match three things: `member` holds a pointer of exactly this signature,
    // `target` is of the class it came from, and `arguments` has at least one value for each
    // parameter, since the index isn't checked. What the operation returns is dropped.
    static void Call(Referable& target, const void* member, std::span<const Value> arguments)
    {
        Member operation;
        // Copied out, as the stored bytes are neither typed nor sure to be aligned as a member
        // pointer.
        std::memcpy(&operation, member, sizeof operation);
        // Pairs each parameter with the value at its position: for (bool, float), arguments[0] is
        // read as bool and arguments[1] as float.
        [&]<size_t... i>(std::index_sequence<i...>)
        {
            (target.*operation)(ArgumentOf<std::remove_cvref_t<Arguments>>::From(arguments[i])...);
        }
        (std::index_sequence_for<Arguments...>());
    }
};

// Stores a method under its name, with T erased. T is deduced from the pointer, so for an
// inherited method it is the class that declares it, not the one being registered.
template <class T, class Result, class... Arguments>
void AddOperation(MemberList& members, const char* name, Result (T::*member)(Arguments...))
{
    using Thunk = OperationThunk<Result, Arguments...>;
    // Seen as a member of Referable, pointers of all classes have one type for each signature. The
    // cast compiles only where T derives from Referable, and not virtually.
    auto shared = static_cast<typename Thunk::Member>(member);
    Operation operation{name, Thunk::kinds, &Thunk::Call, {}};
    // The size of a member pointer depends on the platform; one that doesn't fit stops the build
    // instead of writing past the buffer.
    static_assert(sizeof shared <= sizeof operation.member);
    std::memcpy(operation.member, &shared, sizeof shared);
    members.operations.push_back(operation);
}
template <class T, class Result, class... Arguments>
void AddOperation(MemberList& members, const char* name, Result (T::*member)(Arguments...) const)
{
    AddOperation(members, name, reinterpret_cast<Result (T::*)(Arguments...)>(member));
}

// All that is listed of T, in however many files.
template <class T>
MemberList& ListedMembers()
{
    // One list for each T in the whole program, made at the first call. The order in which the
    // statics of different .cpp files run isn't fixed, so KIND or MEMBERS may come first, and the
    // order of entries from different files isn't fixed either.
    static MemberList members;
    return members;
}

template <class T>
struct MemberRegistration {
    // The construction is all that matters: it runs `list` once, while the program starts, and
    // keeps nothing.
    explicit MemberRegistration(void (*list)(MemberList&)) { list(ListedMembers<T>()); }
};

// Lives as a static made by KIND, and holds the Kind itself, so it has to last as long as anything
// uses kindOf<T>.
template <class T, class Base>
class KindRegistration {
public:
    // Takes the address of kindOf<Base>, not its value, since the base may sit in another file and
    // register later.
    explicit KindRegistration(const char* name)
        : members(&MembersOf<T>::List),
          kind(name, &kindOf<Base>, Maker(), MembersOf<T>::template Handled<>(), ListedMembers<T>())
    {
        kindOf<T> = &kind;
    }

private:
    // Gives the function that makes a T, or null where none can: for kinds that aren't components,
    // are abstract or need constructor arguments. The choice falls at compile time, so `new T`
    // isn't even compiled for those. Whoever calls the function takes over a bare pointer.
    static constexpr Component* (*Maker())()
    {
        if constexpr (!std::is_base_of_v<Component, T> || !std::is_default_constructible_v<T>)
            return nullptr;
        else
            return []() -> Component* { return new T; };
    }
    // Has to stay above `kind`: members are constructed in the order of declaration, so this
    // file's entries are listed before the Kind is made from them.
    MemberRegistration<T> members;
    Kind kind;
};

// Runs the list into a temporary and keeps its fields alone, so an ORDER inside a RECORD has no
// effect.
struct RecordRegistration {
    RecordRegistration(std::vector<Field>& fields, void (*list)(MemberList&))
    {
        MemberList members;
        list(members);
        fields = std::move(members.fields);
    }
};

// Builds a member pointer type from a plain signature: void(bool) for T becomes void (T::*)(bool),
// which tells OVERLOAD's cast which function is meant. The type isn't const, so const overloads
// can't be chosen with it.
template <class T, class Signature>
struct MemberOfType;
template <class T, class Result, class... Arguments>
struct MemberOfType<T, Result(Arguments...)> {
    using Type = Result (T::*)(Arguments...);
};

#define BM_JOIN_(left, right) left##right
#define BM_JOIN(left, right) BM_JOIN_(left, right)

// The braces written after the macro become the body of List(). Handled() finds out which
// callbacks a component overrides: the type of &Any::OnFrame names the class that declares it, so
// it is a pointer into Component only while neither the type nor a base between has its own. The
// fourth flag stands for any of the three trigger callbacks, the fifth for OnTriggerStayed alone.
// `Any` makes the function a template, without which `if constexpr` would still compile the
// component's branch for other types.
#define KIND(Type, BaseType)                                                                                 \
    template <>                                                                                              \
    struct MembersOf<Type> {                                                                                 \
        using Self = Type;                                                                                   \
        static void List(MemberList& members);                                                               \
        template <class Any = Self>                                                                          \
        static constexpr Callbacks Handled()                                                                 \
        {                                                                                                    \
            using Call = void (Component::*)();                                                              \
            using TriggerCall = void (Component::*)(Collider&);                                              \
            if constexpr (std::is_base_of_v<Component, Any>) {                                               \
                static_assert(offsetof(Any, instanceIndex) == offsetof(Component, instanceIndex),            \
                              #Type ": a component comes before its other bases");                           \
                return {!std::is_same_v<decltype(&Any::OnFrame), Call>,                                      \
                        !std::is_same_v<decltype(&Any::OnLateFrame), Call>,                                  \
                        !std::is_same_v<decltype(&Any::OnPhysicsStep), Call>,                                \
                        !std::is_same_v<decltype(&Any::OnTriggerEntered), TriggerCall> ||                    \
                            !std::is_same_v<decltype(&Any::OnTriggerStayed), TriggerCall> ||                 \
                            !std::is_same_v<decltype(&Any::OnTriggerLeft), TriggerCall>,                     \
                        !std::is_same_v<decltype(&Any::OnTriggerStayed), TriggerCall>};                      \
            }                                                                                                \
            return {};                                                                                       \
        }                                                                                                    \
    };                                                                                                       \
    static const KindRegistration<Type, BaseType> BM_JOIN(kindRegistration, __LINE__)(#Type);                \
    void MembersOf<Type>::List([[maybe_unused]] MemberList& members)

// What one concern adds to the members of a kind, in its own .cpp.
#define MEMBERS(Type)                                                                                        \
    namespace {                                                                                              \
    struct BM_JOIN(ConcernAt, __LINE__);                                                                     \
    }                                                                                                        \
    template <>                                                                                              \
    struct MembersOf<BM_JOIN(ConcernAt, __LINE__)> {                                                         \
        using Self = Type;                                                                                   \
        static void List(MemberList& members);                                                               \
    };                                                                                                       \
    static const MemberRegistration<Type> BM_JOIN(memberRegistration,                                        \
                                                  __LINE__)(&MembersOf<BM_JOIN(ConcernAt, __LINE__)>::List); \
    void MembersOf<BM_JOIN(ConcernAt, __LINE__)>::List([[maybe_unused]] MemberList& members)

// A plain struct that templates fill, field by field.
#define RECORD(Type)                                                                                         \
    template <>                                                                                              \
    struct MembersOf<Type> {                                                                                 \
        using Self = Type;                                                                                   \
        static void List(MemberList& members);                                                               \
    };                                                                                                       \
    static const RecordRegistration BM_JOIN(recordRegistration, __LINE__)(recordFieldsOf<Type>,              \
                                                                          &MembersOf<Type>::List);           \
    void MembersOf<Type>::List([[maybe_unused]] MemberList& members)

// Works only where `Self` and `members` exist, as in the bodies of KIND, MEMBERS and RECORD. The
// member's own name becomes the registered text, so renaming one renames the other.
#define FIELD(name)                                                                                          \
    members.fields.push_back(                                                                                \
        {#name, uint32_t(offsetof(Self, name)), &ValueTypeOf<decltype(Self::name)>::Get()})
// Needs a name with a single function behind it; with overloads the type can't be deduced.
#define OPERATION(name) AddOperation(members, #name, &Self::name)
// One of several operations of a name, told apart by what it takes: OVERLOAD(Show, void(bool)).
#define OVERLOAD(name, signature)                                                                            \
    AddOperation(members, #name, static_cast<typename MemberOfType<Self, signature>::Type>(&Self::name))
// A kind has one order and the last setting wins. Across files it isn't fixed which is last, so
// set it in one place.
#define ORDER(number) members.order = (number)

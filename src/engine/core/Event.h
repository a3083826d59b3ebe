// Events that data and code listen to, such as a button's click.
//
// Authored listeners come from templates, or from bindings made while the game runs: they stay readable
// data, so code can look a button up by the operation it calls, switch one listener off or replace them all.
// Run-time listeners are closures; one that was added with an owner ends with it.
#pragma once

#include "engine/core/Value.h"

#include <array>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

// What an authored listener hands to its operation; stored data uses the numbers.
enum class ArgumentMode : uint8_t { EventValues, None, Object, Int, Float, Text, Bool };

struct AuthoredListener {
    Ref<Referable> target;
    std::string operation;
    ArgumentMode mode = ArgumentMode::None;
    Value argument;
    bool isOn = true;
};

class EventBase {
public:
    std::vector<AuthoredListener> authored;

    bool Calls(std::string_view operation) const; // by an authored listener, also one that is off
    std::span<const ArgumentKind> ArgumentKinds() const { return kinds; }

protected:
    explicit EventBase(std::span<const ArgumentKind> argumentKinds) : kinds(argumentKinds) {}
    void CallAuthored(std::span<const Value> values) const;
    static void ReportException(Ref<Referable> owner); // inside a catch block

private:
    std::span<const ArgumentKind> kinds;
};

template <class T>
constexpr ArgumentKind EventArgumentKind()
{
    if constexpr (std::is_same_v<T, bool>)
        return ArgumentKind::Bool;
    else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
        return ArgumentKind::Int;
    else if constexpr (std::is_floating_point_v<T>)
        return ArgumentKind::Float;
    else if constexpr (std::is_convertible_v<T, std::string_view>)
        return ArgumentKind::Text;
    else
        return ArgumentKind::Object;
}

template <class T>
Value EventValue(const T& value)
{
    constexpr ArgumentKind kind = EventArgumentKind<T>();
    if constexpr (kind == ArgumentKind::Int)
        return int32_t(value);
    else if constexpr (kind == ArgumentKind::Float)
        return float(value);
    else if constexpr (kind == ArgumentKind::Text)
        return std::string(value);
    else if constexpr (kind == ArgumentKind::Bool)
        return value;
    else
        return Ref<Referable>::FromId(value.Id());
}

using ListenerId = uint32_t;

template <class... Arguments>
class Event final : public EventBase {
public:
    using Action = std::function<void(Arguments...)>;

    Event() : EventBase(argumentKinds) {}
    Event(const Event& other) : EventBase(other) {} // a copy holds the authored listeners only
    Event& operator=(const Event& other)            // and takes the place of all that were here
    {
        authored = other.authored;
        RemoveRuntime();
        return *this;
    }

    ListenerId Add(Action action) { return Append(Ref<Referable>(), false, std::move(action)); }
    ListenerId Add(Ref<Referable> owner, Action action) { return Append(owner, true, std::move(action)); }

    void Remove(ListenerId id)
    {
        EndIf([id](const Listener& listener) { return listener.id == id; });
    }
    void RemoveAllOf(Ref<Referable> owner)
    {
        EndIf([owner](const Listener& listener) { return listener.isOwned && listener.owner == owner; });
    }
    void RemoveRuntime()
    {
        EndIf([](const Listener&) { return true; });
    }
    void Clear() // a fresh event: authored and run-time listeners go
    {
        authored.clear();
        RemoveRuntime();
    }
    void Swap(Event& other)
    {
        authored.swap(other.authored);
        runtime.swap(other.runtime);
    }
    size_t RuntimeCount() const { return runtime ? runtime->listeners.size() : 0; }

    // Authored listeners first. Those added meanwhile wait for the next time, those removed aren't called.
    void Raise(Arguments... arguments)
    {
        if (!authored.empty())
            CallAuthored(std::array<Value, sizeof...(Arguments)>{EventValue(arguments)...});
        if (Runtime* called = runtime.get())
            called->Raise(arguments...);
    }

private:
    struct Listener {
        ListenerId id;
        Ref<Referable> owner;
        bool isOwned;
        bool hasEnded;
        Action action;
    };

    // Apart from the event, so that a listener may replace or destroy the event that calls it.
    struct Runtime {
        std::vector<std::unique_ptr<Listener>> listeners; // each keeps its address while others are added
        ListenerId lastId = 0;
        uint32_t raising = 0;
        bool isLeft = false; // its event is gone

        void Raise(Arguments... arguments)
        {
            const size_t count = listeners.size();
            ++raising;
            for (size_t i = 0; i < count; ++i) {
                Listener& listener = *listeners[i];
                if (listener.isOwned && !listener.owner)
                    listener.hasEnded = true;
                if (listener.hasEnded)
                    continue;
                try {
                    listener.action(arguments...);
                } catch (...) {
                    ReportException(listener.owner);
                }
            }
            if (--raising == 0)
                CleanUp();
        }
        void CleanUp()
        {
            if (isLeft)
                delete this;
            else
                std::erase_if(listeners, [](const auto& listener) { return listener->hasEnded; });
        }
    };
    struct Leave {
        void operator()(Runtime* left) const
        {
            left->isLeft = true;
            if (left->raising == 0)
                left->CleanUp();
        }
    };

    static constexpr std::array<ArgumentKind, sizeof...(Arguments)> argumentKinds{
        EventArgumentKind<std::remove_cvref_t<Arguments>>()...};

    ListenerId Append(Ref<Referable> owner, bool isOwned, Action action)
    {
        if (!runtime)
            runtime.reset(new Runtime);
        const ListenerId id = ++runtime->lastId;
        runtime->listeners.push_back(
            std::make_unique<Listener>(id, owner, isOwned, false, std::move(action)));
        return id;
    }
    template <class Test>
    void EndIf(Test test)
    {
        if (!runtime)
            return;
        for (const auto& listener : runtime->listeners)
            listener->hasEnded |= test(*listener);
        if (runtime->raising == 0)
            runtime->CleanUp();
    }

    std::unique_ptr<Runtime, Leave> runtime; // none: nobody has listened yet
};

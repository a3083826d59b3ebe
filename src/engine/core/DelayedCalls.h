// Operations called after a while of game time, for the components that asked.
#pragma once

#include <concepts>
#include <cstdint>
#include <string_view>

class Component;

// What is to be called: an operation by its name, or a function of the component: &Shop::Finish.
struct DelayedOperation {
    template <class Text>
    requires std::convertible_to<Text, std::string_view> DelayedOperation(const Text& operation)
        : name(operation)
    {
    }
    template <class T>
    DelayedOperation(void (T::*operation)()) : function(static_cast<void (Component::*)()>(operation))
    {
    }

    std::string_view name;
    void (Component::*function)() = nullptr;
};

class DelayedCalls {
public:
    // Every 0 seconds means once.
    static void Add(Component& component, const DelayedOperation& operation, float after, float every);
    static void Cancel(Component& component, const DelayedOperation& operation);
    static void CancelAllOf(Component& component);
    static bool IsPending(const Component& component, const DelayedOperation& operation);
    static void MakeDue();

private:
    static void End(uint32_t call);
};

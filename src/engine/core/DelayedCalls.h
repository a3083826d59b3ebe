// Operations called by name after a while of game time, for the components that asked.
#pragma once

#include <string_view>

class Component;

class DelayedCalls {
public:
    // Every 0 seconds means once.
    static void Add(Component& component, std::string_view operation, float after, float every);
    static void Cancel(const Component& component, std::string_view operation);
    static void CancelAllOf(const Component& component);
    static bool IsPending(const Component& component, std::string_view operation);
    static void MakeDue();
};

// Operations called by name after a while of game time, for the components that asked.
#pragma once

#include <string_view>

class Component;

class DelayedCalls {
public:
    static void Add(Component& component, std::string_view operation, float after,
                    float every); // every 0: once
    static void Cancel(const Component& component, std::string_view operation);
    static void CancelAllOf(const Component& component);
    static bool IsPending(const Component& component, std::string_view operation);
    static void MakeDue();
};

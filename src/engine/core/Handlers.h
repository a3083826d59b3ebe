// Operations that only data calls, listed with what they do in place of a member function:
//
//     HANDLER(BuyFuelCar, Buy(self, Refuelling));
#pragma once

#include "engine/core/Members.h"

template <class T, class Handler>
void AddHandler(MemberList& members, const char* name, Handler)
{
    members.operations.push_back(
        {name,
         {},
         [](Referable& target, const void*, std::span<const Value>) { Handler()(static_cast<T&>(target)); },
         {}});
}

#define HANDLER(name, ...) AddHandler<Self>(members, #name, []([[maybe_unused]] Self& self) { __VA_ARGS__; })

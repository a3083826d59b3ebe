// What a look-up found, perhaps nothing:
//
//     car->FindPath("Doors/Left")->Destroy(); // the door must be there
//     if (const auto button = Get<Button>())  // or it may be
//         button->Press();
//
// `->` on nothing ends only the running callback, as that of a Ref does, and the log names what was looked
// for. So keep it with auto; it becomes a plain pointer where one is wanted, but that checks nothing.
#pragma once

#include "engine/core/Ref.h"

#include <string_view>

class SceneObject;

// What nothing was found for: only read when `->` fails.
struct LookUp {
    RefId where;                // the object that was searched; none: all scenes
    const char* name = nullptr; // none: a component was looked for, by its kind

    [[noreturn]] void ThrowMissing(const Kind* wanted) const;
};

template <class T>
class Found {
public:
    Found(T* found, LookUp lookUp) : target(found), origin(lookUp) {}

    T* Get() const { return target; }
    operator T*() const { return target; }
    T* operator->() const
    {
        if (!target) [[unlikely]]
            origin.ThrowMissing(kindOf<T>);
        return target;
    }
    T& operator*() const { return *operator->(); }

private:
    T* target;
    LookUp origin;
};

const char* KeepText(std::string_view text); // for as long as the program runs

template <class T>
Found<T> FoundByName(T* found, std::string_view name, RefId where = {})
{
    return {found, {where, found ? nullptr : KeepText(name)}};
}

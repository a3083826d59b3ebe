// References to scene objects and components that read as none once their target is destroyed.
//
// A reference is a slot and a generation: 8 bytes, copied like a number, and its target need only be
// declared. Its hash and order outlive the target, so it may be the key of a map.
#pragma once

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <type_traits>

class Kind;

// The kind that T was registered as; readable where T is only declared.
template <class T>
inline const Kind* kindOf = nullptr;

[[noreturn]] void ThrowNotRegistered(const char* function);

template <class T>
const Kind& KindOf()
{
    if (!kindOf<T>) [[unlikely]]
        ThrowNotRegistered(__PRETTY_FUNCTION__);
    return *kindOf<T>;
}

struct RefId {
    uint32_t slot = 0;
    uint32_t generation = 0;
    auto operator<=>(const RefId&) const = default;
};

// What a reference can lead to. It is always the first base, so its address is the address of the whole.
class Referable {
public:
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;
    virtual ~Referable();

    RefId Id() const { return id; }
    const Kind& GetKind() const { return *kind; }

protected:
    Referable();
    void ForgetReferences(); // from now on every reference to this reads as none

    const Kind* kind = nullptr;

private:
    friend class Kind;
    RefId id;
};

// Thrown by `->` on nothing; the border of the running callback catches it.
class MissingObject : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

namespace RefTable {

struct Slot {
    void* object;
    uint32_t generation;
};
inline constexpr uint32_t Capacity = 1u << 22;
extern Slot slots[Capacity]; // pages that no object has used yet take no memory
[[noreturn]] void ThrowMissing(const Kind* wanted);

}

template <class T>
class Found;

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(const T* target)
    {
        if (target)
            id = reinterpret_cast<const Referable*>(target)->Id();
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(Ref<U> other) : id(other.Id()) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Found<U>& found) : Ref(found.Get()) {}

    T* Get() const
    {
        const RefTable::Slot& slot = RefTable::slots[id.slot];
        return slot.generation == id.generation ? static_cast<T*>(slot.object) : nullptr;
    }
    T* operator->() const
    {
        T* target = Get();
        if (!target) [[unlikely]]
            RefTable::ThrowMissing(kindOf<std::remove_const_t<T>>);
        return target;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get() != nullptr; }

    RefId Id() const { return id; }
    static Ref FromId(RefId id)
    {
        Ref ref;
        ref.id = id;
        return ref;
    }

    friend bool operator==(Ref left, Ref right) { return left.Get() == right.Get(); }
    friend bool operator==(Ref left, std::nullptr_t) { return !left.Get(); }
    friend bool operator==(Ref left, const T* right) { return left.Get() == right; }
    friend bool operator==(Ref left, const Found<T>& right) { return left.Get() == right.Get(); }

private:
    RefId id;
};

// Order and hash of the reference itself, for maps; they stay the same when the target is gone.
struct RefOrder {
    template <class T>
    bool operator()(Ref<T> left, Ref<T> right) const
    {
        return left.Id() < right.Id();
    }
};
struct RefHash {
    template <class T>
    size_t operator()(Ref<T> ref) const
    {
        return std::hash<uint64_t>()(uint64_t(ref.Id().slot) << 32 | ref.Id().generation);
    }
};
struct SameRef {
    template <class T>
    bool operator()(Ref<T> left, Ref<T> right) const
    {
        return left.Id() == right.Id();
    }
};

// Work that goes on over many frames, written from top to bottom:
//
//     Routine Door::Open()
//     {
//         co_await Wait::Seconds(0.5f);
//         while (angle < 90) {
//             Turn();
//             co_await Wait::Frame();
//         }
//         co_await Fade(); // another routine, as a part of this one
//     }
//
// A component starts it with StartRoutine. It outlives the call that makes it: so it is no lambda, and takes
// its arguments by value, objects as Ref. When it is cut short, its locals are cleaned up like those of any
// function; a step that is running at that moment runs to its end first.
#pragma once

#include "engine/core/Ref.h"

#include <bit>
#include <coroutine>
#include <exception>
#include <source_location>
#include <string_view>
#include <type_traits>
#include <utility>

class Component;

class Routine {
public:
    struct promise_type {
        std::coroutine_handle<> outer; // goes on when this one has ended
        std::exception_ptr failure;
        const char* function;

        promise_type(std::source_location written = std::source_location::current())
            : function(written.function_name())
        {
        }
        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        auto final_suspend() noexcept
        {
            struct BackToOuter {
                bool await_ready() noexcept { return false; }
                std::coroutine_handle<> await_suspend(Handle ended) noexcept
                {
                    const std::coroutine_handle<> next = ended.promise().outer;
                    return next ? next : std::noop_coroutine();
                }
                void await_resume() noexcept {}
            };
            return BackToOuter();
        }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }
    };
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine()
    {
        if (handle)
            handle.destroy();
    }

    auto operator co_await() const&
    {
        struct Inner {
            Handle inner;
            bool await_ready() { return !inner || inner.done(); }
            std::coroutine_handle<> await_suspend(std::coroutine_handle<> waiting)
            {
                inner.promise().outer = waiting;
                return inner;
            }
            void await_resume()
            {
                if (inner && inner.promise().failure)
                    std::rethrow_exception(inner.promise().failure);
            }
        };
        return Inner{handle};
    }

private:
    friend class Routines;
    explicit Routine(Handle created) : handle(created) {}
    Handle handle;
};

template <class Argument>
constexpr bool IsRoutinesOwn =
    !std::is_reference_v<Argument> && !std::is_same_v<std::remove_cv_t<Argument>, std::string_view>;

// A member function's object comes first, and lives as long as its routines. A lambda, whose type isn't
// complete yet where this is asked, would be gone with all that it holds.
template <class First>
constexpr bool MayComeFirst = [] {
    if constexpr (IsRoutinesOwn<First>)
        return true;
    else if constexpr (requires { sizeof(std::remove_cvref_t<First>); })
        return std::is_base_of_v<Referable, std::remove_cvref_t<First>>;
    return false;
}();

template <class First, class... Rest>
struct std::coroutine_traits<Routine, First, Rest...> {
    static_assert(MayComeFirst<First> && (IsRoutinesOwn<Rest> && ...),
                  "a routine is a component's function or a free one, and takes its arguments by value: no "
                  "lambda, no reference, no string_view");
    using promise_type = Routine::promise_type;
};

// Leads to a started routine; copies lead to the same one.
class RoutineHandle {
public:
    bool IsRunning() const;
    bool IsDone() const { return !IsRunning(); }
    void Stop(); // afterwards, as from the start, it leads to none
    explicit operator bool() const { return IsRunning(); }

private:
    friend class Routines;
    RefId id;
};

// Steps the routines; the frame loop and the components are its only callers.
class Routines {
public:
    enum class Queue { Frame, PhysicsStep, EndOfFrame };
    using Condition = bool (*)(void* context);

    static RoutineHandle Start(Component& owner, Routine routine);
    static void Stop(RefId id);
    static void StopAllOf(Component& owner);
    static bool IsRunning(RefId id);
    static size_t Count();
    static void SetFirstOf(Component& owner, uint32_t slot); // the list of a component's routines

    static void BeginFrame(); // who begins to wait from now on waits for the next frame
    static void Step(Queue queue);

    // Called by what a routine awaits, while that routine runs.
    static void WaitIn(Queue queue, std::coroutine_handle<> waiting);
    static void WaitSeconds(float seconds, bool isRealTime, std::coroutine_handle<> waiting);
    static void WaitUntil(Condition condition, void* context, std::coroutine_handle<> waiting);
};

namespace Wait {

template <Routines::Queue queue>
struct InQueue {
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<> waiting) const { Routines::WaitIn(queue, waiting); }
    void await_resume() const {}
};
using Frame = InQueue<Routines::Queue::Frame>;
using PhysicsStep = InQueue<Routines::Queue::PhysicsStep>;
using EndOfFrame = InQueue<Routines::Queue::EndOfFrame>;

// At least one frame passes, also for no time at all.
struct Seconds {
    float seconds; // of game time
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<> waiting) const
    {
        Routines::WaitSeconds(seconds, false, waiting);
    }
    void await_resume() const {}
};
struct RealSeconds {
    float seconds; // also in a pause
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<> waiting) const
    {
        Routines::WaitSeconds(seconds, true, waiting);
    }
    void await_resume() const {}
};

// Asked once a frame, at once for the first time.
template <class Test>
struct Until {
    Test test;
    explicit Until(Test condition) : test(std::move(condition)) {}
    bool await_ready() { return test(); }
    void await_suspend(std::coroutine_handle<> waiting)
    {
        // Most conditions hold one pointer: asking them then needs no look into the routine's memory.
        if constexpr (sizeof(Test) == sizeof(void*) && std::is_trivially_copyable_v<Test> &&
                      std::is_invocable_v<const Test&>)
            Routines::WaitUntil([](void* held) -> bool { return std::bit_cast<const Test>(held)(); },
                                std::bit_cast<void*>(test), waiting);
        else
            Routines::WaitUntil([](void* self) -> bool { return static_cast<Until*>(self)->test(); }, this,
                                waiting);
    }
    void await_resume() const {}
};

// For whatever says when it is done: a load, a started routine, a result from elsewhere.
template <class Work>
auto For(const Work& work)
{
    return Until([work] { return work.IsDone(); });
}

}

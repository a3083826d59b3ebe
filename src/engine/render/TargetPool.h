// Pictures to draw into for part of a frame, kept between frames for whoever asks for the same kind.
#pragma once

#include "engine/render/RenderTarget.h"

class TargetPool {
public:
    class Loan {
    public:
        Loan() = default;
        Loan(Loan&& other) noexcept : target(std::exchange(other.target, nullptr)) {}
        Loan& operator=(Loan&& other) noexcept
        {
            std::swap(target, other.target);
            return *this;
        }
        ~Loan()
        {
            if (target)
                TargetPool::Return(*target);
        }
        RenderTarget& operator*() const { return *target; }
        RenderTarget* operator->() const { return target; }
        explicit operator bool() const { return target != nullptr; }

    private:
        friend class TargetPool;
        explicit Loan(RenderTarget& lent) : target(&lent) {}
        RenderTarget* target = nullptr;
    };

    static Loan Borrow(const TargetOptions& options);
    static void EndFrame(); // lets go of what nobody has asked for lately

private:
    static void Return(RenderTarget& target);
};

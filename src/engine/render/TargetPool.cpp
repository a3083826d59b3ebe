/*
 * Lends render targets by their options, reusing a free one that matches exactly before making
 * another. A Loan gives its target back when it ends.
 */
#include "engine/render/TargetPool.h"

#include <algorithm>

namespace {

struct Entry {
    std::unique_ptr<RenderTarget> target;
    bool isLent;
    int idleFrames;
};

constexpr int KeptFrames = 30;

}

// Loans point at the targets themselves, which stay in place when this vector grows because each
// is allocated on its own.
static std::vector<Entry> entries;

TargetPool::Loan TargetPool::Borrow(const TargetOptions& options)
{
    for (Entry& entry : entries)
        if (!entry.isLent && entry.target->Options() == options) {
            entry.isLent = true;
            entry.idleFrames = 0;
            return Loan(*entry.target);
        }
    entries.push_back({std::make_unique<RenderTarget>(options), true, 0});
    return Loan(*entries.back().target);
}

void TargetPool::Return(RenderTarget& target)
{
    // A shared depth must not reach the next borrower.
    target.ShareDepth(nullptr);
    for (Entry& entry : entries)
        if (entry.target.get() == &target)
            entry.isLent = false;
}

void TargetPool::EndFrame()
{
    // Lent targets don't age; a free one goes at the 31st call in a row without a loan.
    std::erase_if(entries, [](Entry& entry) { return !entry.isLent && ++entry.idleFrames > KeptFrames; });
}

#include "engine/core/Allocations.h"

#include <cstdlib>
#include <new>

static thread_local size_t count = 0;

size_t AllocationCount()
{
    return count;
}

// The sanitizers bring their own, which must stay a matching pair.
#if !__has_feature(address_sanitizer) && !__has_feature(thread_sanitizer)

void* operator new(size_t size)
{
    ++count;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}

void operator delete(void* memory) noexcept
{
    std::free(memory);
}

void operator delete(void* memory, size_t) noexcept
{
    std::free(memory);
}

#endif

#include "engine/core/Allocations.h"

#include <cstdlib>
#include <malloc.h>
#include <new>

static thread_local size_t count = 0, refused = 0;

void GiveBackFreedMemory()
{
    malloc_trim(0);
}

size_t AllocationCount()
{
    return count;
}

void RefuseAllocation(size_t number)
{
    refused = number;
}

// The thread sanitizer's own can't be replaced.
#if !__has_feature(thread_sanitizer)

// What a closed panel gives back the next one takes: returned to the system between, it would come anew page
// by page, which doubled the time of reading a template.
static const bool keepsFreedMemory = mallopt(M_MMAP_THRESHOLD, 4 << 20) && mallopt(M_TRIM_THRESHOLD, 8 << 20);

static void* Take(size_t size)
{
    return ++count != refused ? std::malloc(size) : nullptr;
}

void* operator new(size_t size)
{
    if (void* memory = Take(size))
        return memory;
    throw std::bad_alloc();
}

// The address sanitizer's own would take what comes from it and goes back below for a mistake.
void* operator new(size_t size, const std::nothrow_t&) noexcept
{
    return Take(size);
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

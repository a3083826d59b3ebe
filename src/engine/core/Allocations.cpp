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

// The sanitizers bring their own, which must stay a matching pair.
#if !__has_feature(address_sanitizer) && !__has_feature(thread_sanitizer)

// What a closed panel gives back the next one takes: returned to the system between, it would come anew page
// by page, which doubled the time of reading a template.
static const bool keepsFreedMemory =
    mallopt(M_MMAP_THRESHOLD, 4 << 20) && mallopt(M_TRIM_THRESHOLD, 8 << 20);

void* operator new(size_t size)
{
    if (++count != refused)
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

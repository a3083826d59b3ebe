// Counts how often the calling thread asks for memory, for measurements that promise to need none.
#pragma once

#include <cstddef>

size_t AllocationCount();

// The request that brings the count to this number fails: almost any step can be made to throw like that.
void RefuseAllocation(size_t number);

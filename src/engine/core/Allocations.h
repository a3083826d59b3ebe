// How often the calling thread has asked for memory, for measurements that promise to need none.
#pragma once

#include <cstddef>

size_t AllocationCount();

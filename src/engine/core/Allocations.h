// The process's memory: what was freed stays at hand for those who ask next, until it is given back.
#pragma once

#include <cstddef>

void GiveBackFreedMemory(); // takes some milliseconds: after loading, while nobody sees it

// How often the calling thread has asked for memory, for measurements that promise to need none.
size_t AllocationCount();

// The request that brings the count to this number fails: almost any step can be made to throw like that.
void RefuseAllocation(size_t number);

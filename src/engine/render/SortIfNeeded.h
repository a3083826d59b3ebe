// Puts a list in order, keeping that of equals. A list that is in order already, as most are in most frames,
// costs no memory.
#pragma once

#include <algorithm>
#include <vector>

template <class T, class Before>
void SortIfNeeded(std::vector<T>& list, Before before)
{
    if (!std::is_sorted(list.begin(), list.end(), before))
        std::stable_sort(list.begin(), list.end(), before);
}

// A list for the duration of a function, from a store that is used again and again, so that loops over
// children, components or listeners can run over a copy without allocating.
#pragma once

#include <memory>
#include <vector>

template <class T>
class Borrowed {
public:
    Borrowed()
    {
        if (used == lists.size())
            lists.push_back(std::make_unique<std::vector<T>>());
        list = lists[used++].get();
    }
    ~Borrowed()
    {
        list->clear();
        --used;
    }
    Borrowed(const Borrowed&) = delete;
    Borrowed& operator=(const Borrowed&) = delete;

    std::vector<T>& operator*() const { return *list; }
    std::vector<T>* operator->() const { return list; }
    auto begin() const { return list->begin(); }
    auto end() const { return list->end(); }

private:
    static inline thread_local std::vector<std::unique_ptr<std::vector<T>>> lists;
    static inline thread_local size_t used = 0;
    std::vector<T>* list;
};

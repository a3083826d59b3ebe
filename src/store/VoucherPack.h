// Vouchers for the workshops, with some gems on top.
#pragma once

#include <cstdint>
#include <string_view>

struct VoucherPack {
    std::string_view id; // in the store
    const char *title, *term;
    int32_t repair, paint, wash, gems;
    int32_t pair; // the theme
    bool big;
};

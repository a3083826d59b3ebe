#include "ui/Utils.h"

std::string Utils::FormatPrice(int64_t price, bool bold)
{
    std::string text = std::to_string(price);
    const int firstDigit = price < 0 ? 1 : 0;
    for (int place = int(text.size()) - 3; place > firstDigit; place -= 3)
        text.insert(size_t(place), 1, '.');
    return bold ? "<b>" + text + "</b>" : text;
}

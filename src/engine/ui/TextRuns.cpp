#include "engine/ui/TextRuns.h"

#include "engine/core/ValueTypes.h"

namespace {

struct Look {
    int bold = 0;
    std::vector<Color> colors;
    std::vector<float> sizes;
};

template <class T>
bool Push(std::vector<T>& list, std::string_view text)
{
    T value{};
    if (!ValueFromText(value, text))
        return false;
    list.push_back(value);
    return true;
}

template <class T>
bool Pop(std::vector<T>& list)
{
    if (list.empty())
        return false;
    list.pop_back();
    return true;
}

// What a tag changes about the text behind it; false when it is none.
bool Apply(std::string_view tag, Look& look, std::string& sprite)
{
    const size_t equals = tag.find('=');
    const std::string_view name = tag.substr(0, equals);
    std::string_view value = equals == tag.npos ? "" : tag.substr(equals + 1);
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"')
        value = value.substr(1, value.size() - 2);
    if (tag == "b")
        return ++look.bold;
    if (tag == "/b")
        return look.bold > 0 && look.bold-- > 0;
    if (name == "color")
        return Push(look.colors, value);
    if (tag == "/color")
        return Pop(look.colors);
    if (name == "size")
        return Push(look.sizes, value);
    if (tag == "/size")
        return Pop(look.sizes);
    if (name == "sprite" || name == "sprite name") {
        sprite = value;
        return !sprite.empty();
    }
    return false;
}

}

std::vector<TextRun> SplitIntoRuns(std::string_view text, bool hasTags)
{
    std::vector<TextRun> runs;
    Look look;
    const auto add = [&](std::string_view part, std::string sprite = "") {
        if (part.empty() && sprite.empty())
            return;
        TextRun& run = runs.emplace_back();
        run.text = part;
        run.sprite = std::move(sprite);
        run.isBold = look.bold > 0;
        if (!look.colors.empty())
            run.color = look.colors.back();
        run.size = look.sizes.empty() ? 0 : look.sizes.back();
    };

    size_t begin = 0;
    for (size_t open = text.find('<'); hasTags && open != text.npos; open = text.find('<', open + 1)) {
        const size_t close = text.find('>', open);
        if (close == text.npos)
            break;
        Look changed = look;
        std::string sprite;
        if (!Apply(text.substr(open + 1, close - open - 1), changed, sprite))
            continue;
        add(text.substr(begin, open - begin));
        look = std::move(changed);
        if (!sprite.empty())
            add("", std::move(sprite));
        begin = close + 1;
        open = close;
    }
    add(text.substr(begin));
    return runs;
}

#include "engine/ui/TextSpans.h"

#include "base/Unicode.h"
#include "engine/ui/Font.h"

#include <fribidi.h>

#include <algorithm>

namespace {

constexpr FriBidiChar SpriteCharacter = 0xFFFC;

// Latin, Greek and Cyrillic letters come before all that needs more care.
bool IsPlain(const TextRun& run)
{
    return std::ranges::none_of(run.text, [](char byte) { return static_cast<unsigned char>(byte) >= 0xD6; });
}

bool IsJoiner(char32_t character)
{
    return character == 0x200C || character == 0x200D;
}

// One for each character.
std::vector<FriBidiLevel> Levels(const std::vector<TextRun>& runs)
{
    std::vector<FriBidiChar> characters;
    for (const TextRun& run : runs) {
        if (!run.sprite.empty())
            characters.push_back(SpriteCharacter);
        for (std::string_view rest = run.text; !rest.empty();)
            characters.push_back(TakeCharacter(rest));
    }
    const auto count = FriBidiStrIndex(characters.size());
    std::vector<FriBidiCharType> types(characters.size());
    std::vector<FriBidiBracketType> brackets(characters.size());
    std::vector<FriBidiLevel> levels(characters.size());
    FriBidiParType direction = FRIBIDI_PAR_ON;
    fribidi_get_bidi_types(characters.data(), count, types.data());
    fribidi_get_bracket_types(characters.data(), count, types.data(), brackets.data());
    if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction,
                                            levels.data()) == 0)
        std::ranges::fill(levels, 0);
    return levels;
}

}

std::vector<TextSpan> SplitIntoSpans(const std::vector<TextRun>& runs, const std::shared_ptr<Font>& font)
{
    std::vector<TextSpan> spans;
    spans.reserve(runs.size());
    const auto fontOf = [&font](const TextRun& run) { return run.isBold ? font->Bold().get() : font.get(); };
    if (std::ranges::all_of(runs, IsPlain)) {
        for (const TextRun& run : runs)
            spans.push_back({&run, run.text, fontOf(run), 0});
        return spans;
    }

    const std::vector<FriBidiLevel> levels = Levels(runs);
    auto nextLevel = levels.begin();
    for (const TextRun& run : runs) {
        if (!run.sprite.empty()) {
            spans.push_back({&run, {}, fontOf(run), uint8_t(*nextLevel++)});
            continue;
        }
        TextSpan span{&run, {}, nullptr, 0};
        for (std::string_view rest = run.text; !rest.empty();) {
            const char* start = rest.data();
            const char32_t character = TakeCharacter(rest);
            const auto level = uint8_t(*nextLevel++);
            Font* lender = span.font && IsJoiner(character) ? span.font : &fontOf(run)->For(character);
            if (lender != span.font || level != span.level) {
                if (span.font)
                    spans.push_back(span);
                span = {&run, {start, 0}, lender, level};
            }
            span.text = {span.text.data(), size_t(rest.data() - span.text.data())};
        }
        spans.push_back(span);
    }
    return spans;
}

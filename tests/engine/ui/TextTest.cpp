// Texts: how tags are read, where lines break, and what happens when there isn't enough room.
#include "engine/ui/DistanceField.h"
#include "engine/ui/TextLayout.h"

#include <gmock/gmock.h>

namespace {

TextLayout Arrange(std::string_view text, const Vec2& room,
                   const std::function<void(TextStyle&)>& change = {})
{
    TextStyle style{.font = Font::Default(), .size = 40};
    if (change)
        change(style);
    TextLayout layout;
    layout.Arrange(text, true, style, room);
    return layout;
}

}

TEST(Text, TagsCutATextIntoRuns)
{
    struct Case {
        const char* text;
        std::vector<std::string> runs;
    };
    const Case cases[] = {
        {"Buy <b>this</b> car", {"Buy ", "*this", " car"}},
        {"<color=#FFCC44>36.000</color> <sprite name=coin>!", {"#36.000", " ", "[coin]", "!"}},
        {"<sprite=0><size=20>small</size>", {"[0]", "small"}},
        {"a < b, <unknown> and </b>", {"a < b, <unknown> and </b>"}},
        {"", {}},
    };
    for (const Case& each : cases) {
        std::vector<std::string> told;
        for (const TextRun& run : SplitIntoRuns(each.text, true))
            told.push_back(run.sprite.empty() ? (run.isBold  ? "*"
                                                 : run.color ? "#"
                                                             : "") +
                                                    run.text
                                              : "[" + run.sprite + "]");
        EXPECT_EQ(told, each.runs) << each.text;
    }
    EXPECT_EQ(SplitIntoRuns("<b>Ann</b>", false).at(0).text, "<b>Ann</b>"); // what a player typed
}

TEST(Text, LinesBreakBetweenWords)
{
    const float width = Arrange("one two", {0, 0}).extent.x;
    EXPECT_EQ(Arrange("one two three four", {width + 1, 0}).lineCount, 3);
    EXPECT_EQ(Arrange("one two\nthree", {1000, 0}).lineCount, 2);
    EXPECT_GT(Arrange("Unbreakablelongword", {width, 0}).lineCount, 1);
    const TextLayout free =
        Arrange("one two three four", {width, 0}, [](TextStyle& style) { style.wraps = false; });
    EXPECT_EQ(free.lineCount, 1);
}

TEST(Text, ShrinksBeforeAWordIsCutInTwo)
{
    for (const float smallest : {0.0f, 12.0f}) {
        const TextLayout text = Arrange("Fahrzeugbewertung starten", {300, 200},
                                        [&](TextStyle& style) { style.smallest = smallest; });
        EXPECT_EQ(text.lineCount, 2) << smallest;
        EXPECT_LT(text.fontSize, 40) << smallest;
    }
}

TEST(Text, ChineseAndJapaneseBreakBetweenLetters)
{
    const float letter = Arrange("车", {0, 0}).extent.x;
    struct Case {
        const char* text;
        std::vector<int> lines; // the letters of each
    };
    const Case cases[] = {
        {"达到 汽车经销店汽车", {6, 3}}, // not only at the space
        {"汽车汽车汽车、车", {5, 3}},    // a comma begins no line
        {"汽车汽车汽「车", {5, 2}},      // a bracket ends none
    };
    for (const Case& each : cases) {
        std::map<float, int> lines;
        for (const PlacedGlyph& glyph : Arrange(each.text, {letter * 6.4f, 0}).glyphs)
            ++lines[glyph.pen.y];
        std::vector<int> counts;
        for (const auto& [height, count] : lines)
            counts.push_back(count);
        EXPECT_EQ(counts, each.lines) << each.text;
    }
}

TEST(Text, AdaptsToTheRoomThereIs)
{
    const Vec2 room(200, 60);
    const TextLayout fitted =
        Arrange("A price that is too long", room, [](TextStyle& style) { style.smallest = 12; });
    EXPECT_LT(fitted.fontSize, 40);
    EXPECT_GE(fitted.fontSize, 12);
    EXPECT_LE(fitted.extent.x, room.x);
    EXPECT_LE(fitted.extent.y, room.y);

    const TextLayout cut = Arrange("A price that is too long", room, [](TextStyle& style) {
        style.wraps = false;
        style.overflow = TextOverflow::Ellipsis;
    });
    EXPECT_TRUE(cut.isCut);
    EXPECT_LE(cut.extent.x, room.x);

    // Right and below: the last letter ends where the room does.
    const TextLayout placed =
        Arrange("ab", room, [](TextStyle& style) { style.alignment = Alignment::LowerRight; });
    EXPECT_GT(placed.glyphs.back().pen.x, 150);
    EXPECT_GT(placed.glyphs.back().pen.y, 40);
}

TEST(Text, AllItsAlphabetsHaveLetters)
{
    for (const char* text : {"Zażółć gęślą jaźń", "Größe, façade, Ñandú", "Підприємство", "Ελληνικά", "سيارة",
                             "מכונית", "รถยนต์", "गाड़ी", "汽车", "くるま", "자동차"})
        for (const PlacedGlyph& glyph : Arrange(text, {0, 0}).glyphs)
            EXPECT_NE(glyph.glyph, 0u) << text;
}

TEST(Text, EachScriptRunsItsOwnWay)
{
    const auto pens = [](std::string_view text, const Vec2& room = {0, 0}) {
        std::vector<Vec2> found;
        for (const PlacedGlyph& glyph : Arrange(text, room).glyphs)
            found.push_back(glyph.pen);
        return found;
    };
    const float letter = pens("אב")[1].x;
    // Seen from left to right: the last letter of the word first, digits as they are written.
    const TextLayout mixed = Arrange("אב 12", {0, 0});
    const TextLayout digits = Arrange("12", {0, 0}), word = Arrange("אב", {0, 0});
    ASSERT_EQ(mixed.glyphs.size(), 4u);
    EXPECT_EQ(mixed.glyphs[0].glyph, digits.glyphs[0].glyph);
    EXPECT_EQ(mixed.glyphs[2].glyph, word.glyphs[0].glyph);
    EXPECT_EQ(word.glyphs[0].glyph, Arrange("ב", {0, 0}).glyphs[0].glyph);

    // The first line holds what is read first, and all begin at the right.
    const std::vector<Vec2> lines = pens("אאאא בב", {letter * 5, 0});
    ASSERT_EQ(lines.size(), 6u);
    EXPECT_LT(lines[3].y, lines[4].y);
    EXPECT_GT(lines[4].x, lines[0].x + letter);
}

TEST(Text, ADistanceFieldTellsHowFarTheEdgeIs)
{
    GlyphBitmap square{10, 10, std::vector<uint8_t>(100, 255)};
    const GlyphBitmap field = MakeDistanceField(square, 4);
    ASSERT_EQ(field.width, 18);
    const auto at = [&](int x, int y) { return int(field.coverage[size_t(y * 18 + x)]); };
    EXPECT_NEAR(at(9, 9), 255, 1);
    EXPECT_GT(at(4, 9), 128); // the outermost cells inside, and the first outside
    EXPECT_LT(at(3, 9), 128);
    EXPECT_NEAR(at(4, 9) - 128, 128 - at(3, 9), 34);
    EXPECT_EQ(at(0, 0), 0);
}

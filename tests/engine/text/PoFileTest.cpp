#include "engine/text/PoFile.h"

#include "engine/core/Random.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using testing::UnorderedElementsAre;

TEST(PoFile, TellsTermsAndTranslations)
{
    const PoFile file = ReadPoFile("\xEF\xBB\xBF"
                                   R"(# A translator's remark
msgid ""
msgstr "Language: de\n"

#: shop.cpp:12
msgid "Insufficent Money!"
msgstr "Nicht genug Geld!"

#, c-format
msgctxt "fuel1"
msgid "Your tank\n"
"is \"full\"."
msgstr ""
"Dein Tank\n"
"ist \"voll\"."
msgid "No blank line before"
msgstr "Schön"

#, fuzzy
#| msgid "older"
msgid "guessed"
msgstr "geraten"

msgid "not translated yet"
msgstr ""

#~ msgid "no longer used"
#~ msgstr "weg")",
                                   "German.po");
    EXPECT_THAT(file.errors, IsEmpty());
    EXPECT_THAT(file.texts, UnorderedElementsAre(Pair("Insufficent Money!", "Nicht genug Geld!"),
                                                 Pair("fuel1", "Dein Tank\nist \"voll\"."),
                                                 Pair("No blank line before", "Schön")));
}

TEST(PoFile, LeavesOutABrokenEntryAndTellsWhere)
{
    const struct {
        const char* entry;
        const char* error;
    } cases[] = {
        {"msgid \"a\"\nmsgstr \"b", "x.po:2: a text must stand between quotes"},
        {"msgid \"a\"\nmsgstr b", "x.po:2: a text must stand between quotes"},
        {"msgid \"a\"\nmsgstr \"b\\\"", "x.po:2: a backslash with an unknown meaning"},
        {"msgid \"a\"\nmsgstr \"\\q\"\n\"\\q\"", "x.po:2: a backslash with an unknown meaning"},
        {"msgid \"a\"\nmsgstr \"b\"c\"", "x.po:2: a quote inside a text needs a backslash"},
        {"\"a\"", "x.po:1: a text that belongs to nothing"},
        {"msgid \"a\"", "x.po:1: an entry needs both msgid and msgstr"},
        {"msgstr \"b\"", "x.po:1: an entry needs both msgid and msgstr"},
        {"msgid \"a\"\nmsgid_plural \"b\"\nmsgstr[0] \"c\"", "x.po:2: plural forms aren't supported"},
        {"msgid \"a\"\nmessage \"b\"", "x.po:2: \"message\" is no part of an entry"},
        {"msgid \"a\"\nmsgstr \"\xFC\"", "x.po:1: the text isn't UTF-8"},
        {"msgid \"a\"\nmsgstr \"b\"\n\nmsgid \"a\"\nmsgstr \"c\"", "x.po:4: \"a\" was translated before"},
    };
    for (const auto& [entry, error] : cases) {
        SCOPED_TRACE(entry);
        const PoFile file =
            ReadPoFile(std::string(entry) + "\r\n\r\nmsgid \"next\"\r\nmsgstr \"fine\"", "x.po");
        EXPECT_THAT(file.errors, ElementsAre(error));
        EXPECT_TRUE(file.texts.contains("next"));
    }
}

TEST(PoFile, BearsAnyBytes)
{
    const std::string_view pieces[] = {"msgid ", "msgstr ", "msgctxt",  "\"",       "\"a\"", "\\",
                                       "\n",     "#",       "#, fuzzy", "\xF0\x9F", " "};
    Random random(1);
    for (int i = 0; i < 2000; ++i) {
        std::string content;
        for (int length = random.Below(30); length > 0; --length)
            content += pieces[random.Below(int32_t(std::size(pieces)))];
        ReadPoFile(content, "x.po");
    }
}

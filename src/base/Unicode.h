// UTF-8 texts seen as UTF-16 code units, and Unicode's white space.
#pragma once

#include <string>
#include <string_view>

// Damaged sequences become U+FFFD, one for each byte that starts nothing.
std::u16string ToUtf16(std::string_view utf8);
std::string ToUtf8(std::u16string_view utf16);

// Takes the first character off a text that isn't empty; a damaged one counts as U+FFFD.
char32_t TakeCharacter(std::string_view& utf8);

// Writes the one or two code units of a character and tells how many.
int ToUnits(char32_t character, char16_t (&units)[2]);

bool IsWhiteSpace(char32_t character);
bool IsBlank(std::string_view utf8); // empty or white space only
std::string_view Trim(std::string_view utf8);
std::string ToUpper(std::string_view utf8);                            // the same in every language
bool EqualIgnoringCase(std::string_view left, std::string_view right); // ASCII letters only

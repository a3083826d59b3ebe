/*
 * Carries out the guarded half of the message format: text with a length byte in front, names as
 * typed, and the test whether a pose or an object can be used. All reading shares one flag,
 * isSound. Once it is false, each later read does nothing, so a caller can read a whole message
 * and ask only at the end.
 */
#include "packages/rooms/RoomWire.h"

#include "base/Unicode.h"

#include <algorithm>
#include <cmath>

namespace RoomWire {

void Writer::Text(const std::string& text, size_t longest)
{
    const auto isInsideCharacter = [&text](size_t place) {
        return place < text.size() && (uint8_t(text[place]) & 0xC0) == 0x80;
    };
    // The cut may fall within a character, so the end moves back to where one begins. With a limit
    // of 200 and a three-byte character at bytes 199 to 201, 199 bytes are written.
    auto size = uint8_t(std::min(text.size(), longest));
    while (size > 0 && isInsideCharacter(size))
        --size;
    Value(size);
    bytes.insert(bytes.end(), text.begin(), text.begin() + size);
}

bool Reader::Has(size_t count)
{
    isSound = isSound && rest.size() >= count;
    return isSound;
}

static bool IsUtf8(std::string_view text)
{
    constexpr char32_t Damaged = 0xFFFD;
    while (!text.empty())
        if (TakeCharacter(text) == Damaged)
            return false;
    return true;
}

void Reader::Text(std::string& text, size_t longest)
{
    uint8_t size = 0;
    Value(size);
    isSound = isSound && size <= longest;
    if (!Has(size))
        return;
    text.assign(reinterpret_cast<const char*>(rest.data()), size);
    rest = rest.subspan(size);
    // Has was true just before, so this can't make an unsound reader sound again.
    isSound = IsUtf8(text);
}

// Control characters, and those that turn the direction of writing or join letters unseen.
static bool IsHidden(char32_t character)
{
    const auto isBetween = [character](char32_t first, char32_t last) {
        return character >= first && character <= last;
    };
    return isBetween(0, 0x1F) || isBetween(0x7F, 0x9F) || character == 0xAD || character == 0x61C ||
           isBetween(0x200B, 0x200F) || isBetween(0x2028, 0x202E) || isBetween(0x2060, 0x206F) ||
           character == 0xFEFF || character == 0xFFFD || isBetween(0xE0000, 0xE0FFF);
}

std::string CleanName(std::string_view typed, size_t longest)
{
    std::string name;
    typed = Trim(typed);
    // Hidden characters are dropped without counting towards the limit.
    for (size_t count = 0; !typed.empty() && count < longest;) {
        const std::string_view before = typed;
        if (IsHidden(TakeCharacter(typed)))
            continue;
        name += before.substr(0, before.size() - typed.size());
        ++count;
    }
    // Trimmed again, since the cut may leave a space at the end: "abc def" cut to four characters
    // gives "abc".
    return std::string(Trim(name));
}

bool IsPossible(const Pose& pose)
{
    constexpr float Fastest = 400;
    const auto areWithin = [](float limit) {
        return [limit](float each) { return std::abs(each) <= limit; };
    };
    float turn = 0;
    for (const float each : pose.rotation)
        turn += each * each;
    // The squares may sum to between 0.9 and 1.1. A value that isn't a number fails these
    // comparisons and is refused too.
    return std::abs(turn - 1) < 0.1f && std::ranges::all_of(pose.position, areWithin(FarthestFromOrigin)) &&
           std::ranges::all_of(pose.velocity, areWithin(Fastest)) &&
           std::ranges::all_of(std::array{pose.steering, pose.throttle}, areWithin(1.01f));
}

bool IsPossible(const Object& object)
{
    // A kind read from a message is a raw byte and may lie beyond the enum.
    return object.kind <= ObjectKind::Car && IsPossible(object.pose);
}

}

#include "engine/prefs/PrefSalvage.h"

#include <algorithm>
#include <bit>
#include <fstream>
#include <limits>
#include <sstream>

namespace {

constexpr size_t PageSize = 4096; // of every save

std::string ReadFile(const std::filesystem::path& file)
{
    std::ostringstream bytes;
    bytes << std::ifstream(file, std::ios::binary).rdbuf();
    return std::move(bytes).str();
}

uint64_t NumberAt(std::string_view bytes, size_t place, size_t length)
{
    uint64_t number = 0;
    for (const char byte : bytes.substr(std::min(place, bytes.size()), length))
        number = number << 8 | uint8_t(byte);
    return number;
}

// The sums over all that the log holds up to some place.
struct LogSums {
    uint32_t first, second;

    bool operator==(const LogSums&) const = default;
    static LogSums At(std::string_view log, size_t at)
    {
        return {uint32_t(NumberAt(log, at, 4)), uint32_t(NumberAt(log, at + 4, 4))};
    }
    void Add(std::string_view bytes, bool isBigEndian)
    {
        const auto word = [&](size_t at) {
            uint32_t number = 0;
            for (size_t i = 0; i < 4; ++i)
                number |= uint32_t(uint8_t(bytes[at + i])) << 8 * (isBigEndian ? 3 - i : i);
            return number;
        };
        for (size_t at = 0; at < bytes.size(); at += 8) {
            first += word(at) + second;
            second += word(at + 4) + first;
        }
    }
};

// The log holds newer pages. Before each stand its number, the size of the file where a transaction ends
// here, two numbers that only this log has, and the sums.
void AddLog(std::string& pages, std::string_view log)
{
    constexpr size_t Begin = 32, Before = 24, Step = Before + PageSize;
    const bool isBigEndian = NumberAt(log, 3, 1) % 2 == 1;
    // A game that was killed may have left the last page of the log half written: that was never stored.
    const auto isWritten = [&](size_t at) {
        LogSums sums = LogSums::At(log, at == Begin ? Begin - 8 : at - Step + 16);
        sums.Add(log.substr(at, 8), isBigEndian);
        sums.Add(log.substr(at + Before, PageSize), isBigEndian);
        return sums == LogSums::At(log, at + 16);
    };
    const auto ownAt = [log](size_t at) { return NumberAt(log, at, 8); };
    const auto isOwn = [&](size_t at) { // one of the first two may be damaged
        return ownAt(at + 8) == ownAt(16) || ownAt(at + 8) == ownAt(Begin + 8);
    };
    size_t end = Begin;
    for (size_t at = Begin; at + Step <= log.size(); at += Step)
        if (isOwn(at) && NumberAt(log, at + 4, 4) != 0 && isWritten(at))
            end = at + Step;
    const size_t mostPages = (pages.size() + log.size()) / PageSize;
    for (size_t at = Begin; at < end; at += Step) {
        const size_t number = NumberAt(log, at, 4);
        if (!isOwn(at) || number == 0 || number > mostPages)
            continue;
        pages.resize(std::max(pages.size(), number * PageSize));
        log.copy(&pages[(number - 1) * PageSize], PageSize, at + Before);
    }
}

class RowFinder {
public:
    explicit RowFinder(std::string_view allPages) : pages(allPages) {}

    PrefValues FindAll()
    {
        for (size_t page = 0; page < pages.size(); page += PageSize)
            if (!ReadListed(page))
                Search(page);
        return std::move(rows);
    }

private:
    // A page begins with its kind and, further on, the number of its rows. Then it lists their places.
    bool ReadListed(size_t page)
    {
        constexpr uint64_t Inner = 2, Outer = 10;
        const uint64_t kind = NumberAt(pages, page, 1);
        if (kind != Inner && kind != Outer)
            return false;
        const size_t list = page + (kind == Inner ? 12 : 8), count = NumberAt(pages, page + 3, 2);
        size_t found = 0;
        for (size_t i = 0; i < std::min(count, PageSize / 2); ++i) {
            place = page + NumberAt(pages, list + 2 * i, 2) + (kind == Inner ? 4 : 0);
            found += ReadRow();
        }
        return found == count;
    }

    // Also finds some that were deleted, so it's for damaged pages only.
    void Search(size_t page)
    {
        for (size_t begin = page; begin < std::min(page + PageSize, pages.size());) {
            place = begin;
            begin = ReadRow() ? place : begin + 1;
        }
    }

    // Its length, the length of its header, the types of key and value, key and value.
    bool ReadRow()
    {
        const size_t length = ReadNumber();
        const size_t header = place;
        const size_t headerLength = ReadNumber();
        const size_t keyType = ReadNumber();
        const size_t valueType = ReadNumber();
        if (place - header != headerLength || keyType < 13 || keyType % 2 == 0)
            return false;
        const size_t keyLength = LengthOf(keyType);
        if (headerLength + keyLength + LengthOf(valueType) != length || length > pages.size())
            return false;
        place = header;
        const std::string row = ReadContent(length);
        if (row.size() != length)
            return false;
        PrefValue value = ValueOf(valueType, std::string_view(row).substr(headerLength + keyLength));
        if (value.index() != 0)
            rows.emplace(row.substr(headerLength, keyLength), std::move(value));
        return true;
    }

    // Seven bits a byte, the highest first; the last byte has no eighth.
    size_t ReadNumber()
    {
        size_t number = 0;
        for (int i = 0; i < 4 && place < pages.size(); ++i) {
            const uint8_t byte = uint8_t(pages[place++]);
            number = number << 7 | (byte & 0x7f);
            if (byte < 0x80)
                break;
        }
        return number;
    }

    static size_t LengthOf(size_t type)
    {
        constexpr size_t OfNumbers[12]{0, 1, 2, 3, 4, 6, 8, 8};
        return type < 12 ? OfNumbers[type] : (type - 12) / 2;
    }

    // A long row goes on in other pages, of which each names the next.
    std::string ReadContent(size_t length)
    {
        constexpr size_t Most = (PageSize - 12) * 64 / 255 - 23, Least = (PageSize - 12) * 32 / 255 - 23;
        constexpr size_t InOthers = PageSize - 4;
        size_t here = length;
        if (length > Most) {
            here = Least + (length - Least) % InOthers;
            if (here > Most)
                here = Least;
        }
        std::string content(pages.substr(place, here));
        place += here;
        for (size_t link = place; content.size() < length;) {
            link = (NumberAt(pages, link, 4) - 1) * PageSize;
            if (link + 4 >= pages.size())
                break;
            content += pages.substr(link + 4, std::min(InOthers, length - content.size()));
        }
        return content;
    }

    static PrefValue ValueOf(size_t type, std::string_view bytes)
    {
        const uint64_t bits = NumberAt(bytes, 0, 8);
        if (type == 0)
            return std::numeric_limits<float>::quiet_NaN();
        if (type == 7)
            return float(std::bit_cast<double>(bits));
        if (type == 8 || type == 9)
            return int32_t(type - 8);
        if (type <= 4) { // the sign is in the first byte
            const int unused = 64 - 8 * int(bytes.size());
            return int32_t(int64_t(bits << unused) >> unused);
        }
        if (type > 12 && type % 2 == 1)
            return std::string(bytes);
        return {};
    }

    std::string_view pages;
    size_t place = 0;
    PrefValues rows;
};

}

PrefValues SalvageRows(const std::filesystem::path& file)
{
    std::string pages = ReadFile(file);
    AddLog(pages, ReadFile(file.string() + "-wal"));
    return RowFinder(pages).FindAll();
}

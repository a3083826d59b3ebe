#include "engine/text/PoFile.h"

#include "base/Unicode.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

namespace {

class PoReader {
public:
    PoReader(std::string_view content, std::string_view fileName) : rest(content), name(fileName) {}
    PoFile Read();

private:
    enum Part { Context, Id, Translation, PartCount, None = -1 }; // in the order of an entry

    struct Entry {
        std::array<std::optional<std::string>, PartCount> parts;
        Part last = None;
        int line = 0;
        bool isFuzzy = false;
        bool isBroken = false;
    };

    void ReadLine(std::string_view line);
    void ReadComment(std::string_view line);
    void Begin(Part part, std::string_view quoted);
    void Append(std::string_view quoted);
    void EndEntry();
    void Break(std::string_view reason);
    void Report(int line, std::string_view reason);

    std::string_view rest;
    std::string_view name;
    int lineNumber = 0;
    Entry entry;
    PoFile file;
};

PoFile PoReader::Read()
{
    if (rest.starts_with("\xEF\xBB\xBF"))
        rest.remove_prefix(3); // some editors mark UTF-8 so
    while (!rest.empty()) {
        const size_t end = std::min(rest.find('\n'), rest.size());
        ++lineNumber;
        ReadLine(Trim(rest.substr(0, end)));
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    EndEntry();
    return std::move(file);
}

void PoReader::ReadLine(std::string_view line)
{
    if (line.empty())
        return EndEntry();
    if (line[0] == '#')
        return ReadComment(line);
    if (line[0] == '"')
        return Append(line);

    const std::string_view keyword = line.substr(0, line.find_first_of(" \t\""));
    const std::string_view quoted = Trim(line.substr(keyword.size()));
    if (keyword == "msgctxt")
        Begin(Context, quoted);
    else if (keyword == "msgid")
        Begin(Id, quoted);
    else if (keyword == "msgstr")
        Begin(Translation, quoted);
    else if (keyword == "msgid_plural" || keyword.starts_with("msgstr["))
        Break("plural forms aren't supported");
    else
        Break(fmt::format("\"{}\" is no part of an entry", keyword));
}

void PoReader::ReadComment(std::string_view line)
{
    if (entry.last == Translation)
        EndEntry();
    if (line.starts_with("#,") && line.find("fuzzy") != std::string_view::npos)
        entry.isFuzzy = true;
}

void PoReader::Begin(Part part, std::string_view quoted)
{
    if (part <= entry.last)
        EndEntry(); // no blank line between two entries
    if (entry.last == None)
        entry.line = lineNumber;
    entry.last = part;
    entry.parts[size_t(part)].emplace();
    Append(quoted);
}

void PoReader::Append(std::string_view quoted)
{
    if (entry.last == None)
        return Break("a text that belongs to nothing");
    if (quoted.size() < 2 || quoted.front() != '"' || quoted.back() != '"')
        return Break("a text must stand between quotes");
    quoted = quoted.substr(1, quoted.size() - 2);

    constexpr std::string_view codes = "nrt\\\"";
    constexpr std::string_view meanings = "\n\r\t\\\"";
    std::string& text = *entry.parts[size_t(entry.last)];
    for (size_t i = 0; i < quoted.size(); ++i) {
        if (quoted[i] == '"')
            return Break("a quote inside a text needs a backslash");
        if (quoted[i] != '\\') {
            text += quoted[i];
            continue;
        }
        const size_t code = ++i < quoted.size() ? codes.find(quoted[i]) : std::string_view::npos;
        if (code == std::string_view::npos)
            return Break("a backslash with an unknown meaning");
        text += meanings[code];
    }
}

void PoReader::EndEntry()
{
    const Entry ended = std::exchange(entry, {});
    if (ended.isBroken || ended.last == None)
        return;
    const auto& [context, id, translation] = ended.parts;
    if (!id || !translation)
        return Report(ended.line, "an entry needs both msgid and msgstr");
    const std::string& term = context ? *context : *id;
    if (term.empty() || translation->empty() || ended.isFuzzy)
        return; // the file's header, or no translation yet
    if (ToUtf8(ToUtf16(*translation)) != *translation)
        Report(ended.line, "the text isn't UTF-8");
    else if (!file.texts.emplace(term, *translation).second)
        Report(ended.line, fmt::format("\"{}\" was translated before", term));
}

// One error for each entry is enough.
void PoReader::Break(std::string_view reason)
{
    if (!entry.isBroken)
        Report(lineNumber, reason);
    entry.isBroken = true;
}

void PoReader::Report(int line, std::string_view reason)
{
    file.errors.push_back(fmt::format("{}:{}: {}", name, line, reason));
}

}

PoFile ReadPoFile(std::string_view content, std::string_view name)
{
    return PoReader(content, name).Read();
}

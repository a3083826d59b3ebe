/*
 * Parses a whole file with pugixml and turns offsets in its buffer into file name and line, for
 * its own errors and for those of its users.
 */
#include "engine/content/XmlFile.h"

#include "engine/content/AssetFiles.h"

#include <algorithm>
#include <stdexcept>

XmlFile::XmlFile(const std::string& fileName) : name(fileName)
{
    const std::optional<std::string> file = AssetFiles::Read(name);
    if (!file)
        throw std::runtime_error(name + ": can't be read");
    const std::string& text = *file;
    // Must come before the parsing, whose errors already need PlaceAt.
    for (size_t end = text.find('\n'); end != text.npos; end = text.find('\n', end + 1))
        lineEnds.push_back(ptrdiff_t(end));

    const pugi::xml_parse_result result = document.load_buffer(
        text.data(), text.size(), pugi::parse_default | pugi::parse_trim_pcdata, pugi::encoding_utf8);
    if (!result)
        throw std::runtime_error(PlaceAt(result.offset) + ": " + result.description());
    // pugixml itself accepts several outermost elements, and Top would show only the first.
    for (pugi::xml_node other = Top().next_sibling(); other; other = other.next_sibling())
        if (other.type() == pugi::node_element)
            throw std::runtime_error(PlaceOf(other) + ": a second outermost element");
}

std::string XmlFile::PlaceOf(pugi::xml_node node, pugi::xml_attribute attribute) const
{
    // Both names lie in the buffer that was parsed.
    return PlaceAt(node.offset_debug() + (attribute ? attribute.name() - node.name() : 0));
}

std::string XmlFile::PlaceAt(ptrdiff_t offset) const
{
    const auto line = std::ranges::lower_bound(lineEnds, offset) - lineEnds.begin() + 1;
    return name + ":" + std::to_string(line);
}

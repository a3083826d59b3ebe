// An XML file in memory, which knows where in the file everything stood.
#pragma once

#include <pugixml.hpp>

#include <string>
#include <vector>

class XmlFile {
public:
    // Safe on any thread. Throws std::runtime_error with file, line and reason.
    explicit XmlFile(const std::string& fileName);

    const std::string& Name() const { return name; }
    pugi::xml_node Top() const { return document.document_element(); }

    // For messages: "assets/panels/Shop.xml:12".
    std::string PlaceOf(pugi::xml_node node, pugi::xml_attribute attribute = {}) const;

private:
    std::string PlaceAt(ptrdiff_t offset) const;

    std::string name;
    pugi::xml_document document;
    std::vector<ptrdiff_t> lineEnds;
};

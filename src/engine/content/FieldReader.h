// Fills the registered fields of components and records from XML: attributes hold plain values, references
// and assets; child elements hold lists, records and listeners.
#pragma once

#include "engine/content/AssetType.h"
#include "engine/content/XmlFile.h"
#include "engine/core/Event.h"
#include "engine/core/Kind.h"

// The fields that an element can name: those of a kind with its bases, or those of a record.
struct FieldSet {
    const Kind* kind = nullptr;
    const std::vector<Field>* record = nullptr;

    const Field* Find(std::string_view name) const;
    const Field& Require(std::string_view name) const; // throws with the names that there are
};

class FieldReader {
public:
    explicit FieldReader(const XmlFile& xmlFile) : file(xmlFile) {}
    virtual ~FieldReader() = default;

    void ReadFields(const FieldSet& fields, void* owner, pugi::xml_node element);

    // Throws the first fault, if there was any: nobody gets half a template.
    void RequireSuccess() const;

    // For the content check: from now on assets aren't loaded, but whatever can be looked up is.
    static void BeginCheck();
    static bool IsChecking();

protected:
    // Runs one step; what it throws is a fault at that place, and the reading goes on.
    template <class Step>
    void Try(pugi::xml_node element, pugi::xml_attribute attribute, Step step)
    {
        try {
            step();
        } catch (const std::exception& exception) {
            Report(element, attribute, exception);
        }
    }
    void FailWith(const std::string& fault); // of another file, and reported there

    virtual Ref<Referable> FindReference(std::string_view path, const Kind* wanted);
    virtual AuthoredListener ReadListener(const EventBase& event, pugi::xml_node element);

    const XmlFile& file;

private:
    void Report(pugi::xml_node node, pugi::xml_attribute attribute, const std::exception& exception);
    void ReadAttribute(const Field& field, void* value, std::string_view text);
    void ReadChild(const Field& field, void* value, pugi::xml_node element);
    void ReadText(const ValueType& type, void* value, std::string_view text);

    std::string firstFault;
};

// What the fields written in an element need, so that it can be read before they are.
void CollectNeeds(const FieldSet& fields, pugi::xml_node element, std::vector<AssetNeed>& needs);

// Builds the tree of objects that a template or a scene file describes; docs/templates.md tells the format.
//
// First all objects and components are made, then their fields are filled: so every path finds its end.
#pragma once

#include "engine/content/AssetType.h"
#include "engine/content/FieldReader.h"
#include "engine/content/ObjectPath.h"

#include <optional>

class SceneObject;

class TemplateReader final : public FieldReader {
public:
    explicit TemplateReader(const XmlFile& xmlFile);
    ~TemplateReader() override;

    // Both throw the first fault, and then leave nothing behind.
    SceneObject* ReadTemplate();
    SceneObject* ReadScene(); // an object whose children belong at the top of a scene

    // The top of a file whose fields are still being filled: templates may refer to each other.
    static SceneObject* TopOfUnfinished(const std::string& fileName);

private:
    struct Filling {
        pugi::xml_node element;
        Ref<Component> component;
    };

    void MakeObject(SceneObject& parent, pugi::xml_node element);
    SceneObject* CopyTemplate(SceneObject& parent, std::string_view path);
    void CopyScene(std::string_view path);
    AssetType::Data FindOriginal(const AssetType& type, std::string_view path);
    SceneObject* Copy(SceneObject& parent, const SceneObject& original);
    void RequireRoom(const SceneObject& parent, int objects, int depth);
    void ReadObject(SceneObject& object, pugi::xml_node element, std::string_view attributeReadBefore);
    void ReadAttribute(SceneObject& object, std::string_view name, std::string_view text);
    void ReadComponent(SceneObject& object, pugi::xml_node element);
    void Remove(SceneObject& object, std::string_view path);
    SceneObject* Finish(SceneObject* finished);

    Ref<Referable> FindReference(std::string_view path, const Kind* wanted) override;
    AuthoredListener ReadListener(const EventBase& event, pugi::xml_node element) override;
    Ref<Referable> FindCallee(std::string_view path, std::string_view operation,
                              std::span<const ArgumentKind> arguments);

    SceneObject* holder; // above the top while it is being built
    SceneObject* top = nullptr;
    std::optional<ObjectFinder> finder;
    std::vector<Filling> fillings;
    SceneObject* current = nullptr; // whose fields are being filled
    int objectCount = 0;
    TemplateReader* outer; // reads a file that needs this one
};

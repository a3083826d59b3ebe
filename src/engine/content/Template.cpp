/*
 * Registers loaders for templates and scenes, which share the reading and the search for needs and
 * differ in the building. Read turns a file into a TemplateFile, NeedsOf walks its XML for the
 * assets it names, and BuildTemplate or BuildScene makes objects from it. FindInTemplate is the
 * way back in: fields that are being filled ask it for a template, which may itself still be
 * unfinished.
 */
#include "engine/content/Template.h"

#include "engine/content/AssetStore.h"
#include "engine/content/GltfReader.h"
#include "engine/content/KindNames.h"
#include "engine/content/Problems.h"
#include "engine/content/TemplateReader.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Model.h"

namespace {

// Finds what the objects of a file are made from and what their fields name.
struct NeedsWalker final : pugi::xml_tree_walker {
    std::vector<AssetNeed> needs;

    // traverse calls for_each only for what lies below the node it starts from, so the outermost
    // element is handed over here.
    bool begin(pugi::xml_node& top) override { return for_each(top); }
    bool for_each(pugi::xml_node& node) override
    {
        const std::string_view name = node.name(), parent = node.parent().name();
        if (name == "object") {
            if (const pugi::xml_attribute path = node.attribute("template"))
                needs.push_back({assetTypeOf<SceneObject>, path.value()});
        } else if (name == "scene") {
            if (const pugi::xml_attribute path = node.attribute("template"))
                needs.push_back({assetTypeOf<SceneContent>, path.value()});
        } else if (parent == "object" || parent == "change")
            if (const Kind* kind = FindKindNamed(name))
                CollectNeeds({kind, nullptr}, node, needs);
        // False would end the whole walk, not just this branch.
        return true;
    }
};

// A template is written as XML, or a model as it comes from the artists.
struct TemplateFile {
    // Null for a model. NeedsOf and BuildTemplate tell the two sorts of file apart by it.
    std::unique_ptr<XmlFile> text;
    ModelData model;
    Models::Meshes meshes;
    std::string fault; // of a model that couldn't be read
};

// A model names no other assets, so its list stays empty.
std::vector<AssetNeed> NeedsOf(const AssetType::Data& data)
{
    NeedsWalker walker;
    if (const auto* file = static_cast<const TemplateFile*>(data.get()); file->text)
        file->text->Top().traverse(walker);
    return std::move(walker.needs);
}

std::shared_ptr<TemplateFile> Read(const AssetFile& file)
{
    auto read = std::make_shared<TemplateFile>();
    if (file.file.ends_with(".glb")) {
        try {
            read->model = ReadGltf(file.file);
        } catch (const std::exception& exception) { // the game goes on with a box in its place
            // Kept instead of thrown, so that reading succeeds and BuildTemplate can report it.
            read->fault = exception.what();
            read->model = Models::StandIn(file.file);
        }
        read->meshes = Models::Pack(read->model);
    } else
        read->text = std::make_unique<XmlFile>(file.file);
    return read;
}

std::shared_ptr<SceneObject> BuildTemplate(const AssetFile&, TemplateFile& file)
{
    if (!file.fault.empty())
        Problems::Add(file.fault);
    // Building uses the file up: the meshes are moved out, and the reader takes attributes off the
    // XML.
    SceneObject* top = file.text ? TemplateReader(*file.text).ReadTemplate()
                                 : &Models::MakeTemplate(file.model, std::move(file.meshes));
    // Whoever lets go last destroys the tree through Destroy; a plain delete must not happen.
    return {top, [](SceneObject* unused) { unused->Destroy(); }};
}

std::shared_ptr<SceneContent> BuildScene(const AssetFile&, TemplateFile& file)
{
    // text is set here, as the scenes loader takes no extension but .xml.
    return std::make_shared<SceneContent>(TemplateReader(*file.text).ReadScene());
}

const AssetLoader<SceneObject> templates({.name = "template",
                                          .folders = {"templates", "panels", "models"},
                                          .extensions = {".xml", ".glb"},
                                          .needs = &NeedsOf},
                                         &Read, &BuildTemplate);
const AssetLoader<SceneContent>
    scenes({.name = "scene", .folders = {"scenes"}, .extensions = {".xml"}, .needs = &NeedsOf}, &Read,
           &BuildScene);

}

SceneContent::~SceneContent()
{
    holder->Destroy();
}

Ref<Referable> FindInTemplate(std::string_view path, const Kind* wanted)
{
    const ObjectPath target(path);
    const AssetStore::Entry asset = AssetStore::Find(*assetTypeOf<SceneObject>, target.steps);
    if (!asset)
        throw MissingAsset("template", target.steps);
    const auto made = std::static_pointer_cast<SceneObject>(AssetStore::Finish(*asset));
    SceneObject* top = made.get();
    // Still Finishing after Finish means that this call comes from within the template's own
    // building. Once its objects stand, its top can be handed out although fields are missing;
    // before that there is no top, and the reference is refused.
    if (asset->state == StoredAsset::State::Finishing) {
        top = TemplateReader::TopOfUnfinished(asset->file.file);
        if (!top)
            Refuse("{} is made from this template", target.steps);
    }
    // The caller gets no share in the asset, so the mark has to keep it. With |= a failed search
    // doesn't take back an earlier mark.
    asset->isKept |= top != nullptr;
    return top ? &target.PartOf(*top, wanted) : nullptr;
}

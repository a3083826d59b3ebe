#include "engine/content/Catalogue.h"

#include "engine/content/AssetFiles.h"
#include "engine/content/AssetStore.h"
#include "engine/content/Content.h"
#include "engine/content/FieldReader.h"
#include "engine/content/Problems.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Layers.h"
#include "engine/core/Members.h"
#include "engine/core/Startup.h"

namespace {

struct ContentPath {
    std::string text;
    bool operator==(const ContentPath&) const = default;
};
struct Layer {
    int number = -1;
    std::string name;
};
struct NumberedScene {
    int number = -1;
    ContentPath name;
};
struct KeyedContent {
    std::string key;
    ContentPath path;
};
struct KeyedFolder {
    std::string name;
    std::string key; // of each template in it, before its path
};
struct CatalogueFile {
    std::vector<Layer> layers;
    std::vector<NumberedScene> scenes;
    std::vector<KeyedContent> content;
    std::vector<KeyedFolder> folders;
};

bool ValueFromText(ContentPath& path, std::string_view text)
{
    path.text = text;
    if (FieldReader::IsChecking() &&
        std::ranges::none_of(AssetType::All(), [text](const AssetType* type) { return type->Has(text); }))
        throw MissingAsset("content", text);
    return true;
}

}

bool ValueFromText(ContentKey& key, std::string_view text)
{
    key.text = text;
    if (FieldReader::IsChecking() && Catalogue::PathOf(text).empty())
        throw MissingAsset("key", text);
    return true;
}

RECORD(Layer)
{
    FIELD(number);
    FIELD(name);
}
RECORD(NumberedScene)
{
    FIELD(number);
    FIELD(name);
}
RECORD(KeyedContent)
{
    FIELD(key);
    FIELD(path);
}
RECORD(KeyedFolder)
{
    FIELD(name);
    FIELD(key);
}
RECORD(CatalogueFile)
{
    FIELD(layers);
    FIELD(scenes);
    FIELD(content);
    FIELD(folders);
}

namespace {

const RecordAsset<CatalogueFile> asset("Catalogue");

// Without the file there are just no names.
const CatalogueFile& Lists()
{
    static const std::shared_ptr<CatalogueFile> lists = [] {
        auto loaded = Content::Load<CatalogueFile>("Catalogue");
        if (!loaded)
            return std::make_shared<CatalogueFile>();
        for (const Layer& layer : loaded->layers)
            Layers::Define(layer.number, layer.name);
        for (const KeyedFolder& folder : loaded->folders)
            for (const char* extension : {".xml", ".ogg"})
                for (const std::string& path : AssetFiles::List(folder.name, extension))
                    loaded->content.push_back({folder.key + path, {path}});
        return loaded;
    }();
    return *lists;
}

const StartupHook nameLayers(StartupMoment::Earliest, 0, [] { Lists(); });

}

int Catalogue::LayerNumber(std::string_view name)
{
    Lists();
    return Layers::Named(name);
}

std::string Catalogue::SceneName(int number)
{
    const auto found = std::ranges::find(Lists().scenes, number, &NumberedScene::number);
    return found != Lists().scenes.end() ? found->name.text : std::string();
}

std::string Catalogue::PathOf(std::string_view key)
{
    const auto found = std::ranges::find(Lists().content, key, &KeyedContent::key);
    return found != Lists().content.end() ? found->path.text : std::string();
}

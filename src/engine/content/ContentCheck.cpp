#include "engine/content/ContentCheck.h"

#include "engine/content/AssetFiles.h"
#include "engine/content/AssetStore.h"
#include "engine/content/FieldReader.h"
#include "engine/content/Problems.h"

namespace {

// A folder may hold several types of records, told apart by their outermost element.
const AssetType* TypeOf(const XmlFile& file, std::string_view folder)
{
    const std::string_view element = file.Top().name();
    for (const AssetType* type : AssetType::All())
        if (std::ranges::find(type->folders, folder) != type->folders.end() &&
            (folder != "records" || type->name == element))
            return type;
    return nullptr;
}

void Check(const std::string& path, std::string_view folder)
{
    const std::string name = AssetFiles::Find(std::string(folder) + "/" + path + ".xml");
    try {
        const XmlFile file(name);
        const AssetType* type = TypeOf(file, folder);
        if (!type)
            Refuse("{}: there is no record called {}", file.PlaceOf(file.Top()), file.Top().name());
        const AssetStore::Entry asset = AssetStore::Find(*type, path);
        if (asset->file.file != name)
            Refuse("{}: never found, because {} has the same path", name, asset->file.file);
        AssetStore::Finish(*asset);
    } catch (const std::exception& exception) {
        Problems::Add(exception.what());
    }
}

}

std::vector<std::string> CheckContent()
{
    FieldReader::BeginCheck();
    for (const char* folder : {"records", "templates", "panels", "scenes", "animations", "materials"})
        for (const std::string& path : AssetFiles::List(folder, ".xml"))
            Check(path, folder);
    return Problems::All();
}

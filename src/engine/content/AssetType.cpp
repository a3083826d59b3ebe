#include "engine/content/AssetType.h"

#include "engine/content/AssetFiles.h"

namespace {

std::vector<const AssetType*>& Types()
{
    static std::vector<const AssetType*> types;
    return types;
}

}

AssetFile AssetType::Find(std::string_view path) const
{
    AssetFile found{std::string(path), {}};
    for (const std::string& folder : folders)
        if (found.file.empty())
            found.file = AssetFiles::Find(folder, path, extensions);
    return found;
}

const std::vector<const AssetType*>& AssetType::All()
{
    return Types();
}

void AssetType::Register(const AssetType& type)
{
    Types().push_back(&type);
}

#include "engine/ui/Sprites.h"

#include "engine/core/Log.h"
#include "engine/render/Texture.h"

#include <fstream>
#include <map>
#include <sstream>

namespace {

constexpr const char* Folder = "assets/textures/";
constexpr const char* AtlasName = "interface";

using SpriteMap = std::map<std::string, SpritePtr, std::less<>>;

// One line a sprite: its name, the rectangle in the atlas from the upper left, and the frame's width on the
// left, below, on the right and above.
SpriteMap ReadAtlas()
{
    SpriteMap sprites;
    int atlasWidth = 0, atlasHeight = 0;
    std::ifstream file(std::string(Folder) + AtlasName + ".txt");
    if (!file || !Image::ReadSize(std::string(Folder) + AtlasName + ".png", atlasWidth, atlasHeight)) {
        Log::Error("The interface has no atlas: {}{}.txt and .png", Folder, AtlasName);
        return sprites;
    }
    const Vec2 atlasSize(atlasWidth, atlasHeight);
    std::string line;
    for (int number = 1; std::getline(file, line); ++number) {
        if (line.empty() || line[0] == '#')
            continue;
        std::istringstream words(line);
        auto sprite = std::make_shared<Sprite>();
        Vec2 corner, size;
        Vec4& border = sprite->border;
        if (!(words >> sprite->name >> corner.x >> corner.y >> size.x >> size.y >> border.x >> border.y >>
              border.z >> border.w)) {
            Log::Error("{}{}.txt:{}: a sprite needs a name, a rectangle and a frame", Folder, AtlasName,
                       number);
            continue;
        }
        sprite->size = size;
        sprite->uvMin = Vec2(corner.x, corner.y + size.y) / atlasSize;
        sprite->uvMax = Vec2(corner.x + size.x, corner.y) / atlasSize;
        sprites[sprite->name] = sprite;
    }
    return sprites;
}

SpriteMap& Known()
{
    static SpriteMap sprites = ReadAtlas();
    return sprites;
}

}

SpritePtr Sprites::Named(std::string_view name)
{
    const auto known = Known().find(name);
    if (known != Known().end())
        return known->second;
    static std::map<std::string, std::weak_ptr<const Sprite>, std::less<>>
        free; // they go with their last user
    if (const auto found = free.find(name); found != free.end())
        if (SpritePtr sprite = found->second.lock())
            return sprite;

    const std::string path = Folder + std::string(name) + ".png";
    int width = 0, height = 0;
    if (name.find("..") == name.npos && Image::ReadSize(path, width, height)) {
        const auto sprite = std::make_shared<Sprite>();
        sprite->name = name.substr(name.rfind('/') + 1);
        sprite->size = {width, height};
        sprite->uvMin = {0, 1};
        sprite->uvMax = {1, 0};
        sprite->texture =
            Texture::Load(path, {.content = TextureContent::Data, .repeats = false, .isReadLate = true});
        free.insert_or_assign(std::string(name), sprite);
        return sprite;
    }
    Log::Error("There is no sprite {}", name);
    Known().emplace(name, nullptr);
    return nullptr;
}

// Read at once: the first panel must not flash up white.
const std::shared_ptr<Texture>& Sprites::Atlas()
{
    static const std::shared_ptr<Texture> atlas = [] {
        const std::string path = std::string(Folder) + AtlasName + ".png";
        try {
            return Texture::Make(AtlasName, Image::Read(path),
                                 {.content = TextureContent::Data, .repeats = false, .hasMipMaps = true});
        } catch (const std::exception& error) {
            Log::Error("{}", error.what());
            return Texture::White();
        }
    }();
    return atlas;
}

bool ValueFromText(SpritePtr& sprite, std::string_view text)
{
    sprite = text.empty() ? nullptr : Sprites::Named(text);
    return text.empty() || sprite;
}

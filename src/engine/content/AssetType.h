// How one type of asset is loaded. A type joins by registering a loader in its own .cpp:
//
//     static const AssetLoader<Sound> loader({"sound", {"sounds"}, {".ogg"}}, &ReadSound);
//
// From then on Content::Load<Sound>("horn") finds assets/sounds/horn.ogg, and templates may fill fields of
// type std::shared_ptr<Sound> with such a path.
#pragma once

#include "engine/core/ValueType.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

struct AssetFile {
    std::string path; // as the game names it: "cars/hatchback"
    std::string file; // "assets/models/cars/hatchback.glb"
};

// An asset that another one can't do without, so that both are read in the background.
struct AssetNeed {
    const AssetType* type;
    std::string path;
};

struct AssetType {
    using Data = std::shared_ptr<void>;

    std::string name; // in messages
    std::vector<std::string> folders;
    std::vector<std::string> extensions;

    // The first step runs on any thread, unless told otherwise, and only reads and decodes; the second, if
    // there is one, makes the asset of it on the main thread. Both throw with the reason when they can't.
    bool readsOnMainThread = false;
    std::function<Data(const AssetFile&)> read = {};
    std::function<std::vector<AssetNeed>(const Data& dataRead)> needs = {};
    std::function<Data(const AssetFile&, const Data& dataRead)> finish = {};

    AssetFile Find(std::string_view path) const; // its file is empty when there is no such asset
    bool Has(std::string_view path) const { return !Find(path).file.empty(); }

    static const std::vector<const AssetType*>& All();
    static void Register(const AssetType& type);
};

template <class T>
class AssetLoader {
public:
    using Data = AssetType::Data;

    AssetLoader(AssetType description, std::function<std::shared_ptr<T>(const AssetFile&)> read)
        : type(std::move(description))
    {
        type.read = std::move(read);
        Register();
    }

    template <class Read>
    AssetLoader(AssetType description, std::shared_ptr<Read> (*read)(const AssetFile&),
                std::shared_ptr<T> (*finish)(const AssetFile&, Read&))
        : type(std::move(description))
    {
        type.read = read;
        type.finish = [finish](const AssetFile& file, const Data& data) {
            return finish(file, *static_cast<Read*>(data.get()));
        };
        Register();
    }
    AssetLoader(const AssetLoader&) = delete;
    AssetLoader& operator=(const AssetLoader&) = delete;

private:
    void Register()
    {
        assetTypeOf<T> = &type;
        AssetType::Register(type);
    }
    AssetType type;
};

// The game's way to its content.
//
// By path it comes at once, or not at all; paths ignore case. By key it comes in the background, shared with
// all who ask for the same, and goes when the last of them has let go. Keys may come from saves or from other
// players: they are looked up in the catalogue and never become a path.
#pragma once

#include "engine/content/AssetType.h"

class SceneObject;

// One claim on content that was asked for by key. Copies share the claim.
class ContentRequest {
public:
    bool IsValid() const { return state != nullptr; } // asked for, and not released
    bool IsDone() const;
    void Wait();                 // for those who need it now
    std::string Failure() const; // why there is nothing; empty while there may be

    // What came of it: none until it is done, or when it failed.
    SceneObject* Template() const { return Get<SceneObject>().get(); }
    template <class T>
    std::shared_ptr<T> Get() const
    {
        return std::static_pointer_cast<T>(Result(assetTypeOf<T>));
    }

    void Release() { state.reset(); }

private:
    friend ContentRequest RequestContent(const AssetType& type, std::string_view key);
    AssetType::Data Result(const AssetType* type) const;

    struct State;
    std::shared_ptr<State> state;
};

AssetType::Data LoadContent(const AssetType& type, std::string_view path);
ContentRequest RequestContent(const AssetType& type, std::string_view key);

namespace Content {

SceneObject* Template(std::string_view path); // stays loaded

template <class T>
std::shared_ptr<T> Load(std::string_view path)
{
    return std::static_pointer_cast<T>(LoadContent(*assetTypeOf<T>, path));
}

template <class T>
ContentRequest Request(std::string_view key)
{
    return RequestContent(*assetTypeOf<T>, key);
}
inline ContentRequest RequestTemplate(std::string_view key)
{
    return Request<SceneObject>(key);
}

void ReleaseUnused(); // what nobody holds any more; it also goes when scenes change

}

// A loaded scene: the objects at the top of its tree. Several can be loaded; new objects go to the active
// one. References to a scene read as none once it is unloaded.
#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Siblings.h"

#include <string>
#include <string_view>
#include <vector>

class SceneObject;

class Scene final : public Referable {
public:
    // Objects made in a new scene run nothing until it goes live: then all are created, then all enabled.
    static Scene* Create(std::string_view name, bool isLive = true);
    void GoLive();
    void TakeChildrenOf(SceneObject& holder); // to the top of this scene, in their order
    void Unload();                            // OnDisabled of everything comes before the first OnDestroyed

    const std::string& Name() const { return name; }
    int Number() const { return number; } // never given twice, so it can be the key of what was kept
    bool IsLive() const { return isLive; }
    const std::vector<SceneObject*>& Roots() const { return roots.Read(); }

    static const std::vector<Scene*>& All(); // in the order of loading; that of the kept objects comes last
    static Scene* Active();                  // made when there is none
    static void SetActive(Scene* scene);
    static Scene* Find(std::string_view name);
    static Scene* Kept(); // for objects that outlive scene changes
    static bool ComesBefore(const Scene* left, const Scene* right);

private:
    friend class SceneObject;
    Scene() = default;

    std::string name;
    int number = 0;
    bool isLive = false;
    Siblings roots;
};

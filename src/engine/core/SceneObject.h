// A named thing in a scene: a pose, a place in the tree, and components that give it behaviour.
//
// "Active itself" is the object's own switch; "active" means that all its ancestors are switched on too and
// that it stands in a scene. Templates are objects that stand in no scene: nothing in them ever runs, and
// copies of them are made with Instantiate.
#pragma once

#include "engine/core/Borrowed.h"
#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Siblings.h"
#include "engine/core/Value.h"
#include "engine/core/ValueType.h"

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

class Scene;
struct NameEntry;

enum class KeepPose { World, Local };

class SceneObject final : public Referable {
public:
    // At the top of the active scene, or below a parent.
    static SceneObject* Create(std::string_view name, SceneObject* parent = nullptr);
    static SceneObject* CreateTemplate(std::string_view name, SceneObject* parent = nullptr);

    // A copy of this object with all below it: registered fields and authored listeners are copied, and
    // references inside the copied tree lead to the copies. Components are created and enabled inside the
    // call where the copy is active; they start before the next frame.
    SceneObject* Instantiate(SceneObject* parent = nullptr, KeepPose keep = KeepPose::Local) const;
    SceneObject* Instantiate(const Vec3& position, const Quat& rotation, SceneObject* parent = nullptr) const;

    void Destroy(); // with all below it, at once; the memory stays until the end of the frame
    bool IsDestroyed() const { return isDestroyed; }

    const std::string& Name() const;
    void SetName(std::string_view name);
    const std::string& Tag() const { return *tag; } // "Untagged" unless told otherwise
    void SetTag(std::string_view newTag);
    bool HasTag(std::string_view text) const { return *tag == text; }
    int Layer() const { return layer; }
    void SetLayer(int newLayer) { layer = uint8_t(newLayer); }
    void SetLayerOfTree(int newLayer);

    bool IsActiveItself() const { return isActiveItself; }
    bool IsActive() const { return isActive; }
    void SetActive(bool active);

    Scene* GetScene() const { return scene; } // none: a template, or destroyed
    void KeepAcrossScenes();                  // at its place in the world, without its parent

    // For OnDisabled and OnDestroyed: it isn't this object alone that ends, but its whole scene.
    bool EndsWithScene() const;

    // The tree.
    Found<SceneObject> Parent() const { return {parent, {Id(), "parent"}}; }
    void SetParent(SceneObject* newParent, KeepPose keep = KeepPose::World);
    SceneObject& Root();
    size_t ChildCount() const { return children.size(); }
    Found<SceneObject> Child(size_t index) const
    {
        return {index < children.size() ? children[index] : nullptr, {Id(), "child of that number"}};
    }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);                   // held to the range
    bool IsBelow(const SceneObject& ancestor) const;   // an object is below itself
    bool StandsBefore(const SceneObject& other) const; // when the scenes are read from top to bottom

    // Runs over a copy of the list, leaving out what is destroyed meanwhile.
    template <class Do>
    void ForEachChild(Do&& action) const;

    Found<SceneObject> FindChild(std::string_view name) const; // direct, hidden ones too
    Found<SceneObject> FindPath(std::string_view path) const;  // "A/B/C"; ".." leads up
    Found<SceneObject> FindBelow(std::string_view name) const; // the first in depth-first order
    std::string Path() const;                                  // from the root, for messages

    // Components. The kind of T must be registered; T itself need only be declared.
    template <class T>
    T* Add()
    {
        return static_cast<T*>(AsWhole(AddComponent(KindOf<T>())));
    }
    template <class T>
    Found<T> Get() const
    {
        return {static_cast<T*>(AsWhole(GetComponent(KindOf<T>()))), {Id()}};
    }
    template <class T>
    T* GetOrAdd()
    {
        T* found = Get<T>();
        return found ? found : Add<T>();
    }
    template <class T>
    Found<T> GetBelow(bool hiddenToo = false) const // itself first, depth first
    {
        return {static_cast<T*>(AsWhole(GetComponentBelow(KindOf<T>(), hiddenToo))), {Id()}};
    }
    template <class T>
    Found<T> GetAbove(bool hiddenToo = false) const // itself first
    {
        return {static_cast<T*>(AsWhole(GetComponentAbove(KindOf<T>(), hiddenToo))), {Id()}};
    }
    template <class T>
    std::vector<T*> GetAllBelow(bool hiddenToo = false) const
    {
        std::vector<Component*> found;
        GetComponentsBelow(KindOf<T>(), hiddenToo, found);
        std::vector<T*> typed;
        typed.reserve(found.size());
        for (Component* component : found)
            typed.push_back(static_cast<T*>(AsWhole(component)));
        return typed;
    }

    Component* AddComponent(const Kind& componentKind); // throws for abstract kinds
    Component* GetComponent(const Kind& wanted) const;
    Component* GetComponentBelow(const Kind& wanted, bool hiddenToo) const;
    Component* GetComponentAbove(const Kind& wanted, bool hiddenToo) const;
    void GetComponentsBelow(const Kind& wanted, bool hiddenToo, std::vector<Component*>& found) const;
    const std::vector<Component*>& AllComponents() const { return components; }

    // Calls the operation of this name on every component that has it for these arguments, if any has.
    void Send(std::string_view operation, std::initializer_list<Value> arguments = {});

    // The pose in the parent's space and in the world.
    const Pose& LocalPose() const { return local; }
    void SetLocalPose(const Pose& pose);
    const Vec3& LocalPosition() const { return local.position; }
    const Quat& LocalRotation() const { return local.rotation; }
    const Vec3& LocalScale() const { return local.scale; }
    void SetLocalPosition(const Vec3& position);
    void SetLocalRotation(const Quat& rotation);
    void SetLocalScale(const Vec3& scale);

    Vec3 Position() const { return Vec3(ToWorld()[3]); }
    const Quat& Rotation() const;
    Vec3 Scale() const; // exact while nothing above is sheared
    void SetPosition(const Vec3& position);
    void SetRotation(const Quat& rotation);
    void SetPositionAndRotation(const Vec3& position, const Quat& rotation);

    Vec3 Right() const { return Rotation() * Space::Right; }
    Vec3 Up() const { return Rotation() * Space::Up; }
    Vec3 Forward() const { return Rotation() * Space::Forward; }
    const Mat4& ToWorld() const;
    Mat4 FromWorld() const;
    Vec3 PointToWorld(const Vec3& point) const;
    Vec3 PointToLocal(const Vec3& point) const;
    Vec3 DirectionToWorld(const Vec3& direction) const { return Rotation() * direction; }
    Vec3 DirectionToLocal(const Vec3& direction) const { return glm::inverse(Rotation()) * direction; }

    // Grows whenever the world pose may have changed, so that others can keep what they made of it.
    uint32_t PoseVersion() const { return poseVersion; }

    // How often any object came, went, was moved within the tree or switched on or off.
    static uint32_t TreeChanges() { return treeChanges; }

    // A watched object is listed when its world pose changes, once until somebody reads that pose again.
    void WatchPose(bool watch) { isWatched = watch; }
    static std::vector<Ref<SceneObject>>& MovedObjects(); // whoever watches takes them out

private:
    friend class Component;
    friend class Components;
    friend class Scene;
    friend class Names;
    friend class Siblings;

    SceneObject();
    ~SceneObject() override;

    static void* AsWhole(Component* component) { return component; }

    // Copies and what they stand for know each other until all references are redirected.
    SceneObject* CopyTree() const;
    void RedirectReferences() const;
    void ForgetCopies() const;

    SceneObject* FirstBelow(const NameEntry& wanted) const;
    Siblings* Level() const; // none for the top of a template
    static void RequireAlive(const SceneObject* parent);
    void Attach(SceneObject* newParent, Scene* newScene);
    void Detach();
    void ChangeScene(Scene* newScene); // with all below it
    void MoveTo(SceneObject* newParent, Scene* newScene, KeepPose keep);
    void TellMoved(SceneObject* formerParent, KeepPose kept);
    void LinkName();
    void UnlinkName();
    void MarkMoved();

    // After a change of a switch or of the place: tells the components what became of them.
    static void UpdateActivityOf(const Siblings& objects);
    void UpdateActivity();
    void CollectActivity(bool parentIsActive, std::vector<Ref<Component>>& changed);
    static void ApplyActivity(const std::vector<Ref<Component>>& changed);
    void CollectTree(std::vector<SceneObject*>& tree);

    static inline uint32_t treeChanges = 0;

    NameEntry* name;
    const std::string* tag;
    SceneObject* nextOfName = nullptr;
    SceneObject* previousOfName = nullptr;
    SceneObject* parent = nullptr;
    Scene* scene = nullptr;
    Siblings children;
    std::vector<Component*> components;
    mutable SceneObject* copy = nullptr; // while this is being copied

    Pose local;
    mutable Mat4 toWorld{1};
    mutable Quat worldRotation{1, 0, 0, 0};
    mutable bool isMoved = true; // toWorld is out of date
    uint32_t poseVersion = 1;

    int siblingIndex = 0;
    uint8_t layer = 0;
    bool isActiveItself = true;
    bool isActive = false;
    bool isDestroyed = false;
    bool isWatched = false;
    bool hasLeftWithScene = false;
};

template <class Do>
void SceneObject::ForEachChild(Do&& action) const
{
    Borrowed<SceneObject*> list;
    list->assign(children.begin(), children.end());
    for (SceneObject* child : list)
        if (!child->isDestroyed)
            action(*child);
}

template <class T>
Found<T> Component::Get() const
{
    return object->Get<T>();
}

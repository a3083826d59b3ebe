#include "engine/core/SceneObject.h"

#include "engine/core/Components.h"
#include "engine/core/Kind.h"
#include "engine/core/Members.h"
#include "engine/core/Names.h"
#include "engine/core/Scene.h"

#include <algorithm>
#include <set>

KIND(SceneObject, Referable)
{
    OPERATION(SetActive);
    OPERATION(Destroy);
}

namespace {

const std::string* InternTag(std::string_view text)
{
    static std::set<std::string, std::less<>> tags;
    const auto known = tags.find(text);
    return &*(known != tags.end() ? known : tags.emplace(text).first);
}

}

SceneObject::SceneObject() : name(Names::Intern("")), tag(InternTag("Untagged"))
{
    kind = kindOf<SceneObject>;
}

SceneObject::~SceneObject() = default;

SceneObject* SceneObject::Create(std::string_view name, SceneObject* parent)
{
    RequireAlive(parent);
    SceneObject* object = new SceneObject;
    object->name = Names::Intern(name);
    object->Attach(parent, parent ? parent->scene : Scene::Active());
    object->UpdateActivity();
    return object;
}

SceneObject* SceneObject::CreateTemplate(std::string_view name, SceneObject* parent)
{
    RequireAlive(parent);
    SceneObject* object = new SceneObject;
    object->name = Names::Intern(name);
    object->Attach(parent, parent ? parent->scene : nullptr);
    return object;
}

SceneObject* SceneObject::Instantiate(SceneObject* newParent, KeepPose keep) const
{
    RequireAlive(newParent);
    SceneObject* made = CopyTree();
    RedirectReferences();
    ForgetCopies();
    if (keep == KeepPose::World && newParent)
        made->local = Space::ToPose(newParent->FromWorld() * ToWorld());
    made->Attach(newParent, newParent ? newParent->scene : Scene::Active());
    made->UpdateActivity();
    return made;
}

SceneObject* SceneObject::Instantiate(const Vec3& position, const Quat& rotation,
                                      SceneObject* newParent) const
{
    RequireAlive(newParent);
    SceneObject* made = CopyTree();
    RedirectReferences();
    ForgetCopies();
    made->Attach(newParent, newParent ? newParent->scene : Scene::Active());
    made->SetPositionAndRotation(position, rotation);
    made->UpdateActivity();
    return made;
}

// --- copying -----------------------------------------------------------------------------------------------

SceneObject* SceneObject::CopyTree() const
{
    copy = new SceneObject;
    copy->name = name;
    copy->tag = tag;
    copy->layer = layer;
    copy->isActiveItself = isActiveItself;
    copy->local = local;
    copy->components.reserve(components.size());
    for (Component* component : components) {
        const Kind& componentKind = component->GetKind();
        Component* made = componentKind.Make(*copy);
        made->isEnabled = component->isEnabled;
        for (const Field& field : componentKind.AllFields())
            field.type->copy(field.In(made), field.In(component));
        component->copy = made;
        copy->components.push_back(made);
    }
    copy->children.Reserve(children.size());
    for (const SceneObject* child : children) {
        SceneObject* made = child->CopyTree();
        made->parent = copy;
        copy->children.Append(*made);
    }
    return copy;
}

void SceneObject::ForgetCopies() const
{
    copy = nullptr;
    for (Component* component : components)
        component->copy = nullptr;
    for (const SceneObject* child : children)
        child->ForgetCopies();
}

void SceneObject::RedirectReferences() const
{
    const auto copyOf = [](Referable& target) -> Referable* {
        if (&target.GetKind() == kindOf<SceneObject>)
            return static_cast<SceneObject&>(target).copy;
        return static_cast<Component&>(target).copy;
    };
    for (const Component* component : components)
        for (const Field& field : component->GetKind().AllFields())
            if (field.type->holdsReferences)
                ForEachReference(*field.type, field.In(component->copy),
                                 [&copyOf](Ref<Referable>& reference) {
                                     if (Referable* target = reference.Get())
                                         if (Referable* copied = copyOf(*target))
                                             reference = copied;
                                 });
    for (const SceneObject* child : children)
        child->RedirectReferences();
}

// --- ending ------------------------------------------------------------------------------------------------

void SceneObject::Destroy()
{
    if (isDestroyed)
        return;
    isDestroyed = true;

    Borrowed<Ref<Component>> ending;
    CollectActivity(false, *ending);
    ApplyActivity(*ending);
    if (Id() == RefId()) // an OnDisabled has destroyed all of it together with its parent
        return;
    Detach();
    ChangeScene(nullptr);

    Borrowed<SceneObject*> tree;
    CollectTree(*tree);
    for (SceneObject* object : tree)
        object->isDestroyed = true;
    for (SceneObject* object : tree)
        while (!object->components.empty()) {
            Component* component = object->components.front();
            object->components.erase(object->components.begin());
            Components::Destroy(*component);
        }
    for (SceneObject* object : tree) {
        object->ForgetReferences();
        Components::FreeLater(*object);
    }
}

void SceneObject::CollectTree(std::vector<SceneObject*>& tree)
{
    tree.push_back(this);
    for (SceneObject* child : children)
        child->CollectTree(tree);
}

// --- activity ----------------------------------------------------------------------------------------------

void SceneObject::SetActive(bool active)
{
    if (isActiveItself == active || isDestroyed)
        return;
    ++treeChanges;
    isActiveItself = active;
    UpdateActivity();
}

void SceneObject::UpdateActivity()
{
    Borrowed<Ref<Component>> changed;
    CollectActivity(parent ? parent->isActive : scene && scene->IsLive(), *changed);
    ApplyActivity(*changed);
}

void SceneObject::UpdateActivityOf(const Siblings& roots)
{
    Borrowed<Ref<Component>> changed;
    for (SceneObject* root : roots)
        root->CollectActivity(root->scene->IsLive(), *changed);
    ApplyActivity(*changed);
}

void SceneObject::CollectActivity(bool parentIsActive, std::vector<Ref<Component>>& changed)
{
    const bool isNowActive = parentIsActive && isActiveItself && !isDestroyed;
    if (isActive == isNowActive)
        return;
    isActive = isNowActive;
    changed.insert(changed.end(), components.begin(), components.end());
    for (SceneObject* child : children)
        child->CollectActivity(isActive, changed);
}

// Each call may change the tree again, so what is still due is asked anew before each.
void SceneObject::ApplyActivity(const std::vector<Ref<Component>>& changed)
{
    for (const Ref<Component> ref : changed) {
        Component* component = ref.Get();
        if (!component || component->object->isActive)
            continue;
        if (component->isAlive)
            Components::Disable(*component);
        if (component->firstRoutine)
            Routines::StopAllOf(*component);
    }
    for (const Ref<Component> ref : changed)
        if (Component* component = ref.Get();
            component && component->object->isActive && !component->isCreated)
            Components::Create(*component);
    for (const Ref<Component> ref : changed)
        if (Component* component = ref.Get();
            component && component->object->isActive && component->isEnabled && !component->isAlive)
            Components::Enable(*component);
}

// --- the tree ----------------------------------------------------------------------------------------------

Siblings* SceneObject::Level() const
{
    return parent ? &parent->children : scene ? &scene->roots : nullptr;
}

void SceneObject::RequireAlive(const SceneObject* parent)
{
    if (parent && parent->isDestroyed)
        throw std::logic_error("nothing can be put below " + parent->Name() + ", which is destroyed");
}

void SceneObject::Attach(SceneObject* newParent, Scene* newScene)
{
    ++treeChanges;
    parent = newParent;
    ChangeScene(newScene);
    if (Siblings* level = Level())
        level->Append(*this);
    MarkMoved();
}

void SceneObject::Detach()
{
    ++treeChanges;
    if (Siblings* level = Level())
        level->Remove(*this);
    parent = nullptr;
}

void SceneObject::ChangeScene(Scene* newScene)
{
    if (scene == newScene)
        return;
    if (!scene) {
        LinkName();
        for (Component* component : components)
            Components::EnterScene(*component);
    } else if (!newScene) {
        UnlinkName();
        for (Component* component : components)
            Components::LeaveScene(*component);
        hasLeftWithScene = !scene->IsLive();
    }
    scene = newScene;
    for (SceneObject* child : children)
        child->ChangeScene(newScene);
}

void SceneObject::SetParent(SceneObject* newParent, KeepPose keep)
{
    if (newParent == parent || isDestroyed)
        return;
    if (newParent && newParent->IsBelow(*this))
        throw std::logic_error(Name() + " can't be put below itself");
    RequireAlive(newParent);
    MoveTo(newParent, newParent ? newParent->scene : scene, keep);
}

void SceneObject::KeepAcrossScenes()
{
    if (!isDestroyed)
        MoveTo(nullptr, Scene::Kept(), KeepPose::World);
}

void SceneObject::MoveTo(SceneObject* newParent, Scene* newScene, KeepPose keep)
{
    const Mat4 world = ToWorld();
    SceneObject* formerParent = parent;
    Detach();
    Attach(newParent, newScene);
    if (keep == KeepPose::World && newParent != formerParent)
        SetLocalPose(Space::ToPose(newParent ? newParent->FromWorld() * world : world));
    TellMoved(formerParent, keep);
    UpdateActivity();
}

void SceneObject::TellMoved(SceneObject* formerParent, KeepPose kept)
{
    for (size_t i = 0; i < components.size(); ++i) {
        Component* component = components[i];
        component->Guarded("OnMovedInTree", [&] { component->OnMovedInTree(formerParent, kept); });
    }
}

bool SceneObject::EndsWithScene() const
{
    return scene ? !scene->IsLive() : hasLeftWithScene;
}

SceneObject& SceneObject::Root()
{
    return parent ? parent->Root() : *this;
}

int SceneObject::SiblingIndex() const
{
    if (const Siblings* level = Level())
        level->Read(); // gives the numbers anew where some have left
    return siblingIndex;
}

void SceneObject::SetSiblingIndex(int index)
{
    Siblings* level = Level();
    if (!level)
        return;
    ++treeChanges;
    level->Move(*this, index);
    TellMoved(parent, KeepPose::Local);
}

bool SceneObject::IsBelow(const SceneObject& ancestor) const
{
    const SceneObject* object = this;
    while (object && object != &ancestor)
        object = object->parent;
    return object;
}

bool SceneObject::StandsBefore(const SceneObject& other) const
{
    const auto depthOf = [](const SceneObject* object) {
        int depth = 0;
        while ((object = object->parent))
            ++depth;
        return depth;
    };
    const SceneObject* left = this;
    const SceneObject* right = &other;
    const int leftDepth = depthOf(left), rightDepth = depthOf(right);
    for (int i = leftDepth; i > rightDepth; --i)
        left = left->parent;
    for (int i = rightDepth; i > leftDepth; --i)
        right = right->parent;
    if (left == right)
        return leftDepth < rightDepth;
    while (left->parent != right->parent) {
        left = left->parent;
        right = right->parent;
    }
    if (left->scene != right->scene)
        return Scene::ComesBefore(left->scene, right->scene);
    return left->siblingIndex < right->siblingIndex;
}

Found<SceneObject> SceneObject::FindChild(std::string_view childName) const
{
    const NameEntry* wanted = Names::Find(childName);
    const auto found = std::ranges::find(children, wanted, &SceneObject::name);
    return FoundByName(found != children.end() ? *found : nullptr, childName, Id());
}

Found<SceneObject> SceneObject::FindPath(std::string_view path) const
{
    const SceneObject* object = this;
    for (std::string_view rest = path; object && !rest.empty();) {
        const std::string_view step = rest.substr(0, rest.find('/'));
        rest.remove_prefix(std::min(rest.size(), step.size() + 1));
        object = step == ".." ? object->parent : object->FindChild(step).Get();
    }
    return FoundByName(const_cast<SceneObject*>(object), path, Id());
}

Found<SceneObject> SceneObject::FindBelow(std::string_view wantedName) const
{
    const NameEntry* wanted = Names::Find(wantedName);
    return FoundByName(wanted ? FirstBelow(*wanted) : nullptr, wantedName, Id());
}

SceneObject* SceneObject::FirstBelow(const NameEntry& wanted) const
{
    for (SceneObject* child : children) {
        if (child->name == &wanted)
            return child;
        if (SceneObject* found = child->FirstBelow(wanted))
            return found;
    }
    return nullptr;
}

std::string SceneObject::Path() const
{
    return parent ? parent->Path() + "/" + Name() : Name();
}

// --- names, tags, layers -----------------------------------------------------------------------------------

const std::string& SceneObject::Name() const
{
    return name->text;
}

void SceneObject::SetName(std::string_view newName)
{
    if (scene)
        UnlinkName();
    name = Names::Intern(newName);
    if (scene)
        LinkName();
}

void SceneObject::LinkName()
{
    previousOfName = nullptr;
    nextOfName = name->first;
    if (nextOfName)
        nextOfName->previousOfName = this;
    name->first = this;
}

void SceneObject::UnlinkName()
{
    if (nextOfName)
        nextOfName->previousOfName = previousOfName;
    if (previousOfName)
        previousOfName->nextOfName = nextOfName;
    else
        name->first = nextOfName;
    nextOfName = previousOfName = nullptr;
}

void SceneObject::SetTag(std::string_view newTag)
{
    tag = InternTag(newTag);
}

void SceneObject::SetLayerOfTree(int newLayer)
{
    SetLayer(newLayer);
    for (SceneObject* child : children)
        child->SetLayerOfTree(newLayer);
}

// --- components --------------------------------------------------------------------------------------------

Component* SceneObject::AddComponent(const Kind& componentKind)
{
    if (isDestroyed)
        throw std::logic_error(Name() + " is destroyed and takes no " + componentKind.Name());
    Component* component = componentKind.Make(*this);
    components.push_back(component);
    if (scene)
        Components::EnterScene(*component);
    if (isActive)
        Components::Create(*component);
    if (isActive && !component->isDestroyed && component->isEnabled && !component->isAlive)
        Components::Enable(*component);
    return component;
}

Component* SceneObject::GetComponent(const Kind& wanted) const
{
    for (Component* component : components)
        if (component->GetKind().IsA(wanted))
            return component;
    return nullptr;
}

Component* SceneObject::GetComponentBelow(const Kind& wanted, bool hiddenToo) const
{
    if (!hiddenToo && !isActive)
        return nullptr;
    if (Component* own = GetComponent(wanted))
        return own;
    for (const SceneObject* child : children)
        if (Component* found = child->GetComponentBelow(wanted, hiddenToo))
            return found;
    return nullptr;
}

Component* SceneObject::GetComponentAbove(const Kind& wanted, bool hiddenToo) const
{
    for (const SceneObject* object = this; object; object = object->parent)
        if (hiddenToo || object->isActive)
            if (Component* found = object->GetComponent(wanted))
                return found;
    return nullptr;
}

void SceneObject::GetComponentsBelow(const Kind& wanted, bool hiddenToo, std::vector<Component*>& found) const
{
    if (!hiddenToo && !isActive)
        return;
    for (Component* component : components)
        if (component->GetKind().IsA(wanted))
            found.push_back(component);
    for (const SceneObject* child : children)
        child->GetComponentsBelow(wanted, hiddenToo, found);
}

void SceneObject::Send(std::string_view operation, std::initializer_list<Value> arguments)
{
    const std::span<const Value> values(arguments.begin(), arguments.size());
    Borrowed<Ref<Component>> receivers;
    receivers->assign(components.begin(), components.end());
    for (const Ref<Component> receiver : receivers)
        if (Component* component = receiver.Get())
            if (const Operation* found = component->GetKind().FindOperationFor(operation, values))
                component->Guarded(found->name, [&] { found->Call(*component, values); });
}

// --- the pose ----------------------------------------------------------------------------------------------

void SceneObject::MarkMoved()
{
    if (isMoved) // and so is all below it
        return;
    isMoved = true;
    ++poseVersion;
    if (isWatched)
        MovedObjects().push_back(this);
    for (SceneObject* child : children)
        child->MarkMoved();
}

std::vector<Ref<SceneObject>>& SceneObject::MovedObjects()
{
    static std::vector<Ref<SceneObject>> moved;
    return moved;
}

const Mat4& SceneObject::ToWorld() const
{
    if (isMoved) {
        toWorld = Space::ToMatrix(local);
        worldRotation = local.rotation;
        if (parent) {
            toWorld = parent->ToWorld() * toWorld;
            worldRotation = parent->worldRotation * local.rotation;
        }
        isMoved = false;
    }
    return toWorld;
}

Mat4 SceneObject::FromWorld() const
{
    const Mat4& matrix = ToWorld();
    if (glm::determinant(glm::mat3(matrix)) != 0)
        return glm::inverse(matrix);
    Mat4 unscaled(1); // a panel that grows from nothing has no way back
    unscaled[3] = Vec4(-Vec3(matrix[3]), 1);
    return unscaled;
}

const Quat& SceneObject::Rotation() const
{
    ToWorld();
    return worldRotation;
}

Vec3 SceneObject::Scale() const
{
    const glm::mat3 unturned = glm::mat3_cast(glm::inverse(Rotation())) * glm::mat3(toWorld);
    return {unturned[0][0], unturned[1][1], unturned[2][2]};
}

void SceneObject::SetLocalPose(const Pose& pose)
{
    if (pose == local)
        return;
    local = pose;
    MarkMoved();
}

void SceneObject::SetLocalPosition(const Vec3& position)
{
    SetLocalPose({position, local.rotation, local.scale});
}

void SceneObject::SetLocalRotation(const Quat& rotation)
{
    SetLocalPose({local.position, rotation, local.scale});
}

void SceneObject::SetLocalScale(const Vec3& scale)
{
    SetLocalPose({local.position, local.rotation, scale});
}

void SceneObject::SetPosition(const Vec3& position)
{
    SetLocalPosition(parent ? parent->PointToLocal(position) : position);
}

void SceneObject::SetRotation(const Quat& rotation)
{
    SetLocalRotation(parent ? glm::inverse(parent->Rotation()) * rotation : rotation);
}

void SceneObject::SetPositionAndRotation(const Vec3& position, const Quat& rotation)
{
    SetLocalPose({parent ? parent->PointToLocal(position) : position,
                  parent ? glm::inverse(parent->Rotation()) * rotation : rotation, local.scale});
}

Vec3 SceneObject::PointToWorld(const Vec3& point) const
{
    return Vec3(ToWorld() * Vec4(point, 1));
}

Vec3 SceneObject::PointToLocal(const Vec3& point) const
{
    return Vec3(FromWorld() * Vec4(point, 1));
}

/*
 * Gathers the roots of changed layouts and lays each out in one go. Mark climbs to the topmost
 * group, Run goes through what was gathered, and Rebuild settles the width of the whole tree
 * before its height. While it runs, Mark does nothing, so the sizes that the pass itself sets
 * don't ask for another one.
 */
#include "engine/ui/LayoutPass.h"

#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>
#include <vector>

namespace {

std::vector<Ref<SceneObject>> marked;
bool isRunning = false;

const Loop::Hook layOut(Loop::Moment::AfterLateFrame, 100, &LayoutPass::Run);

bool Arranges(const SceneObject& object)
{
    return object.Get<LayoutGroup>() || object.Get<SizeFitter>();
}

// Below first, since a fitted element's size is part of what its group wants.
void FitTree(SceneObject& object, int axis)
{
    for (size_t i = 0; i < object.ChildCount(); ++i)
        if (object.Child(i)->IsActiveItself())
            FitTree(*object.Child(i), axis);
    if (SizeFitter* fitter = object.Get<SizeFitter>(); fitter && fitter->IsEnabled())
        fitter->Apply(axis);
}

// From the top down, since a group has to know its own size before it can share it out.
void ArrangeTree(SceneObject& object, int axis)
{
    if (LayoutGroup* group = object.Get<LayoutGroup>(); group && group->IsEnabled())
        group->Arrange(axis);
    for (size_t i = 0; i < object.ChildCount(); ++i)
        if (object.Child(i)->IsActiveItself())
            ArrangeTree(*object.Child(i), axis);
}

}

void LayoutPass::Mark(const SceneObject& element)
{
    if (isRunning)
        return;
    // The topmost of the groups around it that follow on one another.
    const SceneObject* top = nullptr;
    // The element itself may be no group, such as a text; above it, the first object without a
    // layout ends the climb.
    for (const SceneObject* object = &element; object; object = object->Parent()) {
        if (Arranges(*object))
            top = object;
        else if (object != &element)
            break;
    }
    if (top && std::ranges::find(marked, Ref<SceneObject>(top)) == marked.end())
        marked.push_back(top);
}

void LayoutPass::NoteResized(const Rectangle& rectangle)
{
    Mark(rectangle.Object());
}

void LayoutPass::Run()
{
    // Roots that are gone or inactive are skipped, and forgotten with the rest.
    for (size_t i = 0; i < marked.size(); ++i)
        if (SceneObject* root = marked[i].Get(); root && root->IsActive())
            Rebuild(*root);
    marked.clear();
}

void LayoutPass::Rebuild(SceneObject& root)
{
    // The former value is put back, so a Rebuild within another doesn't let marks through early.
    const bool wasRunning = std::exchange(isRunning, true);
    for (const int axis : {0, 1}) {
        FitTree(root, axis);
        ArrangeTree(root, axis);
    }
    isRunning = wasRunning;
}

bool LayoutPass::IsIdle()
{
    return marked.empty();
}

/*
 * Searches and walks the node list. The walks go up through parent indices or down in one pass,
 * and depend on the top being node 0 and on parents coming first.
 */
#include "engine/anim/Skeleton.h"

#include <algorithm>

int Skeleton::Find(std::string_view name) const
{
    const auto found = std::ranges::find(nodes, name, &Node::name);
    return found == nodes.end() ? -1 : int(found - nodes.begin());
}

bool Skeleton::IsAt(int node, std::string_view path) const
{
    // Compares names from the end upwards: "Person/Hips/Spine" loses "Spine", then "Hips", and
    // "Person" remains for the top. The slash check keeps a node "Spine" from matching
    // "LowerSpine".
    for (; node > 0; node = nodes[size_t(node)].parent) {
        const std::string& name = nodes[size_t(node)].name;
        if (!path.ends_with(name))
            return false;
        path.remove_suffix(name.size());
        if (!path.ends_with('/'))
            return false;
        path.remove_suffix(1);
    }
    return path.find('/') == path.npos;
}

Quat Skeleton::RestRotation(int node) const
{
    Quat rotation(1, 0, 0, 0);
    // Each parent's rotation goes on the left; the top's own is left out.
    for (; node > 0; node = nodes[size_t(node)].parent)
        rotation = nodes[size_t(node)].rest.rotation * rotation;
    return rotation;
}

void Skeleton::MarkBelow(int top, std::vector<bool>& marks) const
{
    std::vector<bool> isBelow(nodes.size());
    // One pass is enough, as a parent is decided before its children. Earlier marks are kept, and
    // a top of -1 adds none.
    for (size_t i = 0; i < nodes.size(); ++i)
        if (int(i) == top || (nodes[i].parent != -1 && isBelow[size_t(nodes[i].parent)]))
            marks[i] = isBelow[i] = true;
}

void Skeleton::Rest(std::span<Pose> pose) const
{
    for (size_t i = 0; i < nodes.size(); ++i)
        pose[i] = nodes[i].rest;
}

// What clips move: a tree of named nodes and how it rests. Bones and plain objects are alike here.
#pragma once

#include "engine/core/Math.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

struct Skeleton {
    struct Node {
        std::string name;
        int parent = -1;
        Pose rest;
        bool operator==(const Node&) const = default;
    };
    std::vector<Node> nodes; // the top first, parents before their children

    int Find(std::string_view name) const;            // the first of that name, or -1
    bool IsAt(int node, std::string_view path) const; // "Person/Hips/Spine", whatever the top is called
    Quat RestRotation(int node) const;                // within the top
    void MarkBelow(int top, std::vector<bool>& marks) const; // with the top itself

    void Rest(std::span<Pose> pose) const;
};

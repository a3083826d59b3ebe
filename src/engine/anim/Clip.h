// A recorded movement of bones or plain objects: keys over time for each node that moves.
#pragma once

#include "engine/core/Math.h"

#include <string>
#include <vector>

template <class T>
struct Keys {
    std::vector<float> times; // seconds, ascending
    std::vector<T> values;
    bool jumps = false; // each value holds until the next key, with nothing in between
    bool isSet = false; // the clip decides this value; a position without keys is the node's own at rest
};

struct ClipTrack {
    std::string path; // from the top of the model that the clip came with: "Person/Hips/Spine"
    Pose rest;        // of the node in that model
    Keys<Vec3> position;
    Keys<Quat> rotation;
    Keys<Vec3> scale;
};

struct Clip {
    std::string name;
    float length = 0;
    std::vector<ClipTrack> tracks;
};

// All clips of one model, as an asset: "people/clips" is assets/models/people/clips.glb.
struct ClipSet {
    std::vector<Clip> clips;
};

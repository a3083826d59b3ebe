// A clip fitted to a skeleton, ready to pose it at any time. The clip must outlive it.
//
// The topmost node moves from where it rests, so that a door opens the same way wherever it was built in.
#pragma once

#include "engine/anim/Clip.h"
#include "engine/anim/Skeleton.h"

#include <unordered_map>

// Where paths lead in a skeleton. All clips of a model have the same ones, so each is looked for once.
class TrackPlaces {
public:
    explicit TrackPlaces(const Skeleton& where) : skeleton(where) {}
    int Find(const std::string& path); // a node, or -1

    const Skeleton& skeleton;

private:
    std::unordered_map<std::string_view, int> found;
};

class BoundClip {
public:
    // Which parts of a node's pose a clip decides.
    struct Moves {
        bool position = false, rotation = false, scale = false;
    };

    // What the skeleton hasn't is left out.
    BoundClip(const Clip& clip, const Skeleton& skeleton);
    BoundClip(const Clip& clip, TrackPlaces& places);

    const std::string& Name() const { return clip->name; }
    float Length() const { return clip->length; }

    // Changes only what the clip decides, of as many nodes as are given. A time outside the clip is held to
    // its ends.
    void Sample(float seconds, std::span<Pose> pose) const;
    bool MovesTop() const { return top != nullptr; }
    Pose SampleTop(float seconds) const;

    void AddMoves(std::span<Moves> moves) const;

private:
    struct Track {
        const ClipTrack* keys;
        uint32_t node;
        Vec3 restPosition;
    };
    static void Sample(const Track& track, float seconds, Pose& pose);

    const Clip* clip;
    std::vector<Track> tracks; // of all but the top, in the order of their nodes
    const ClipTrack* top = nullptr;
    Pose topRest;
};

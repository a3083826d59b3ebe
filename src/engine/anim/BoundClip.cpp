#include "engine/anim/BoundClip.h"

#include <algorithm>

namespace {

int FindNode(const Skeleton& skeleton, const std::string& path)
{
    const size_t slash = path.rfind('/');
    if (slash == path.npos)
        return 0;
    const std::string_view name = std::string_view(path).substr(slash + 1);
    const int first = skeleton.Find(name);
    for (int i = first; i >= 0 && i < int(skeleton.nodes.size()); ++i)
        if (skeleton.nodes[size_t(i)].name == name && skeleton.IsAt(i, path))
            return i;
    return first;
}

Vec3 Between(const Vec3& from, const Vec3& to, float part)
{
    return from + (to - from) * part;
}

// Neighbouring keys are close together, so that a straight line held to unit length does; wide steps take the
// arc.
Quat Between(const Quat& from, const Quat& to, float part)
{
    constexpr float Close = 0.995f;
    if (glm::dot(from, to) < Close)
        return glm::slerp(from, to, part);
    return glm::normalize(from * (1 - part) + to * part);
}

template <class T>
T ValueAt(const Keys<T>& keys, float seconds)
{
    const std::vector<float>& times = keys.times;
    if (seconds <= times.front())
        return keys.values.front();
    if (seconds >= times.back())
        return keys.values.back();
    // Most clips have a key for every frame, so the first guess is right or next to it.
    size_t i = size_t((seconds - times.front()) / (times.back() - times.front()) * float(times.size() - 1));
    while (times[i] > seconds)
        --i;
    while (times[i + 1] <= seconds)
        ++i;
    if (keys.jumps)
        return keys.values[i];
    return Between(keys.values[i], keys.values[i + 1], (seconds - times[i]) / (times[i + 1] - times[i]));
}

}

BoundClip::BoundClip(const Clip& source, const Skeleton& skeleton) : clip(&source)
{
    for (const ClipTrack& track : clip->tracks) {
        const int node = FindNode(skeleton, track.path);
        if (node == -1)
            continue;
        const Pose& rest = skeleton.nodes[size_t(node)].rest;
        const Quat turn = rest.rotation * glm::inverse(track.rest.rotation);
        tracks.push_back({&track, uint32_t(node), rest, turn, rest.position - turn * track.rest.position});
        movesTop |= node == 0;
    }
}

void BoundClip::Sample(const Track& track, float seconds, Pose& pose)
{
    const ClipTrack& keys = *track.keys;
    if (keys.rotation.isSet)
        pose.rotation =
            keys.rotation.times.empty() ? track.rest.rotation : track.turn * ValueAt(keys.rotation, seconds);
    if (keys.position.isSet)
        pose.position = keys.position.times.empty()
                            ? track.rest.position
                            : track.turn * ValueAt(keys.position, seconds) + track.offset;
    if (keys.scale.isSet)
        pose.scale = keys.scale.times.empty() ? track.rest.scale : ValueAt(keys.scale, seconds);
}

void BoundClip::Sample(float seconds, std::span<Pose> pose) const
{
    for (const Track& track : tracks)
        Sample(track, seconds, pose[track.node]);
}

Pose BoundClip::SampleTop(float seconds) const
{
    Pose pose;
    for (const Track& track : tracks)
        if (track.node == 0) {
            pose = track.rest;
            Sample(track, seconds, pose);
        }
    return pose;
}

void BoundClip::AddMoves(std::span<Moves> moves) const
{
    for (const Track& track : tracks) {
        Moves& node = moves[track.node];
        node.position |= track.keys->position.isSet;
        node.rotation |= track.keys->rotation.isSet;
        node.scale |= track.keys->scale.isSet;
    }
}

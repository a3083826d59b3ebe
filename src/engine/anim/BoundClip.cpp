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

int TrackPlaces::Find(const std::string& path)
{
    const auto [entry, isNew] = found.try_emplace(path, -1);
    if (isNew)
        entry->second = FindNode(skeleton, path);
    return entry->second;
}

BoundClip::BoundClip(const Clip& source, const Skeleton& skeleton) : clip(&source)
{
    TrackPlaces places(skeleton);
    *this = BoundClip(source, places);
}

BoundClip::BoundClip(const Clip& source, TrackPlaces& places) : clip(&source)
{
    const Skeleton& skeleton = places.skeleton;
    tracks.reserve(clip->tracks.size());
    for (const ClipTrack& track : clip->tracks) {
        const int node = places.Find(track.path);
        if (node > 0)
            tracks.push_back({&track, uint32_t(node), skeleton.nodes[size_t(node)].rest.position});
        else if (node == 0) {
            top = &track;
            topRest = skeleton.nodes[0].rest;
        }
    }
    std::ranges::sort(tracks, {}, &Track::node);
}

void BoundClip::Sample(const Track& track, float seconds, Pose& pose)
{
    const ClipTrack& keys = *track.keys;
    if (keys.rotation.isSet)
        pose.rotation = ValueAt(keys.rotation, seconds);
    if (keys.position.isSet)
        pose.position = keys.position.times.empty() ? track.restPosition : ValueAt(keys.position, seconds);
    if (keys.scale.isSet)
        pose.scale = ValueAt(keys.scale, seconds);
}

void BoundClip::Sample(float seconds, std::span<Pose> pose) const
{
    for (const Track& track : tracks) {
        if (track.node >= pose.size())
            break;
        Sample(track, seconds, pose[track.node]);
    }
    if (top)
        pose[0] = SampleTop(seconds);
}

Pose BoundClip::SampleTop(float seconds) const
{
    if (!top)
        return topRest;
    Pose inFile = top->rest;
    Sample({top, 0, top->rest.position}, seconds, inFile);
    const Quat turn = topRest.rotation * glm::inverse(top->rest.rotation);
    return {topRest.position + turn * (inFile.position - top->rest.position), turn * inFile.rotation,
            topRest.scale * inFile.scale / top->rest.scale};
}

void BoundClip::AddMoves(std::span<Moves> moves) const
{
    const auto add = [moves](const ClipTrack& track, size_t node) {
        moves[node].position |= track.position.isSet;
        moves[node].rotation |= track.rotation.isSet;
        moves[node].scale |= track.scale.isSet;
    };
    for (const Track& track : tracks)
        add(*track.keys, track.node);
    if (top)
        add(*top, 0);
}

/*
 * Requests by clip name go through Find, whose first use binds the objects and all clips. Playing
 * and stopping then only set the current clip, its time, its speed and a flag. OnLateFrame moves
 * the time on and passes the clip to Show, which samples it and writes the result into the
 * objects.
 */
#include "engine/anim/ClipPlayer.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"

#include <cmath>

KIND(ClipPlayer, Component)
{
    FIELD(clips);
    FIELD(clip);
    FIELD(loops);
    FIELD(rest);
    OVERLOAD(Play, void());
    OPERATION(Stop);
    ORDER(-1000); // the others pose objects after it
}

const BoundClip* ClipPlayer::Find(std::string_view name)
{
    // Done once: `bound` doesn't grow afterwards, so `current` can point into it.
    if (!tree) {
        tree = std::make_unique<PosedTree>(Object(), rest);
        pose = rest;
        moves.resize(rest.size());
        TrackPlaces places(tree->Nodes());
        if (clips)
            for (const Clip& source : clips->clips)
                bound.emplace_back(source, places);
    }
    const auto found = std::ranges::find(bound, name, &BoundClip::Name);
    return found == bound.end() ? nullptr : &*found;
}

void ClipPlayer::Play()
{
    // Called for its binding: `bound` is empty before the first Find.
    Find(clip);
    Play(clip.empty() && !bound.empty() ? bound[0].Name() : clip);
}

void ClipPlayer::Play(std::string_view name, float from, float atSpeed)
{
    if (const BoundClip* found = Find(name)) {
        current = found;
        time = from;
        speed = atSpeed;
        isPlaying = true;
    }
}

void ClipPlayer::Stop()
{
    isPlaying = false;
}

float ClipPlayer::Length(std::string_view name)
{
    const BoundClip* found = Find(name);
    return found ? found->Length() : 0;
}

void ClipPlayer::Sample(std::string_view name, float seconds)
{
    if (const BoundClip* found = Find(name))
        Show(*found, seconds);
}

void ClipPlayer::OnLateFrame()
{
    if (!isPlaying)
        return;
    const float length = current->Length();
    time += Clock::GameFrame() * speed;
    if (loops && length > 0) {
        // Wraps both ways: with a length of 2, 2.5 becomes 0.5 and -0.5 becomes 1.5.
        time -= std::floor(time / length) * length;
    } else if (speed > 0 ? time >= length : speed < 0 && time <= 0) {
        time = speed > 0 ? length : 0;
        isPlaying = false;
    }
    Show(*current, time);
}

void ClipPlayer::Show(const BoundClip& shown, float seconds)
{
    // Starts from no flags, or parts that only an earlier clip moved would be written too, with
    // old values from `pose`.
    std::ranges::fill(moves, BoundClip::Moves());
    shown.AddMoves(moves);
    shown.Sample(seconds, pose);
    tree->Apply(pose, moves);
}

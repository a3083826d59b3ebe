#include "engine/ui/ElementClipPlayer.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>
#include <cmath>

RECORD(ElementTrack)
{
    FIELD(element);
    FIELD(alpha);
    FIELD(color);
    FIELD(scale);
    FIELD(x);
    FIELD(y);
    FIELD(active);
}
RECORD(ElementClip)
{
    FIELD(name);
    FIELD(loops);
    FIELD(tracks);
}
KIND(ElementClipPlayer, Component)
{
    FIELD(clips);
    OVERLOAD(Play, void());
    OVERLOAD(Play, void(std::string_view));
    OPERATION(Stop);
}

namespace {

void Apply(const ElementTrack& track, Rectangle& element, float time)
{
    SceneObject& object = element.Object();
    const auto graphic = object.Get<Graphic>();
    if (graphic && !track.color.keys.empty())
        graphic->SetColor(track.color.At(time));
    if (!track.alpha.keys.empty()) {
        const float alpha = track.alpha.At(time);
        if (const auto group = object.Get<CanvasGroup>())
            group->SetAlpha(alpha);
        else if (graphic)
            graphic->SetAlpha(alpha);
    }
    if (!track.scale.keys.empty())
        object.SetLocalScale(Vec3(track.scale.At(time)));
    const Vec2 position = element.Position();
    element.SetPosition({track.x.keys.empty() ? position.x : track.x.At(time),
                         track.y.keys.empty() ? position.y : track.y.At(time)});
    if (!track.active.keys.empty())
        object.SetActive(track.active.At(time) > 0);
}

}

float ElementClip::Length() const
{
    float length = 0;
    const auto include = [&length](const auto& line) {
        if (!line.keys.empty())
            length = std::max(length, line.keys.back().time);
    };
    for (const ElementTrack& track : tracks) {
        include(track.color);
        for (const Curve* curve : {&track.alpha, &track.scale, &track.x, &track.y, &track.active})
            include(*curve);
    }
    return length;
}

size_t ElementClipPlayer::Find(std::string_view name) const
{
    return size_t(std::ranges::find(clips, name, &ElementClip::name) - clips.begin());
}

void ElementClipPlayer::Play()
{
    if (!clips.empty())
        Play(clips.front().name);
}

void ElementClipPlayer::Play(std::string_view name)
{
    if (!Has(name))
        return;
    current = Find(name);
    speed = 1;
    isPlaying = true;
    SetTime(0);
}

void ElementClipPlayer::Stop()
{
    isPlaying = false;
}

void ElementClipPlayer::SetTime(float seconds)
{
    time = seconds;
    Show();
}

void ElementClipPlayer::OnFrame()
{
    if (!isPlaying || speed == 0)
        return;
    const float length = clips[current].Length();
    time += Clock::UnscaledFrame() * speed;
    if (clips[current].loops && length > 0)
        time -= std::floor(time / length) * length;
    else if (speed > 0 ? time >= length : time <= 0) {
        time = speed > 0 ? length : 0;
        isPlaying = false;
    }
    Show();
}

void ElementClipPlayer::Show() const
{
    if (current >= clips.size())
        return;
    for (const ElementTrack& track : clips[current].tracks)
        if (Rectangle* element = track.element ? track.element.Get() : Get<Rectangle>())
            Apply(track, *element, time);
}

// Plays named clips on interface elements: fades, blinks, pops. It goes on in a pause.
//
//     <ElementClipPlayer>
//       <clips name="Blink"><tracks alpha="0 0, 0.4 1, 1.4 1, 1.8 0"/></clips>
//     </ElementClipPlayer>
//
// A clip ends with its last key and holds what it shows there.
#pragma once

#include "engine/core/Component.h"
#include "engine/render/Curve.h"

#include <string>
#include <vector>

class Rectangle;

// What has no keys stays as it is.
struct ElementTrack {
    Ref<Rectangle> element; // none: the player's own
    Curve alpha;            // of its group, or else of what it shows
    Gradient color;
    Curve scale;
    Curve x, y;   // its rectangle's position
    Curve active; // shown while above 0
};

struct ElementClip {
    std::string name;
    bool loops = false;
    std::vector<ElementTrack> tracks;

    float Length() const;
};

class ElementClipPlayer final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<ElementClip> clips; // the first is the default one

    void Play();
    void Play(std::string_view name); // from its start; nothing without such a clip
    void Stop();                      // stays as it is
    bool IsPlaying() const { return isPlaying; }
    bool Has(std::string_view name) const { return Find(name) < clips.size(); }

    // Of the clip that plays or played last, in seconds.
    float Time() const { return time; }
    void SetTime(float seconds);
    float Speed() const { return speed; }
    void SetSpeed(float newSpeed) { speed = newSpeed; } // 0 freezes it

protected:
    void OnFrame() override;

private:
    size_t Find(std::string_view name) const;
    void Show() const;

    size_t current = 0;
    float time = 0;
    float speed = 1;
    bool isPlaying = false;
};

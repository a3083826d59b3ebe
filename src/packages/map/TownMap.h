// The map of the town. Small, it turns and moves under whom it follows, and what lies ahead of him is above;
// large, north is above, and it is moved and zoomed by hand.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/ui/PointerReceiver.h"

#include <optional>

class Picture;
class Rectangle;

class TownMap final : public PointerReceiver {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> followed;
    Ref<SceneObject> smallFrame, fullFrame; // it lies in one of them
    Ref<Picture> lens;                      // the round cut-out of the small map
    Ref<Rectangle> chart;                   // the picture of the town, north up
    Ref<Rectangle> content;                 // holds what others put on the map
    Ref<Rectangle> you;
    Ref<Rectangle> north; // goes round the rim

    Vec2 chartFrom{0}; // the picture's lower left corner in the town
    Vec2 chartTo{1};
    float metersAcross = 140; // of the small map
    float widestAcross = 1300, closestAcross = 300;

    Ref<SceneObject> goal;
    std::optional<Vec3> routeTarget; // goes before the goal
    Ref<Rectangle> goalMark;         // over the goal, or at the rim on the way there
    float edgeRadius = 0.88f;        // of the rim; parts of the small map's half

    float coveredAtRight = 0; // units of the large map that lie under something

    Event<bool> onSizeChanged; // true: it is large now

    bool IsFull() const { return isFull; }
    void ShowFull() { SetFull(true); }
    void ShowNavigator() { SetFull(false); }
    void Zoom(float times);
    void ShowSmall(float metres);                      // so much of the town in the small one
    void ShowAt(const Vec3& place, float partOfWidth); // of the large map, from its left edge
    void ShowWith(const Vec3& place);                  // and who is followed, however far that is

    Vec2 PositionOf(const Vec3& place) const; // units from the map's middle
    float UnitsPerMeter() const;
    bool IsGround() const override { return true; }

protected:
    void OnLateFrame() override;
    void OnDragged(const Pointer& pointer) override;
    void OnScrolled(const Pointer& pointer, float notches) override;
    bool WantsDrags() const override { return isFull; }
    bool WantsScrolls() const override { return isFull; }

private:
    void SetFull(bool full);
    void KeepOnChart();
    void MarkGoal() const;

    Vec2 middle{0}; // of the town
    Quat turn{1, 0, 0, 0};
    float across = 140;
    bool isFull = false;
};

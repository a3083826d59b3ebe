// The one place for short messages to the player: a pill at the top of the screen that shows them in turn.
// While there are none it holds the standing line, or else the objective. It goes on in a pause.
//
// Without a band all calls do nothing.
#pragma once

#include "engine/core/Component.h"
#include "ui/notifications/NotificationItem.h"

#include <deque>
#include <memory>
#include <vector>

namespace Hearthforge {
class GameCanvas;
}
class NotificationPill;
class Rectangle;
struct GameSound;

class NotificationBand final : public Component {
    MEMBERS_BY_NAME

public:
    using Kind = NotificationKind;
    using Item = NotificationItem;
    enum class Phase : int32_t { Hidden, Entering, Shown, Leaving };

    static bool Exists() { return bool(instance); }

    static void Show(std::string_view text, Kind kind);
    static void ShowAfterPopups(std::string_view text, Kind kind); // once none is open or waits
    static void SetStanding(std::string_view text);
    static void ClearStanding();
    // With a new count, the line moves on to it.
    static void SetObjective(std::string_view text, std::string_view icon = "");
    static void NudgeObjective();
    static void ClearObjective();

    static void StandAbove(int order); // a canvas that would cover it; 0: none does

    static void Create(Hearthforge::GameCanvas& canvas); // between the HUD's sign and its gems
    static NotificationBand* Create(SceneObject& parent, Rectangle* left, Rectangle* right,
                                    std::string_view font);

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    using ItemPtr = std::shared_ptr<Item>;

    void Enqueue(ItemPtr item);
    ItemPtr Staying() const;
    ItemPtr TakeNext();
    void Begin(ItemPtr item);
    void Enter(Phase next);
    bool IsOver(float frame); // of the item on show
    void UpdateObjective(const Item& item);
    void Refresh();
    void Translate();

    void Animate();
    void AnimateBar(const Color& color, float pulse);
    void AnimateBadges();
    float BarFill() const;

    static inline Ref<NotificationBand> instance;

    Ref<NotificationPill> pill;
    std::shared_ptr<GameSound> refused; // with each error
    std::deque<ItemPtr> queue;
    std::vector<ItemPtr> afterPopups;
    ItemPtr current, standing, objective;
    Phase phase = Phase::Hidden;
    float phaseTime = 0;
    float age = 0;       // of the item on show
    float remaining = 0; // until it leaves
    float readAt = 0;    // the age before which it doesn't
    float bumpTime = 1;
    float fillFrom = 0;
    float fillTime = 0.5f;
    float pulseTime = 0.6f;
};

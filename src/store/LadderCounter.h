// The period of a ladder of free things: a day, counted down while it is seen. One that ended unseen ends
// when it is seen again.
#pragma once

#include "engine/core/Component.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class Label;

class LadderCounter : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> countdownText;
    std::vector<Ref<SceneObject>> Buttons;

    void ResetCounter();
    void RefreshAllButtons() const;
    static std::string FormatTime(int64_t seconds); // "23h 05m 09s"

protected:
    explicit LadderCounter(std::string_view key) : prefKey(key) {}

    void OnEnabled() override;
    void OnFrame() override;

    virtual void StartOver() = 0;

    // -1: there is none. It's never further off than a day: the clock may have been ahead and set back.
    static int64_t PeriodEnd(std::string_view key);

private:
    std::string_view prefKey; // of the period's end
};

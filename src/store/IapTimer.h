// Counts down a day, again and again.
#pragma once

#include "engine/core/Component.h"

#include <cstdint>

class Label;

class IapTimer final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr int32_t TotalSeconds = 86400;

    Ref<Label> timerText; // may be none
    bool IsRunning = false;

    void StartTimer();
    void ResetTimer();

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    int64_t TicksLeft() const;
    void SetText(int64_t seconds) const;
};

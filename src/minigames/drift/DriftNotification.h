// Pays for drifts whose points are safe, and calls out what becomes of them.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>

class AudioSource;
class DriftController;
class NotificationDisplay;

class DriftNotification final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<NotificationDisplay> display;
    Ref<AudioSource> cheers; // of those who watch, when points are safe
    std::string completeLabel = "DRIFT COMPLETE";
    std::string completeAmountFormat = "+{0}";
    Color completeAmountColor{205 / 255.0f, 249 / 255.0f, 8 / 255.0f, 1};
    std::string failedLabel = "DRIFT FAILED";
    std::string failedAmountFormat = "-{0}";
    Color failedAmountColor{1, 59 / 255.0f, 78 / 255.0f, 1};

    static int32_t TelemetrySessionCoins; // since the scene began

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnDriftComplete(int32_t points) const;
    void OnDriftFail(int32_t points) const;
    void OnDriftMessage(const std::string& message) const;
    void Tell(const std::string& label, const std::string& format, int32_t amount, const Color& color,
              bool isPaid) const;

    Ref<DriftController> localDrift;
};

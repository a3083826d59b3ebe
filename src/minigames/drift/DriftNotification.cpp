#include "minigames/drift/DriftNotification.h"

#include "base/Unicode.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "minigames/drift/DriftController.h"
#include "minigames/drift/NotificationDisplay.h"
#include "state/AdvancedGameManager.h"
#include "ui/Utils.h"

KIND(DriftNotification, Component)
{
    FIELD(display);
    FIELD(cheers);
    FIELD(completeLabel);
    FIELD(completeAmountFormat);
    FIELD(completeAmountColor);
    FIELD(failedLabel);
    FIELD(failedAmountFormat);
    FIELD(failedAmountColor);
}

int32_t DriftNotification::TelemetrySessionCoins = 0;

void DriftNotification::OnCreated()
{
    localDrift = Find::First<DriftController>();
    TelemetrySessionCoins = 0;
}

void DriftNotification::OnEnabled()
{
    using Drift = DriftController;
    const auto isLocal = [this](const Drift::Self& drift) { return drift == localDrift; };
    Drift::OnDriftComplete.Add(this, [this, isLocal](const Drift::Self& drift, int32_t points) {
        if (isLocal(drift))
            OnDriftComplete(points);
    });
    Drift::OnDriftFail.Add(this, [this, isLocal](const Drift::Self& drift, int32_t points) {
        if (isLocal(drift))
            OnDriftFail(points);
    });
    Drift::OnDriftMessage.Add(this, [this, isLocal](const Drift::Self& drift, const std::string& message) {
        if (isLocal(drift))
            OnDriftMessage(message);
    });
}

void DriftNotification::OnDisabled()
{
    DriftController::OnDriftComplete.RemoveAllOf(this);
    DriftController::OnDriftFail.RemoveAllOf(this);
    DriftController::OnDriftMessage.RemoveAllOf(this);
}

void DriftNotification::Tell(const std::string& label, const std::string& format, int32_t amount,
                             const Color& color, bool isPaid) const
{
    if (display)
        display->Show({.message = Texts::GetOrTerm(label),
                       .amount = Texts::Fill(format, Utils::FormatPrice(amount, false)),
                       .amountColor = color,
                       .prioritize = true,
                       .goldSprite = isPaid});
}

void DriftNotification::OnDriftComplete(int32_t points) const
{
    constexpr int32_t PointsForACoin = 100;
    const int32_t coins = points / PointsForACoin;
    Tell(completeLabel, completeAmountFormat, coins, completeAmountColor, true);
    if (cheers)
        cheers->Play();
    if (coins == 0)
        return;
    Hearthforge::AdvancedGameManager::Get(CollactableType::Money, coins, {"minigame", "drift"});
    Prefs::Save();
    TelemetrySessionCoins += coins;
}

void DriftNotification::OnDriftFail(int32_t points) const
{
    Tell(failedLabel, failedAmountFormat, points, failedAmountColor, false);
}

void DriftNotification::OnDriftMessage(const std::string& message) const
{
    if (display)
        display->Show({.message = ToUpper(Texts::GetOrTerm(message))});
}

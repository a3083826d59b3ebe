#include "trading/BargainChat.h"

#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutPass.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Taps.h"
#include "hud/HudPart.h"
#include "trading/MessageBubble.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

KIND(BargainChat, Component)
{
    FIELD(scrollRect);
    FIELD(chatContent);
    FIELD(youBubblePrefab);
    FIELD(moneyIconName);
    FIELD(optionButtons);
    FIELD(tapToContinueButton);
    FIELD(tapToContinueText);
    FIELD(BargainBtn);
}

static constexpr float BlinkPeriod = 0.5f; // seconds

std::string BargainChat::PriceLine(const std::string& term, int32_t price, const std::string& iconName)
{
    std::string line = Texts::GetOrTerm(term);
    const std::string amount =
        fmt::format("{}\u00A0<sprite name={}>", Utils::FormatPrice(price, true), iconName); // on one line
    const size_t place = line.find("{0}");
    return place == std::string::npos ? line + " " + amount : line.replace(place, 3, amount);
}

std::string BargainChat::RandomOfOrDefault(const std::vector<std::string>& terms, const std::string& fallback)
{
    return terms.empty() ? fallback : terms[size_t(Random::Shared().Below(int32_t(terms.size())))];
}

void BargainChat::ClearChat()
{
    if (!chatContent)
        return;
    while (chatContent->ChildCount() > 0)
        chatContent->Child(chatContent->ChildCount() - 1)->Destroy();
    SnapToBottom();
}

void BargainChat::SnapToBottom()
{
    if (!chatContent || !scrollRect)
        return;
    LayoutPass::Rebuild(*chatContent);
    scrollRect->StopMotion();
    scrollRect->SetNormalizedPosition(Vec2(0));
}

void BargainChat::AddBubble(const Ref<MessageBubble>& kind, std::string_view speaker, std::string_view line)
{
    if (!kind || !chatContent)
        return;
    SceneObject* bubble = kind->Object().Instantiate(chatContent.Get());
    bubble->SetActive(true);
    bubble->Get<MessageBubble>()->SetPlain(speaker, line);
    SnapToBottom();
}

void BargainChat::AddYouBubble(std::string_view line)
{
    AddBubble(youBubblePrefab, "YOU", line);
}

void BargainChat::ShowTapButton()
{
    if (!tapToContinueButton)
        return;
    tapToContinueButton->Object().SetActive(true);
    flashingCoroutine.Stop();
    flashingCoroutine = StartRoutine(Blink());
}

void BargainChat::HideTapButton()
{
    flashingCoroutine.Stop();
    if (tapToContinueButton)
        tapToContinueButton->Object().SetActive(false);
    if (tapToContinueText)
        tapToContinueText->SetEnabled(true);
}

void BargainChat::ShowOptionButtons()
{
    HudPart::Show(optionButtons, true);
    Taps::Rest(optionButtons.Get());
}

Routine BargainChat::Blink()
{
    while (tapToContinueButton && tapToContinueButton->Object().IsActive()) {
        if (tapToContinueText)
            tapToContinueText->SetEnabled(!tapToContinueText->IsEnabled());
        co_await Wait::Seconds(BlinkPeriod);
    }
    if (tapToContinueText)
        tapToContinueText->SetEnabled(true);
}

float BargainChat::MovedRoll(float roll, float chance, int32_t refusals)
{
    const auto movedBy = [&] {
        if (refusals >= 2)
            return -0.1f;
        if (chance >= 0.8f)
            return -0.3f;
        if (chance >= 0.5f)
            return refusals == 0 ? 0.15f : 0.1f;
        return refusals == 0 ? 0.4f : 0.2f;
    };
    return std::clamp(roll + movedBy(), 0.0f, 1.0f);
}

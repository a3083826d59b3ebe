#include "packages/services/ServicePanel.h"

#include "engine/content/Content.h"
#include "engine/core/Build.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "packages/services/Service.h"

#include <fmt/format.h>

#include <algorithm>

KIND(ServicePanel, Component)
{
    FIELD(operations);
    FIELD(line);
    FIELD(notes);
    OPERATION(Close);
}

// Only for whoever has asked for details: the answers are kept, and a player who meets the page by a slip of
// his hand would never get another advert.
static const Loop::Hook hook(Loop::Moment::Begin, -80, [] {
    if (!Build::IsDevelopment || !Log::ShowsDetails() || !Input::WentDown(Key::F12))
        return;
    if (ServicePanel* panel = Find::First<ServicePanel>())
        panel->Close();
    else if (!Loop::IsFrozen())
        ServicePanel::Open();
});

void ServicePanel::Open(std::function<void()> closed)
{
    SceneObject* object = Content::Template("services/panel")->Instantiate();
    object->KeepAcrossScenes();
    object->Get<ServicePanel>()->closed = std::move(closed);
}

void ServicePanel::Close()
{
    const std::function<void()> tell = std::move(closed);
    Object().Destroy();
    if (tell)
        tell();
}

static void Show(const Service::Answer& answer, Label& label)
{
    const bool isGood = answer.outcome == Service::Outcome::Success;
    label.SetText(answer.delay > 0
                      ? fmt::format("{} after {:g} s", Service::NameOf(answer.outcome), answer.delay)
                      : Service::NameOf(answer.outcome));
    label.SetColor(!isGood            ? Color(1, 0.55f, 0.45f, 1)
                   : answer.delay > 0 ? Color(1, 0.84f, 0.42f, 1)
                                      : Color(0.6f, 0.9f, 0.65f, 1));
}

// From good to late, and on to worse.
static void ChooseNext(const std::string& operation, Label& answer)
{
    using enum Service::Outcome;
    constexpr float LateSeconds = 20; // more than anybody waits for
    Service::Answer next;
    const Service::Answer now = Service::AnswerTo(operation);
    if (now.outcome == Success && now.delay == 0)
        next.delay = LateSeconds;
    else if (now.outcome != Silence)
        next = {.outcome = Service::Outcome(int(now.outcome) + 1), .message = "As a developer wanted"};
    Service::KeepAnswer(operation, next);
    Show(next, answer);
}

void ServicePanel::OnStarted()
{
    for (const char* operation : Service::Operations) {
        SceneObject* shown = line->Instantiate(operations.Get());
        shown->SetActive(true);
        shown->FindPath("Name")->Get<Label>()->SetText(operation);
        Label& answer = *shown->FindPath("Answer")->Get<Label>();
        Show(Service::AnswerTo(operation), answer);
        shown->Get<Button>()->onClick.Add(this, [operation, &answer] { ChooseNext(operation, answer); });
    }
}

void ServicePanel::OnFrame()
{
    constexpr ptrdiff_t Shown = 24;
    const std::vector<std::string>& all = Service::Notes();
    std::string text;
    for (auto note = all.end() - std::min<ptrdiff_t>(Shown, std::ssize(all)); note != all.end(); ++note)
        text += *note + '\n';
    notes->SetText(text);
}

#include "meta/TaskPrefab.h"

#include "economy/CarCatalogV2.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprites.h"
#include "meta/CarTasksContent.h"
#include "meta/CollectionV2.h"
#include "meta/EventsV2.h"
#include "meta/HourlyMissionsV2.h"
#include "meta/TasksV2.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/cars/CarsInfo.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

using Hearthforge::AdvancedGameManager;
using Hearthforge::AudioManager;

KIND(TaskPrefab, Component)
{
    FIELD(TaskDescription);
    FIELD(TaskTargetTxt);
    FIELD(TaskGemsRewardTxt);
    FIELD(rewardIcon);
    FIELD(ProgressSlider);
    FIELD(stages);
    FIELD(words);
    FIELD(claimable);
    FIELD(Stars);
    FIELD(kinds);
    FIELD(albumCar);
    FIELD(GetGemBtn);
    FIELD(HintBtn);
    FIELD(HintTxt);
    OPERATION(OnClickGetGem);
    OPERATION(OnClickHint);
}

int32_t TaskPrefab::GetCurrentLevel() const
{
    const int32_t progress = task.Progress();
    return progress >= task.Target3 ? 3 : progress >= task.Target2 ? 2 : progress >= task.Target1 ? 1 : 0;
}

// --- what it shows -----------------------------------------------------------------------------------------

void TaskPrefab::Show(const TaskInfo& shownTask)
{
    task = shownTask;
    HintTxt->SetText(Texts::GetOrTerm(task.Hint));
    HintBtn->Object().SetActive(!task.Hint.empty());
    ShowKind();
    ShowHint(false);
    UpdateTask();
}

void TaskPrefab::ShowKind() const
{
    const Economy::CarModelDefV2* sold = CollectionV2::ModelOf(task.TaskName);
    const size_t kind = EventsV2::IsEventRow(task.TaskName)    ? 0
                        : HourlyMissionsV2::Has(task.TaskName) ? 1
                        : sold                                 ? 2
                                                               : 3;
    for (size_t i = 0; i < kinds.size(); ++i)
        kinds[i]->SetActive(i == kind);
    if (sold)
        albumCar->SetSprite(Hearthforge::CarsInfo::PictureOf(sold->ourCarId));
}

void TaskPrefab::UpdateTask()
{
    const int32_t claimed = task.Claimed();
    const bool isFinished = task.IsFinished(), canClaim = task.CanClaim();
    const int32_t target = task.Target(TargetStage());
    const int32_t progress = isFinished ? target : task.Progress();
    ShowDescription(true);
    TaskTargetTxt->SetText(Utils::FormatPrice(progress, false) + " / " + Utils::FormatPrice(target, false));
    ProgressSlider->SetRange(0, float(std::max(target, 1)));
    ProgressSlider->SetValue(float(std::min(progress, target)));
    stages->SetActive(task.Stages() > 1);
    for (size_t i = 0; i < Stars.size(); ++i)
        Stars[i]->SetActive(int32_t(i) < claimed);
    for (const Ref<SceneObject>& sign : claimable)
        sign->SetActive(canClaim);
    GetGemBtn->SetInteractable(canClaim);
    ShowReward(TargetStage());
    if (CarTasksContent* list = Object().GetAbove<CarTasksContent>())
        list->MarkSortDirty();
}

// In short only what the target is, and what it brings.
void TaskPrefab::ShowDescription(bool isWhole)
{
    constexpr std::string_view Times = "{0} times";
    std::string text = Texts::GetOrTerm(task.TaskDescription);
    const size_t target = text.find("{0}");
    if (!isWhole && target != text.npos)
        text.erase(0, target);
    const int32_t amount = task.Target(TargetStage());
    if (const size_t times = text.find(Times); amount == 1 && times != text.npos)
        text.replace(times, Times.size(), "once");
    TaskDescription->SetText(Texts::Fill(text, Utils::FormatPrice(amount, false)));
}

int32_t TaskPrefab::TargetStage() const
{
    return std::min(task.Claimed(), task.Stages() - 1);
}

static const char* PictureOf(EventsV2::Reward reward)
{
    static constexpr const char* Names[] = {"coin1", "gem", "EconomyV2/freepass_paint",
                                            "EconomyV2/freepass_repair", "car"};
    return Names[size_t(reward)];
}

void TaskPrefab::ShowReward(int32_t stage) const
{
    const EventsV2::Step* step = EventsV2::StepOf(task.TaskName);
    const bool paysCoins = EconomyService::IsV2() && TasksV2::PaysCoins(task.TaskName);
    const int32_t amount = task.Reward(stage);
    rewardIcon->SetSprite(Sprites::Named(step ? PictureOf(step->reward) : paysCoins ? "coin1" : "gem"));
    TaskGemsRewardTxt->SetText(amount > 0 ? Utils::FormatPrice(amount, false)
                                          : fmt::format("x{}", std::max(step ? step->amount : 0, 1)));
}

void TaskPrefab::ShowHint(bool on)
{
    constexpr double HintSeconds = 6;
    hintShown = on && !task.Hint.empty();
    hintUntil = Clock::UnscaledTime() + HintSeconds;
    HintTxt->Object().SetActive(hintShown);
    words->SetActive(!hintShown);
}

void TaskPrefab::OnClickHint()
{
    ShowHint(!hintShown);
    AudioManager::Click();
}

void TaskPrefab::OnFrame()
{
    if (hintShown && Clock::UnscaledTime() >= hintUntil)
        ShowHint(false);
}

// --- claiming ----------------------------------------------------------------------------------------------

// False: what it brings can't be given now.
static bool Pay(const std::string& task, int32_t amount, bool inCoins)
{
    if (amount <= 0 && EventsV2::IsEventRow(task))
        return EventsV2::ClaimSpecial(task);
    AdvancedGameManager::Instance->Get(inCoins ? CollactableType::Money : CollactableType::Gems, amount,
                                       {"mission", task});
    return true;
}

void TaskPrefab::OnClickGetGem()
{
    if (!task.CanClaim())
        return;
    const bool isV2 = EconomyService::IsV2();
    const bool inCoins = isV2 && TasksV2::PaysCoins(task.TaskName);
    const int32_t amount = task.Reward(task.Claimed());
    AllOrNothing claim;
    task.CountClaim();
    if (!Pay(task.TaskName, amount, inCoins))
        return;
    claim.Keep();
    Prefs::Save();
    Telemetry::MissionClaimed({.task = task.TaskName,
                               .tier = task.Claimed(),
                               .reward = amount,
                               .currency = inCoins ? "coins" : "gems",
                               .kind = isV2 ? TasksV2::KindOf(task.TaskName) : ""});
    UpdateTask();
}

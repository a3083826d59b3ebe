#include "packages/store/ReviewService.h"

#include "engine/content/Content.h"
#include "engine/core/SceneObject.h"
#include "packages/services/Service.h"
#include "packages/store/ReviewForm.h"

void ReviewService::RequestFlow(std::function<void(bool)> completed)
{
    Service::AskOnWorker("review.request", [completed = std::move(completed)](
                                               const Service::Failure* failure) { completed(!failure); });
}

void ReviewService::LaunchFlow()
{
    Service::RequireAnswer("review.launch");
    if (ReviewForm::IsAnswered())
        return;
    Service::Note("review", "dialog shown");
    Content::Template("store/review")->Instantiate()->KeepAcrossScenes();
}

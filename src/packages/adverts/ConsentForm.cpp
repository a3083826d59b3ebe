#include "packages/adverts/ConsentForm.h"

#include "engine/content/Content.h"
#include "engine/core/Members.h"

KIND(ConsentForm, Component)
{
    OPERATION(Answer);
}

void ConsentForm::Open(std::function<void(bool)> answered)
{
    SceneObject* object = Content::Template("adverts/consent")->Instantiate();
    object->KeepAcrossScenes();
    object->Get<ConsentForm>()->answered = std::move(answered);
}

void ConsentForm::Answer(bool isAccepted)
{
    const std::function<void(bool)> tell = std::move(answered);
    Object().Destroy();
    if (tell)
        tell(isAccepted);
}

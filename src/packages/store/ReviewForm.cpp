#include "packages/store/ReviewForm.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/prefs/Stored.h"

KIND(ReviewForm, Component)
{
    OPERATION(Give);
}

static constexpr Stored<bool> HasReviewed{"StoreReviewed"};

bool ReviewForm::IsAnswered()
{
    return HasReviewed.Get();
}

void ReviewForm::Give()
{
    HasReviewed.Set(true);
    Prefs::Save();
    Object().Destroy();
}

#include "engine/core/Found.h"

#include "engine/core/Kind.h"
#include "engine/core/Names.h"
#include "engine/core/SceneObject.h"

void LookUp::ThrowMissing(const Kind* wanted) const
{
    const SceneObject* searched = Ref<SceneObject>::FromId(where).Get();
    const std::string what(name ? name : wanted->ShortName());
    throw MissingObject((searched ? searched->Path() + " has no " : "the scenes have no ") + what);
}

const char* KeepText(std::string_view text)
{
    return Names::Intern(text)->text.c_str();
}

#include "engine/core/Failure.h"

#include "engine/core/Kind.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"

#include <set>
#include <tuple>

namespace {

std::string PathOf(const Referable& what)
{
    if (&what.GetKind() == kindOf<SceneObject>)
        return static_cast<const SceneObject&>(what).Path();
    return static_cast<const Component&>(what).Object().Path();
}

}

void ReportFailure(const std::string& place, const Referable* whose, std::exception_ptr exception)
{
    static std::set<std::tuple<RefId, std::string, std::string>> told;
    try {
        std::rethrow_exception(exception);
    } catch (const MissingObject& missing) {
        if (!told.emplace(whose ? whose->Id() : RefId(), place, missing.what()).second)
            return;
        Log::Exception(place, MissingObject(missing.what() + (whose ? " (in " + PathOf(*whose) + ")" : "")));
    } catch (...) {
        Log::Exception(place, exception);
    }
}

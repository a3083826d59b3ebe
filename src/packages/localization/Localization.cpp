#include "packages/localization/Localization.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

#include <map>

namespace {

struct Term {
    std::string name;
    std::string text;
};

struct Texts {
    std::vector<Term> terms;
};

}

RECORD(Term)
{
    FIELD(name);
    FIELD(text);
}
RECORD(Texts)
{
    FIELD(terms);
}

static const RecordAsset<Texts> asset("Texts");

const std::string& Localization::Text(std::string_view term)
{
    static const std::map<std::string, std::string, std::less<>> known = [] {
        std::map<std::string, std::string, std::less<>> texts;
        if (const auto record = Content::Load<Texts>("Texts"))
            for (const Term& each : record->terms)
                texts[each.name] = each.text;
        return texts;
    }();
    static const std::string none;
    const auto found = known.find(term);
    return found != known.end() ? found->second : none;
}

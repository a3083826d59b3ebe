/*
 * Names the fields of the recorded entries for loading and finds an entry by its level's id.
 * GetOrAdd asks Find first and adds an entry where there is none.
 */
#include "world/StreamingPrimers.h"

#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

#include <algorithm>

RECORD(Dunmarrow::Streaming::StreamingPrimers::Entry)
{
    FIELD(levelId);
    FIELD(levelName);
    FIELD(recordedSeconds);
    FIELD(hadCutscene);
    FIELD(cells);
    FIELD(tiles);
}

RECORD(Dunmarrow::Streaming::StreamingPrimers)
{
    FIELD(entries);
}

namespace Dunmarrow::Streaming {

static const RecordAsset<StreamingPrimers> asset("StreamingPrimers");

StreamingPrimers::Entry* StreamingPrimers::Find(std::string_view levelId)
{
    const auto found = std::ranges::find(entries, levelId, &Entry::levelId);
    // An empty id finds nothing, even if an entry has one.
    return levelId.empty() || found == entries.end() ? nullptr : &*found;
}

StreamingPrimers::Entry& StreamingPrimers::GetOrAdd(std::string_view levelId)
{
    if (Entry* found = Find(levelId))
        return *found;
    // Growing the vector may move its entries, so pointers and references from earlier calls don't
    // outlast this.
    entries.emplace_back().levelId = levelId;
    return entries.back();
}

}

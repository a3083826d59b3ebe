#include "meta/RedDotConfig.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

RECORD(TaskInfo)
{
    FIELD(TaskName);
    FIELD(TaskDescription);
    FIELD(Hint);
    FIELD(Target1);
    FIELD(Target2);
    FIELD(Target3);
    FIELD(Target1Reward);
    FIELD(Target2Reward);
    FIELD(Target3Reward);
}
RECORD(RedDotConfig::SkillRule)
{
    FIELD(key);
    FIELD(cost);
    FIELD(needs);
}
RECORD(RedDotConfig)
{
    FIELD(tasks);
    FIELD(skills);
}

static const RecordAsset<RedDotConfig> asset("RedDotConfig");

const RedDotConfig* RedDotConfig::Instance()
{
    static std::shared_ptr<RedDotConfig> instance;
    if (!instance)
        instance = Content::Load<RedDotConfig>("RedDotConfig");
    return instance.get();
}

#include "engine/content/Problems.h"

#include "engine/core/Log.h"

#include <algorithm>

static std::vector<std::string> problems;

void Problems::Add(const std::string& text)
{
    if (std::ranges::find(problems, text) != problems.end())
        return;
    problems.push_back(text);
    Log::Error(text);
}

const std::vector<std::string>& Problems::All()
{
    return problems;
}

// Who may include whom. Headers of the game stay light, because its folders call each other in circles.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

const fs::path source = fs::path(BM_SOURCE_DIR) / "src";

struct File {
    std::vector<std::string> includes;  // written from src/
    std::vector<std::string> libraries; // in <>
    std::vector<std::string> bases;     // of its classes
    bool hasClasses = false; // more than plain values: components, or anything with a base or secrets
};

const std::map<std::string, File>& Files()
{
    static const std::map<std::string, File> files = [] {
        const std::regex include("#include \"([^\"]+)\""), library("#include <([^>]+)>"),
            base("[:,] public (?:\\w+::)*(\\w+)"), behaviour("MEMBERS_BY_NAME|\\bvirtual\\b|\\bprivate:");
        std::map<std::string, File> read;
        for (const auto& entry : fs::recursive_directory_iterator(source)) {
            const std::string extension = entry.path().extension();
            if (extension != ".h" && extension != ".cpp")
                continue;
            File& file = read[fs::relative(entry.path(), source)];
            std::ifstream text(entry.path());
            for (std::string line; std::getline(text, line);) {
                std::smatch found;
                if (std::regex_search(line, found, include))
                    file.includes.push_back(found[1]);
                if (std::regex_search(line, found, library))
                    file.libraries.push_back(found[1]);
                for (std::sregex_iterator each(line.begin(), line.end(), base), end; each != end; ++each)
                    file.bases.push_back((*each)[1]);
                file.hasClasses |= std::regex_search(line, behaviour);
            }
        }
        return read;
    }();
    return files;
}

bool IsIn(const std::string& path, std::initializer_list<const char*> folders)
{
    return std::ranges::any_of(folders, [&path](const char* folder) { return path.starts_with(folder); });
}

bool IsPlainValueHeader(const std::string& path)
{
    const auto found = Files().find(path);
    return found != Files().end() && !found->second.hasClasses &&
           std::ranges::all_of(found->second.includes, [](const std::string& included) {
               return IsIn(included, {"base/", "engine/"}) || IsPlainValueHeader(included);
           });
}

}

TEST(Includes, KeepTheLayersApart)
{
    ASSERT_GT(Files().size(), 100u);
    for (const auto& [path, file] : Files())
        for (const std::string& included : file.includes) {
            if (IsIn(path, {"base/"}))
                EXPECT_TRUE(IsIn(included, {"base/"})) << path << " includes " << included;
            else if (IsIn(path, {"economy/"}))
                EXPECT_TRUE(IsIn(included, {"base/", "economy/"})) << path << " includes " << included;
            else if (IsIn(path, {"engine/"}))
                EXPECT_TRUE(IsIn(included, {"base/", "engine/"})) << path << " includes " << included;
            else if (IsIn(path, {"packages/"}))
                EXPECT_TRUE(IsIn(included, {"base/", "engine/", "packages/"}))
                    << path << " includes " << included;
            else if (path.ends_with(".h"))
                EXPECT_TRUE(IsIn(included, {"base/", "engine/", "economy/"}) ||
                            IsPlainValueHeader(included) ||
                            std::ranges::count(file.bases, fs::path(included).stem().string()) > 0)
                    << path << " includes " << included << ": declare its classes and include it in the .cpp";
        }
}

TEST(Includes, LeaveTheRulesToTheStandardLibrary)
{
    for (const auto& [path, file] : Files())
        if (IsIn(path, {"base/", "economy/"}))
            for (const std::string& library : file.libraries) // its headers are named by plain words
                EXPECT_TRUE(library.find_first_of("./") == library.npos || library == "locale.h")
                    << path << " includes <" << library << ">";
}

#include "engine/text/Texts.h"

#include "engine/content/AssetFiles.h"
#include "engine/content/Problems.h"
#include "engine/core/Log.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/PoFile.h"

#include <fmt/format.h>

#include <array>
#include <filesystem>

namespace {

constexpr const char* Folder = "texts";
constexpr const char* Extension = ".po";
constexpr const char* LanguageKey = "Language";

struct Translations {
    std::string language = "English";
    TextMap<std::string> texts;
};

bool Load(std::string_view name, Translations& translations)
{
    const std::string path = AssetFiles::Find(Folder, name, std::array<std::string, 1>{Extension});
    const std::optional<std::string> content = AssetFiles::Read(path);
    if (!content)
        return false;
    PoFile file = ReadPoFile(*content, path);
    for (const std::string& error : file.errors)
        Problems::Add(error);
    translations.language = std::filesystem::path(path).stem().string();
    translations.texts = std::move(file.texts);
    return true;
}

Translations& Current()
{
    static Translations current = [] {
        Translations translations;
        if (!Load(Prefs::GetText(LanguageKey, translations.language), translations))
            Load(translations.language, translations);
        return translations;
    }();
    return current;
}

}

const std::string* Texts::Find(std::string_view term)
{
    const TextMap<std::string>& texts = Current().texts;
    const auto found = texts.find(term);
    return found == texts.end() ? nullptr : &found->second;
}

std::string Texts::Get(std::string_view term, std::string_view fallback)
{
    const std::string* found = Find(term);
    return found ? *found : std::string(fallback);
}

std::string Texts::GetOrTerm(std::string_view term)
{
    return Get(term, term);
}

std::string Texts::Fill(std::string text, std::string_view value, int place)
{
    const size_t found = text.find(fmt::format("{{{}}}", place));
    return found == std::string::npos ? text : text.replace(found, 3, value);
}

const std::string& Texts::Language()
{
    return Current().language;
}

std::vector<std::string> Texts::Languages()
{
    return AssetFiles::List(Folder, Extension);
}

bool Texts::IsLanguageChosen()
{
    return Prefs::Has(LanguageKey);
}

bool Texts::SetLanguage(std::string_view name)
{
    const std::string former = Language();
    if (!Load(name, Current())) {
        Log::Warning("There are no texts in the language \"{}\"", name);
        return false;
    }
    if (Language() != former) {
        Prefs::SetText(LanguageKey, Language());
        Prefs::Save();
        LanguageChanged().Raise();
    }
    return true;
}

Event<>& Texts::LanguageChanged()
{
    static Event<> changed;
    return changed;
}

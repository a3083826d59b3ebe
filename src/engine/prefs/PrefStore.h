// Text keys with whole numbers, single-precision numbers or texts: all that the player has.
//
// Everything is in memory, so reading costs a hash lookup and writes show at once. Save asks for a commit,
// and the end of the frame hands over all that was written so far: after a crash it is there as a whole or
// not at all. Without a file the store works in memory alone. Main thread only.
#pragma once

#include "engine/prefs/PrefFile.h"
#include "engine/prefs/PrefValue.h"
#include "engine/prefs/PrefWriter.h"

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class PrefStore {
public:
    PrefStore() = default;
    ~PrefStore() { Close(); }
    PrefStore(const PrefStore&) = delete;
    PrefStore& operator=(const PrefStore&) = delete;

    // Reads the file, in place of what is in memory. Unless the answer is Ready, nothing has changed.
    PrefOpening Open(const std::filesystem::path& file);
    void Close(); // writes what is left, and goes on in memory alone
    PrefDamage TakeDamage() { return std::exchange(damage, PrefDamage::None); } // to be told once

    bool Has(std::string_view key) const;

    // A key that is absent or holds another type reads as the fallback.
    int32_t GetInt(std::string_view key, int32_t fallback = 0) const;
    float GetFloat(std::string_view key, float fallback = 0) const;
    std::string GetText(std::string_view key, std::string_view fallback = "") const;

    void SetInt(std::string_view key, int32_t value);
    void SetFloat(std::string_view key, float value);
    void SetText(std::string_view key, std::string_view value);
    void Delete(std::string_view key);
    void DeleteAll();

    void Save() { isSaveAsked = true; }
    void EndOfFrame();

    // For pause, focus loss, scene change and quit: everything, asked for or not, and at once. False when the
    // disk refuses; the changes are kept and tried again.
    bool CommitNow();

    bool IsRefused() const { return writer && writer->IsRefused(); } // the disk's last answer

private:
    friend class AllOrNothing;
    struct Entry {
        PrefValue value;
        bool isChanged = false;
    };
    using Entries = TextMap<Entry>;

    template <class T>
    const T* Find(std::string_view key) const;
    void Set(std::string_view key, PrefValue value);
    void Change(Entries::value_type& entry, PrefValue value);
    void HandOver();

    void Restore(size_t firstWrite); // back to what was before it

    Entries entries; // deleted keys stay, without a value
    std::vector<Entries::value_type*> changed;
    std::vector<std::pair<Entries::value_type*, PrefValue>> replaced; // while something may be taken back
    int openScopes = 0;
    bool isSaveAsked = false;
    PrefDamage damage = PrefDamage::None;
    std::unique_ptr<PrefWriter> writer;
};

// What the game asks the machine that it runs on, where phones would know more. What can't be told reads as
// empty, 0 or -1; calls throw where Service::SetAnswer says so, as those of a phone may.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace Device {

enum class Platform : uint8_t { Desktop, Android, IPhone };

struct Facts {
    Platform platform = Platform::Desktop;
    int32_t androidApi = 0;
    struct Phone {
        std::string simCountry, networkCountry;
    };
    std::optional<Phone> phone;
    std::string country;             // of the system's language: "DE"
    std::string language;            // "de"
    int64_t firstInstallSeconds = 0; // since 1970
    int32_t thermalState = -1;
    int32_t memoryMegabytes = 0; // of the whole system
    std::string description;     // of the operating system
};

const Facts& Known();
void Pretend(const Facts& facts); // for tests
Facts Real();

const std::optional<Facts::Phone>& ThePhone();
const std::string& Country();
int32_t AndroidApi();
int64_t FirstInstallSeconds();
int32_t ThermalState();
int32_t MemoryInUse();                           // by the game, in megabytes
int32_t MemoryAllocated();                       // what it has asked for itself, which is always known
void RequestPermission(const std::string& name); // nobody waits for the answer

}

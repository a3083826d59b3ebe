#include "packages/device/Device.h"

#include "packages/services/Service.h"

#include <fmt/format.h>

#include <cstdlib>
#include <fstream>
#include <malloc.h>
#include <stdexcept>
#include <sys/sysinfo.h>
#include <sys/utsname.h>

namespace {

std::optional<Device::Facts> known;

// "de_DE.UTF-8"
std::string LocaleOfSystem()
{
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (value && *value)
            return value;
    }
    return {};
}

}

Device::Facts Device::Real()
{
    Facts facts;
    const std::string locale = LocaleOfSystem();
    facts.language = locale.substr(0, locale.find_first_of("_.@"));
    if (const size_t underline = locale.find('_'); underline != std::string::npos)
        facts.country = locale.substr(underline + 1, 2);
    struct sysinfo system;
    if (sysinfo(&system) == 0)
        facts.memoryMegabytes = int32_t((uint64_t(system.totalram) * system.mem_unit) >> 20);
    utsname name;
    if (uname(&name) == 0)
        facts.description = fmt::format("{} {}", name.sysname, name.release);
    return facts;
}

const Device::Facts& Device::Known()
{
    if (!known)
        known = Real();
    return *known;
}

void Device::Pretend(const Facts& facts)
{
    known = facts;
}

const std::optional<Device::Facts::Phone>& Device::ThePhone()
{
    Service::RequireAnswer("device.phone");
    return Known().phone;
}

const std::string& Device::Country()
{
    Service::RequireAnswer("device.country");
    return Known().country;
}

int32_t Device::AndroidApi()
{
    Service::RequireAnswer("device.api");
    return Known().androidApi;
}

int64_t Device::FirstInstallSeconds()
{
    Service::RequireAnswer("device.install");
    return Known().firstInstallSeconds;
}

int32_t Device::ThermalState()
{
    Service::RequireAnswer("device.power");
    return Known().thermalState;
}

int32_t Device::MemoryInUse()
{
    Service::RequireAnswer("device.memory");
    std::ifstream lines("/proc/self/smaps_rollup");
    for (std::string word; lines >> word;)
        if (int32_t kilobytes = 0; word == "Pss:" && lines >> kilobytes)
            return kilobytes / 1024;
    throw std::runtime_error("The system doesn't tell the memory in use");
}

int32_t Device::MemoryAllocated()
{
    const struct mallinfo2 memory = mallinfo2();
    return int32_t((memory.uordblks + memory.hblkhd) >> 20);
}

void Device::RequestPermission(const std::string& name)
{
    Service::RequireAnswer("device.permission");
    Service::Note("device", fmt::format("permission asked for {}", name));
}

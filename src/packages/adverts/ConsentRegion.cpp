#include "packages/adverts/ConsentRegion.h"

#include "base/Unicode.h"
#include "engine/core/Log.h"
#include "packages/device/Device.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <exception>

static constexpr std::string_view CountriesThatNeedIt[] = {
    "AT", "BE", "BG", "HR", "CY", "CZ", "DK", "EE", "FI", "FR", "DE", "GR", "HU", "IE", // European Union
    "IT", "LV", "LT", "LU", "MT", "NL", "PL", "PT", "RO", "SK", "SI", "ES", "SE",       //
    "IS", "LI", "NO",                                                                   // its economic area
    "GB", "UK", "CH"};

std::string ConsentRegion::Clean(std::string_view code)
{
    return ToUpper(Trim(code));
}

std::vector<std::string> ConsentRegion::DeviceCountries()
{
    std::vector<std::string> countries;
    try {
        if (const auto& phone = Device::ThePhone()) {
            countries.push_back(Clean(phone->simCountry));
            countries.push_back(Clean(phone->networkCountry));
        }
    } catch (const std::exception& exception) {
        Log::Warning("[Consent] SIM / network country: {}", exception.what());
    }
    try {
        countries.push_back(Clean(Device::Country()));
    } catch (const std::exception& exception) {
        Log::Warning("[Consent] locale country: {}", exception.what());
    }
    std::erase(countries, "");
    Log::Detail("[Consent] device countries: {}", fmt::join(countries, ","));
    return countries;
}

bool ConsentRegion::NeedsConsent(const std::vector<std::string>& countries)
{
    return std::ranges::any_of(countries, [](const std::string& country) {
        return std::ranges::count(CountriesThatNeedIt, Clean(country)) > 0;
    });
}

bool ConsentRegion::SurelyOutside(const std::vector<std::string>& countries)
{
    return !NeedsConsent(countries) &&
           std::ranges::any_of(countries, [](const std::string& country) { return !country.empty(); });
}

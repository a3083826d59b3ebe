// What the save holds of one owned car. Nobody else joins a car's keys.
//
//     OwnedCar car(CarPrefId);
//     if (car.Has(CarKeys::BodyColor))
//         body.SetColor(car.Get(CarKeys::BodyColor));
//     car.Set(CarKeys::SalePrice, 12500);
//
// A car that isn't owned has an empty id: then every value is absent, and nothing is ever written.
#pragma once

#include "state/cars/CarKeys.h"

class OwnedCar {
public:
    explicit OwnedCar(std::string_view id) : id(id) {}

    const std::string& Id() const { return id; }
    bool Exists() const { return !id.empty(); }
    bool Has(const AnyCarKey& key) const;
    void Delete(const AnyCarKey& key);

    int32_t Get(const CarKey<int32_t>& key, int32_t fallback = 0) const;
    float Get(const CarKey<float>& key, float fallback = 0) const;
    std::string Get(const CarKey<std::string>& key, std::string_view fallback = "") const;
    Color Get(const CarKey<Color>& key, const Color& fallback = {}) const;

    void Set(const CarKey<int32_t>& key, int32_t value);
    void Set(const CarKey<float>& key, float value);
    void Set(const CarKey<std::string>& key, std::string_view value);
    void Set(const CarKey<Color>& key, const Color& value);

    bool HasBought(const CarPartKey& kind, int32_t part) const;
    void SetBought(const CarPartKey& kind, int32_t part);

    void Erase(); // all that goes with the car

private:
    std::string KeyOf(const AnyCarKey& key) const;
    std::string KeyOf(const CarPartKey& kind, int32_t part) const;

    std::string id;
};

// Post-processing as scenes author it: profiles of effects, and volumes that bring them in by their weight.
//
// A profile is an object that holds effects, one component each, and a parameter counts only where the
// profile sets it. Every frame the profiles of all volumes are blended, lower priorities first; whoever draws
// an effect reads the result: EffectVolume::Blended<Bloom>().
#pragma once

#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"

// A parameter that a profile may leave alone.
template <class T>
struct Setting {
    T value{};
    bool isSet = false;

    Setting() = default;
    Setting(T initial) : value(std::move(initial)) {} // NOLINT: the default of an effect
    operator const T&() const { return value; }
    void Set(T newValue)
    {
        value = std::move(newValue);
        isSet = true;
    }
};

template <class T>
bool ValueFromText(Setting<T>& setting, std::string_view text)
{
    setting.isSet = ValueFromText(setting.value, text);
    return setting.isSet;
}

// The base of all effects. One that is switched off doesn't count.
class VolumeEffect : public Component {
    MEMBERS_BY_NAME
};

class EffectVolume : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> sharedProfile; // never changed by code
    Ref<SceneObject> profile;       // this volume's own copy, which goes before the shared one
    float weight = 1;
    float priority = 0;

    SceneObject* Profile() const { return profile ? profile.Get() : sharedProfile.Get(); }

    static void BlendAll(); // once a frame

    template <class T>
    static const T& Blended() // with its defaults where no profile sets anything
    {
        return static_cast<const T&>(Blended(*kindOf<T>));
    }
    template <class T>
    static bool HasAny() // whether some profile in force has that effect
    {
        return HasAny(*kindOf<T>);
    }

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    static const VolumeEffect& Blended(const Kind& effect);
    static bool HasAny(const Kind& effect);
};

#include "engine/render/EffectVolume.h"

#include "engine/core/Members.h"
#include "engine/render/SortIfNeeded.h"

KIND(VolumeEffect, Component) {}

KIND(EffectVolume, Component)
{
    FIELD(sharedProfile);
    FIELD(profile);
    FIELD(weight);
    FIELD(priority);
}

namespace {

struct Blend {
    const Kind* kind;
    VolumeEffect* defaults;
    VolumeEffect* result;
    bool isInForce;
};

std::vector<EffectVolume*> volumes;
std::vector<Blend> blends; // of the effects that somebody asked for or brought in

Blend& BlendOf(const Kind& kind)
{
    for (Blend& blend : blends)
        if (blend.kind == &kind)
            return blend;
    SceneObject& holder = *SceneObject::CreateTemplate("Blended effects");
    const auto make = [&] { return static_cast<VolumeEffect*>(holder.AddComponent(kind)); };
    return blends.emplace_back(Blend{&kind, make(), make(), false});
}

float Mix(float from, float to, float part)
{
    return from + (to - from) * part;
}

template <class T>
bool MixSetting(const Field& field, VolumeEffect& result, const VolumeEffect& effect, float weight)
{
    if (field.type != &ValueTypeOf<Setting<T>>::Get())
        return false;
    const auto& wanted = *static_cast<const Setting<T>*>(field.In(&effect));
    auto& now = *static_cast<Setting<T>*>(field.In(&result));
    if (wanted.isSet)
        now.Set(Mix(now.value, wanted.value, weight));
    return true;
}

// Numbers and colours change smoothly; anything else is taken as it is.
void Add(const VolumeEffect& effect, float weight)
{
    Blend& blend = BlendOf(effect.GetKind());
    blend.isInForce = true;
    for (const Field& field : blend.kind->AllFields())
        if (!MixSetting<float>(field, *blend.result, effect, weight) &&
            !MixSetting<Color>(field, *blend.result, effect, weight))
            field.type->copy(field.In(blend.result), field.In(&effect));
}

}

void EffectVolume::BlendAll()
{
    for (Blend& blend : blends) {
        blend.isInForce = false;
        for (const Field& field : blend.kind->AllFields())
            field.type->copy(field.In(blend.result), field.In(blend.defaults));
    }
    SortIfNeeded(volumes, [](const EffectVolume* left, const EffectVolume* right) {
        return left->priority < right->priority;
    });
    for (const EffectVolume* volume : volumes)
        if (const SceneObject* profile = volume->Profile(); profile && volume->weight > 0)
            for (const Component* effect : profile->AllComponents())
                if (effect->IsEnabled() && effect->GetKind().IsA(*kindOf<VolumeEffect>))
                    Add(static_cast<const VolumeEffect&>(*effect), std::min(volume->weight, 1.0f));
}

const VolumeEffect& EffectVolume::Blended(const Kind& effect)
{
    return *BlendOf(effect).result;
}

bool EffectVolume::HasAny(const Kind& effect)
{
    return BlendOf(effect).isInForce;
}

void EffectVolume::OnEnabled()
{
    volumes.push_back(this);
}

void EffectVolume::OnDisabled()
{
    std::erase(volumes, this);
}

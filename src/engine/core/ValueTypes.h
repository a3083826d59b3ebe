// The types that fields of templates may have, each with the text it is written as.
//
// Numbers and truth values as usual, vectors as numbers with blanks between ("0 1.5 0"), rotations as
// Euler degrees, colours as #RRGGBB or #RRGGBBAA, enums by name where they have names and else by number.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/core/ValueType.h"

#include <string>
#include <utility>
#include <vector>

template <class T>
void CopyValue(void* to, const void* from)
{
    *static_cast<T*>(to) = *static_cast<const T*>(from);
}

bool ValueFromText(bool& value, std::string_view text);
bool ValueFromText(int32_t& value, std::string_view text);
bool ValueFromText(int64_t& value, std::string_view text);
bool ValueFromText(float& value, std::string_view text);
bool ValueFromText(double& value, std::string_view text);
bool ValueFromText(std::string& value, std::string_view text);
bool ValueFromText(Vec2& value, std::string_view text);
bool ValueFromText(Vec3& value, std::string_view text);
bool ValueFromText(Vec4& value, std::string_view text);
bool ValueFromText(Quat& value, std::string_view text);
bool ValueFromText(Mat4& value, std::string_view text); // column by column
bool ValueFromText(Color& value, std::string_view text);

// An enum that templates write by name: ENUM_NAMES(Side, {"Left", Side::Left}, {"Right", Side::Right})
// beside its declaration.
template <class T>
struct EnumNames;

#define ENUM_NAMES(Type, ...)                                                                                \
    template <>                                                                                              \
    struct EnumNames<Type> {                                                                                 \
        static constexpr std::pair<std::string_view, Type> list[] = {__VA_ARGS__};                           \
    }

template <class T>
requires std::is_enum_v<T>
bool ValueFromText(T& value, std::string_view text)
{
    if constexpr (requires { EnumNames<T>::list; })
        for (const auto& [name, named] : EnumNames<T>::list)
            if (name == text) {
                value = named;
                return true;
            }
    int32_t number = 0;
    if (!ValueFromText(number, text))
        return false;
    value = T(number);
    return true;
}

// What a plain value of this type is written as.
template <class T>
const char* ExpectedText()
{
    if constexpr (requires { EnumNames<T>::list; }) {
        static const std::string names = [] {
            std::string text;
            for (const auto& [name, named] : EnumNames<T>::list)
                text += std::string(text.empty() ? "" : ", ") + std::string(name);
            return text;
        }();
        return names.c_str();
    }
    if constexpr (std::is_same_v<T, bool>)
        return "true or false";
    else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
        return "a whole number";
    else if constexpr (std::is_floating_point_v<T>)
        return "a number";
    else if constexpr (std::is_same_v<T, Vec2>)
        return "2 numbers";
    else if constexpr (std::is_same_v<T, Vec3>)
        return "3 numbers";
    else if constexpr (std::is_same_v<T, Vec4>)
        return "4 numbers";
    else if constexpr (std::is_same_v<T, Mat4>)
        return "16 numbers";
    else if constexpr (std::is_same_v<T, Quat>)
        return "3 angles: pitch, yaw, roll";
    else if constexpr (std::is_same_v<T, Color>)
        return "#RRGGBB or #RRGGBBAA";
    else
        return "a text";
}

// Plain values: whatever has a ValueFromText.
template <class T>
requires requires(T& value)
{
    ValueFromText(value, std::string_view());
}
struct ValueTypeOf<T> {
    static const ValueType& Get()
    {
        static const ValueType type{.name = ExpectedText<T>(),
                                    .copy = &CopyValue<T>,
                                    .fromText = [](void* value, std::string_view text) {
                                        return ValueFromText(*static_cast<T*>(value), text);
                                    }};
        return type;
    }
};

template <class T>
struct ValueTypeOf<Ref<T>> {
    static const ValueType& Get()
    {
        static const ValueType type{.name = "reference",
                                    .shape = ValueType::Shape::Reference,
                                    .holdsReferences = true,
                                    .copy = &CopyValue<Ref<T>>,
                                    .target = &kindOf<T>};
        return type;
    }
};

// Assets are written as their path, unless their type has a ValueFromText of its own.
template <class T>
requires(!requires(std::shared_ptr<T> & value) { ValueFromText(value, std::string_view()); }) //
    struct ValueTypeOf<std::shared_ptr<T>> {
    static const ValueType& Get()
    {
        static const ValueType type{.name = "asset",
                                    .shape = ValueType::Shape::Asset,
                                    .copy = &CopyValue<std::shared_ptr<T>>,
                                    .asset = &assetTypeOf<std::remove_const_t<T>>,
                                    .setAsset = [](void* value, const std::shared_ptr<void>& loaded) {
                                        *static_cast<std::shared_ptr<T>*>(value) =
                                            std::static_pointer_cast<T>(loaded);
                                    }};
        return type;
    }
};

template <class T>
struct ValueTypeOf<std::vector<T>> {
    static_assert(!std::is_same_v<T, bool>, "a list of truth values has no addresses: use a list of int");
    static const ValueType& Get()
    {
        static const ValueType type{
            .name = "list",
            .shape = ValueType::Shape::List,
            .holdsReferences = ValueTypeOf<T>::Get().holdsReferences,
            .copy = &CopyValue<std::vector<T>>,
            .item = &ValueTypeOf<T>::Get(),
            .append = [](void* list) -> void* { return &static_cast<std::vector<T>*>(list)->emplace_back(); },
            .clear = [](void* list) { static_cast<std::vector<T>*>(list)->clear(); },
            .count = [](const void* list) { return static_cast<const std::vector<T>*>(list)->size(); },
            .at = [](void* list, size_t index) -> void* {
                return &(*static_cast<std::vector<T>*>(list))[index];
            }};
        return type;
    }
};

// The address of an event's base, whatever its arguments are.
template <class... Arguments>
struct ValueTypeOf<Event<Arguments...>> {
    static const ValueType& Get()
    {
        static_assert(sizeof(Event<Arguments...>) == sizeof(Event<>));
        static const ValueType type{.name = "event",
                                    .shape = ValueType::Shape::Event,
                                    .holdsReferences = true,
                                    .copy = &CopyValue<Event<Arguments...>>};
        return type;
    }
};

// The fields of a struct registered with RECORD.
template <class T>
constinit inline std::vector<Field> recordFieldsOf;

template <class T>
requires std::is_class_v<T> &&
    (!requires(T & value) { ValueFromText(value, std::string_view()); }) struct ValueTypeOf<T> {
    static const ValueType& Get()
    {
        static const ValueType type{.name = "record",
                                    .shape = ValueType::Shape::Record,
                                    .holdsReferences = true,
                                    .copy = &CopyValue<T>,
                                    .fields = &recordFieldsOf<T>};
        return type;
    }
};

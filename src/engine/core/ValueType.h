// How fields of one C++ type are read from text, copied and searched for references.
//
// One description serves every field of that type in every kind. A type that templates are to hold gets it
// by a specialisation of ValueTypeOf (plain values) or by RECORD in its .cpp (structs with named fields).
#pragma once

#include "engine/core/Ref.h"

#include <memory>
#include <string_view>
#include <vector>

struct AssetType;
struct Field;

struct ValueType {
    enum class Shape : uint8_t {
        Plain,     // written as one text
        Reference, // a Ref: written as a path to an object of the same tree, or to a template
        Asset,     // a shared pointer to what a file holds: written as its path
        List,      // child elements
        Record,    // named fields
        Event      // authored listeners
    };

    const char* name = ""; // what a message says is expected
    Shape shape = Shape::Plain;
    bool holdsReferences = false; // itself or somewhere inside
    void (*copy)(void* to, const void* from) = nullptr;
    bool (*fromText)(void* value, std::string_view text) = nullptr; // Plain

    const Kind* const* target = nullptr; // Reference: the kind it leads to; none means any

    const AssetType* const* asset = nullptr; // Asset: how it is loaded
    void (*setAsset)(void* value, const std::shared_ptr<void>& loaded) = nullptr;

    const ValueType* item = nullptr; // List
    void* (*append)(void* list) = nullptr;
    void (*clear)(void* list) = nullptr;
    size_t (*count)(const void* list) = nullptr;
    void* (*at)(void* list, size_t index) = nullptr;

    const std::vector<Field>* fields = nullptr; // Record
};

struct Field {
    const char* name;
    uint32_t offset;
    const ValueType* type;

    void* In(void* owner) const { return static_cast<char*>(owner) + offset; }
    const void* In(const void* owner) const { return static_cast<const char*>(owner) + offset; }
};

// How assets of type T are loaded; set where their loader is registered.
template <class T>
inline const AssetType* assetTypeOf = nullptr;

template <class T>
struct ValueTypeOf; // static const ValueType& Get()

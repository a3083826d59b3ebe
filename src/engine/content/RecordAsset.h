// Configuration records: a struct whose fields are written in assets/records/<path>.xml.
//
//     RECORD(PanelCatalog)
//     {
//         FIELD(entries);
//     }
//     static const RecordAsset<PanelCatalog> asset("PanelCatalog"); // also the file's outermost element
//
//     const auto catalog = Content::Load<PanelCatalog>("PanelCatalog");
#pragma once

#include "engine/content/AssetType.h"
#include "engine/core/ValueTypes.h"

class XmlFile;

std::shared_ptr<XmlFile> ReadRecordFile(const AssetFile& file);
void FillRecord(XmlFile& file, const std::string& name, const std::vector<Field>& fields, void* record);
std::vector<AssetNeed> NeedsOfRecord(const AssetType::Data& file, const std::vector<Field>& fields);

template <class T>
class RecordAsset : AssetLoader<T> {
public:
    explicit RecordAsset(const char* name)
        : AssetLoader<T>({.name = name, .folders = {"records"}, .extensions = {".xml"}, .needs = &NeedsOf},
                         &ReadRecordFile, &Make)
    {
    }

private:
    static std::vector<AssetNeed> NeedsOf(const AssetType::Data& file)
    {
        return NeedsOfRecord(file, recordFieldsOf<T>);
    }
    static std::shared_ptr<T> Make(const AssetFile&, XmlFile& file)
    {
        auto record = std::make_shared<T>();
        FillRecord(file, assetTypeOf<T>->name, recordFieldsOf<T>, record.get());
        return record;
    }
};

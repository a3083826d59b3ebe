#include "engine/content/RecordAsset.h"

#include "engine/content/FieldReader.h"
#include "engine/content/Problems.h"

std::shared_ptr<XmlFile> ReadRecordFile(const AssetFile& file)
{
    return std::make_shared<XmlFile>(file.file);
}

void FillRecord(XmlFile& file, const std::string& name, const std::vector<Field>& fields, void* record)
{
    if (file.Top().name() != name)
        Refuse("{}: <{}> is expected, not <{}>", file.PlaceOf(file.Top()), name, file.Top().name());
    // A fault costs the value that it is in: the rest of the record is sound without it.
    FieldReader(file).ReadFields({nullptr, &fields}, record, file.Top());
}

std::vector<AssetNeed> NeedsOfRecord(const AssetType::Data& file, const std::vector<Field>& fields)
{
    std::vector<AssetNeed> needs;
    CollectNeeds({nullptr, &fields}, static_cast<const XmlFile*>(file.get())->Top(), needs);
    return needs;
}

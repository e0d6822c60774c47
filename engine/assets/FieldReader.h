#pragma once

#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "engine/reflect/Record.h"

namespace Engine {

// Writes JSON into the fields of records, as people write templates: short forms are welcome, and a fault costs only
// the field that it is in.
class FieldReader {
public:
    using Json = nlohmann::ordered_json;

    // Called for a fault, with the name of the field: "states.entry.events".
    std::function<void(const std::string& where, const std::string& fault)> onFault;
    // Called for each link with what the template says about it: the path of an object, or null.
    std::function<void(const TypeInfo& type, void* link, const Json& value, const std::string& where)> onLink;

    void ReadFields(const RecordInfo& record, void* fields, const Json& from, const std::string& where);
    void Read(const TypeInfo& type, void* field, const Json& from, const std::string& where);

private:
    void ReadNumber(const TypeInfo& type, void* field, const Json& from);
    void ReadEnum(const TypeInfo& type, void* field, const Json& from);
    void ReadRecord(const TypeInfo& type, void* field, const Json& from, const std::string& where);
    void ReadList(const TypeInfo& type, void* field, const Json& from, const std::string& where);
    void ReadMap(const TypeInfo& type, void* field, const Json& from, const std::string& where);
    void ReadAsset(const TypeInfo& type, void* field, const Json& from, const std::string& where);
};

}  // namespace Engine

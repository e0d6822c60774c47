#include "engine/reflect/Record.h"

#include <algorithm>
#include <cctype>
#include <numeric>

namespace Engine {

RecordInfo::RecordInfo(std::string_view name, std::vector<Field> fields)
    : name_(name), fields_(std::move(fields)), byName_(fields_.size()) {
    std::iota(byName_.begin(), byName_.end(), uint16_t{0});
    std::stable_sort(byName_.begin(), byName_.end(),
                     [this](uint16_t a, uint16_t b) { return fields_[a].name < fields_[b].name; });
}

const RecordInfo::Field* RecordInfo::Find(std::string_view name) const {
    const Field* exact = FindExactly(name);
    return exact ? exact : FindExactly(std::string(name) + "_");
}

const RecordInfo::Field* RecordInfo::FindExactly(std::string_view name) const {
    const auto found =
        std::lower_bound(byName_.begin(), byName_.end(), name,
                         [this](uint16_t index, std::string_view key) { return fields_[index].name < key; });
    return found != byName_.end() && fields_[*found].name == name ? &fields_[*found] : nullptr;
}

std::vector<RecordInfo::Field> ListFields(const void* record, std::string_view names,
                                          std::initializer_list<FieldPlace> places, const RecordInfo* base,
                                          size_t baseOffset) {
    std::vector<RecordInfo::Field> fields;
    if (base) {
        for (RecordInfo::Field field : base->Fields()) {
            field.offset += baseOffset;
            fields.push_back(std::move(field));
        }
    }
    for (const FieldPlace& place : places) {
        while (!names.empty() && (names.front() == ',' || std::isspace(static_cast<unsigned char>(names.front())))) {
            names.remove_prefix(1);
        }
        const size_t end = std::min(names.find_first_of(", \n\t"), names.size());
        const size_t offset = static_cast<const char*>(place.place) - static_cast<const char*>(record);
        fields.push_back({std::string(names.substr(0, end)), offset, place.type});
        names.remove_prefix(end);
    }
    return fields;
}

}  // namespace Engine

/*
 * Copies master rows into records by a plan that is worked out once. The constructor pairs the
 * fields of the two types by name and turns them into steps; the call operator runs these steps on
 * raw pointers without looking at the types again. So row and record must be of the very types
 * that were given to the constructor.
 */
#include "data/cards/RowCopy.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace Ivra::Scenes::Common {
namespace {

bool IsPlain(const Engine::TypeInfo& type) {
    using enum Engine::TypeKind;
    return type.kind == Bool || type.kind == Integer || type.kind == Float || type.kind == Enum;
}

}  // namespace

RowCopy::RowCopy(const Engine::RecordInfo& row, const Engine::RecordInfo& record,
                 std::initializer_list<Renamed> renamed) {
    for (const auto& from : row.Fields()) {
        const auto other = std::ranges::find(renamed, std::string_view(from.name), &Renamed::row);
        const std::string_view name = other == renamed.end() ? std::string_view(from.name) : other->record;
        const auto to = std::ranges::find(record.Fields(), name, &Engine::RecordInfo::Field::name);
        // Record fields that no row field matches get no step and keep what they held.
        if (to == record.Fields().end()) continue;
        if (!IsPlain(*from.type) && from.type == to->type) {
            steps_.push_back({from.offset, to->offset, 0, from.type->copy});
            continue;
        }
        if (!IsPlain(*from.type) || !IsPlain(*to->type) || from.type->size != to->type->size) {
            throw std::logic_error(record.Name() + "." + to->name + " can't hold " + row.Name() + "." + from.name);
        }
        const size_t size = from.type->size;
        // Fields that are neighbours in both types merge into one stretch: int32_t fields at 8 and
        // 12 in the row and at 0 and 4 in the record become a single step of 8 bytes.
        if (!steps_.empty() && !steps_.back().copy && steps_.back().from + steps_.back().size == from.offset &&
            steps_.back().to + steps_.back().size == to->offset) {
            steps_.back().size += size;
        } else {
            steps_.push_back({from.offset, to->offset, size, nullptr});
        }
    }
}

void RowCopy::operator()(const void* row, void* record) const {
    for (const Step& step : steps_) {
        void* to = static_cast<char*>(record) + step.to;
        const void* from = static_cast<const char*>(row) + step.from;
        if (step.copy) {
            step.copy(to, from);
        } else {
            std::memcpy(to, from, step.size);
        }
    }
}

}  // namespace Ivra::Scenes::Common

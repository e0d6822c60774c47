#include "tests/battle/shared/Nonsense.h"

#include <cstring>
#include <limits>
#include <string>

namespace Ivra::Scenes::Battle {

namespace {

const std::string kTexts[] = {
    "", "*", "****", "1111111", "123412341234", "ーーーーーーーーーーーーーーー", "\xff\xfe", "漢字\n<b>"};

}  // namespace

int32_t Nonsense::Number() {
    using Limits = std::numeric_limits<int32_t>;
    constexpr int32_t kNumbers[] = {0, 1, -1, 4, 7, 13, 100, Limits::max(), Limits::min()};
    return OneIn(3) ? static_cast<int32_t>(dice_()) : kNumbers[dice_() % std::size(kNumbers)];
}

void Nonsense::Spoil(void* value, const Engine::TypeInfo& type) {
    using enum Engine::TypeKind;
    constexpr uint32_t kRare = 6;  // what is all nonsense is dropped before it does harm
    switch (type.kind) {
        case Bool:
            *static_cast<bool*>(value) = OneIn(2);
            return;
        case Integer:
        case Enum: {
            const int64_t number = Number();
            std::memcpy(value, &number, type.size);
            return;
        }
        case Text:
            *static_cast<std::string*>(value) = kTexts[dice_() % std::size(kTexts)];
            return;
        case Record:
            for (const auto& field : type.record().Fields()) {
                const bool isPart =
                    field.type->kind == Record || field.type->kind == List || field.type->kind == Shared;
                if (isPart || OneIn(kRare)) Spoil(field.In(value), *field.type);
            }
            return;
        case Shared:
        case Optional:
            if (OneIn(2 * kRare)) return type.clear(value);
            if (void* inner = type.get(value)) return Spoil(inner, *type.element);
            if (OneIn(kRare)) Spoil(type.make(value), *type.element);
            return;
        case List:
            if (!type.isFixed && OneIn(kRare)) type.resize(value, dice_() % 20);
            for (size_t i = 0; i < type.length(value); ++i) {
                if (OneIn(2)) Spoil(type.item(value, i), *type.element);
            }
            return;
        default:
            return;  // none that members send
    }
}

}  // namespace Ivra::Scenes::Battle

/*
 * Replaces text in place, and separates a copied value from its original by walking its type
 * description. Separate calls itself for whatever a value holds, down to kinds that it does not
 * descend into.
 */
#include "data/util/Extensions.h"

namespace Ivra::Util {

void ReplaceAll(std::string& text, std::string_view what, std::string_view by) {
    // Going on behind the inserted text keeps the loop finite: putting "aa" for "a" in "ba"
    // continues at 3, the end of "baa".
    for (size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += by.size()) {
        text.replace(at, what.size(), by);
    }
}

// What it finds shared, it replaces by a copy. The original still holds the other one meanwhile.
void ObjectExtension::Separate(void* value, const Engine::TypeInfo& type) {
    using enum Engine::TypeKind;
    // A null pointer or an empty optional stays as it is.
    switch (type.kind) {
        case Shared:
            if (const void* shared = type.get(value); shared && type.make && type.element->copy) {
                void* own = type.make(value);
                type.element->copy(own, shared);
                Separate(own, *type.element);
            }
            return;
        case Optional:
            if (void* held = type.get(value)) Separate(held, *type.element);
            return;
        case Record:
            for (const auto& field : type.record().Fields()) Separate(field.In(value), *field.type);
            return;
        case List:
        case Map:
            for (size_t i = 0; i < type.length(value); ++i) Separate(type.item(value, i), *type.element);
            return;
        default:
            return;
    }
}

}  // namespace Ivra::Util

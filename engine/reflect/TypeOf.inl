// How each C++ type answers the questions of TypeInfo. Included by Record.h only.

#include <type_traits>
#include <utility>

namespace Engine {

template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<std::vector<T>> : std::true_type {};
template <class T, size_t N>
struct IsList<std::array<T, N>> : std::true_type {};

template <class T>
struct IsMap : std::false_type {};
template <class T>
struct IsMap<std::vector<std::pair<std::string, T>>> : std::true_type {};

// Specialised by each kind of asset (see engine/assets): loads the asset that a path names.
template <class T>
struct AssetLoader;

template <class T>
concept Asset = requires(T& asset, const std::string& path) {
    { AssetLoader<T>::Load(asset, path) } -> std::same_as<bool>;
};

template <class T>
struct TypeTable {
    static const TypeInfo info;
};

template <class T>
constexpr const TypeInfo& TypeOf() {
    return TypeTable<T>::info;
}

template <class T>
constexpr TypeInfo DescribeType() {
    TypeInfo info{TypeKind::Bool};
    info.size = static_cast<uint8_t>(sizeof(T) < 255 ? sizeof(T) : 255);
    if constexpr (std::is_copy_assignable_v<T>) {
        info.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    }
    if constexpr (std::same_as<T, bool>) {
        info.kind = TypeKind::Bool;
    } else if constexpr (std::is_integral_v<T>) {
        info.kind = TypeKind::Integer;
        info.isSigned = std::is_signed_v<T>;
    } else if constexpr (std::is_floating_point_v<T>) {
        info.kind = TypeKind::Float;
    } else if constexpr (std::is_enum_v<T>) {
        info.kind = TypeKind::Enum;
        info.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
        if constexpr (NamedEnum<T>) info.members = []() -> const EnumInfo& { return EnumInfoOf(T{}); };
    } else if constexpr (std::same_as<T, Decimal>) {
        info.kind = TypeKind::Decimal;
    } else if constexpr (std::same_as<T, std::string>) {
        info.kind = TypeKind::Text;
    } else if constexpr (Asset<T>) {
        info.kind = TypeKind::Asset;
        info.load = [](void* field, const std::string& path) { return AssetLoader<T>::Load(*static_cast<T*>(field), path); };
    } else if constexpr (IsMap<T>::value) {
        info.kind = TypeKind::Map;
        info.element = &TypeOf<typename T::value_type::second_type>();
        info.length = [](const void* field) { return static_cast<const T*>(field)->size(); };
        info.resize = [](void* field, size_t length) { static_cast<T*>(field)->resize(length); };
        info.item = [](void* field, size_t index) -> void* { return &(*static_cast<T*>(field))[index].second; };
        info.key = [](void* field, size_t index) -> std::string& { return (*static_cast<T*>(field))[index].first; };
    } else if constexpr (IsList<T>::value) {
        static_assert(!std::same_as<typename T::value_type, bool> || !requires(T& t) { t.resize(1); },
                      "a list of bool has no addressable items: use std::vector<uint8_t> or std::array<bool, N>");
        info.kind = TypeKind::List;
        info.element = &TypeOf<typename T::value_type>();
        info.length = [](const void* field) { return static_cast<const T*>(field)->size(); };
        info.item = [](void* field, size_t index) -> void* { return &(*static_cast<T*>(field))[index]; };
        if constexpr (requires(T& t) { t.resize(1); }) {
            info.resize = [](void* field, size_t length) { static_cast<T*>(field)->resize(length); };
        } else {
            info.isFixed = true;
        }
    } else if constexpr (requires { typename T::LinkTarget; }) {
        info.kind = TypeKind::Link;
        info.linked = [](const void* field) -> Object* { return static_cast<const T*>(field)->GetObject(); };
        info.link = [](void* field, Object* object) { return static_cast<T*>(field)->Link(object); };
        info.findOn = &T::FindOn;
        info.addTo = &T::AddTo;
    } else if constexpr (requires { typename T::element_type; }) {
        using Element = std::remove_const_t<typename T::element_type>;
        info.kind = TypeKind::Shared;
        info.element = &TypeOf<Element>();
        info.get = [](void* field) -> void* { return const_cast<Element*>(static_cast<T*>(field)->get()); };
        if constexpr (std::is_default_constructible_v<Element>) {
            info.make = [](void* field) -> void* {
                auto made = std::make_shared<Element>();
                *static_cast<T*>(field) = made;
                return made.get();
            };
        }
        info.clear = [](void* field) { static_cast<T*>(field)->reset(); };
    } else if constexpr (requires(T& t) { t.has_value(); }) {
        info.kind = TypeKind::Optional;
        info.element = &TypeOf<typename T::value_type>();
        info.get = [](void* field) -> void* {
            auto& optional = *static_cast<T*>(field);
            return optional ? &*optional : nullptr;
        };
        info.make = [](void* field) -> void* { return &static_cast<T*>(field)->emplace(); };
        info.clear = [](void* field) { static_cast<T*>(field)->reset(); };
    } else {
        static_assert(HasFields<T>, "a field's type is none that records know, and has no RECORD of its own");
        info.kind = TypeKind::Record;
        info.record = &FieldsOf<T>;
    }
    return info;
}

// Constant data, so that records may contain themselves through lists and shared pointers, and threads may share it.
template <class T>
constinit const TypeInfo TypeTable<T>::info = DescribeType<T>();

}  // namespace Engine

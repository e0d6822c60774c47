#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/Enum.h"

// Records know their own fields by name. One RECORD line in a class makes a constant table at run time, and JSON,
// MessagePack, stored settings, view templates and deep copies all walk that same table: no code per record and format.

namespace Engine {

class Decimal;
class Object;
class RecordInfo;
class SceneObject;

template <class T>
class Ref;

enum class TypeKind : uint8_t {
    Bool,
    Integer,  // `size` bytes, `isSigned`; a char16_t is an unsigned one of two bytes
    Float,    // `size` 4 or 8
    Decimal,
    Text,      // std::string in UTF-8
    Enum,      // `size` 4; `members` when its names are known
    Record,    // a struct with fields of its own, held by value: `record`
    Shared,    // std::shared_ptr to an `element`, which may be absent
    Optional,  // std::optional of an `element`
    List,      // std::vector or std::array of `element`s
    Map,       // text key to `element`, in the order in which the keys came: std::vector of pairs
    Link,      // Ref to a scene object or component
    Asset,     // something that is loaded by its path
};

// What can be done with a field of some type without knowing the type at compile time.
// Operations that a kind does not have are nullptr.
struct TypeInfo {
    TypeKind kind;
    uint8_t size = 0;
    bool isSigned = false;
    bool isFixed = false;  // a std::array: `resize` is absent
    const TypeInfo* element = nullptr;
    const EnumInfo& (*members)() = nullptr;
    const RecordInfo& (*record)() = nullptr;

    // List, Map
    size_t (*length)(const void* field) = nullptr;
    void (*resize)(void* field, size_t length) = nullptr;
    void* (*item)(void* field, size_t index) = nullptr;
    std::string& (*key)(void* field, size_t index) = nullptr;

    // Shared, Optional: the element or nullptr; `make` puts a new one in place, `clear` removes it.
    void* (*get)(void* field) = nullptr;
    void* (*make)(void* field) = nullptr;
    void (*clear)(void* field) = nullptr;

    // Link: `link` takes an object of the right class (or nullptr) and tells whether it fits. `findOn` gives what such
    // a link would hold on a scene object (its component of the class, or the object itself), `addTo` makes it there.
    Object* (*linked)(const void* field) = nullptr;
    bool (*link)(void* field, Object* object) = nullptr;
    Object* (*findOn)(SceneObject& on) = nullptr;
    Object* (*addTo)(SceneObject& on) = nullptr;

    // Asset: loads by path; false when there is no such asset.
    bool (*load)(void* field, const std::string& path) = nullptr;

    void (*copy)(void* to, const void* from) = nullptr;
};

// The table of one record's fields, in the order of their declaration, those of its base first.
class RecordInfo {
public:
    struct Field {
        std::string name;
        size_t offset;
        const TypeInfo* type;

        void* In(void* record) const { return static_cast<char*>(record) + offset; }
        const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }
    };

    RecordInfo(std::string_view name, std::vector<Field> fields);

    const std::string& Name() const { return name_; }
    const std::vector<Field>& Fields() const { return fields_; }
    // A private field `color_` is also found as "color".
    const Field* Find(std::string_view name) const;

private:
    const Field* FindExactly(std::string_view name) const;

    std::string name_;
    std::vector<Field> fields_;
    std::vector<uint16_t> byName_;
};

template <class T>
constexpr const TypeInfo& TypeOf();

// One field as RECORD hands it over.
struct FieldPlace {
    template <class T>
    FieldPlace(T& field) : place(&field), type(&TypeOf<T>()) {}
    void* place;
    const TypeInfo* type;
};

std::vector<RecordInfo::Field> ListFields(const void* record, std::string_view names,
                                          std::initializer_list<FieldPlace> places, const RecordInfo* base = nullptr,
                                          size_t baseOffset = 0);

template <class T>
concept HasFields = requires {
    { T::Fields() } -> std::same_as<const RecordInfo&>;
};

template <class T>
const RecordInfo& FieldsOf() {
    return T::Fields();
}

// RECORD works on an instance that it makes itself; a class that can't be made freely (a component) gives another way.
template <class T>
struct SampleOf {
    T value{};
    T* operator->() { return &value; }
};

}  // namespace Engine

// RECORD(Deck, deck_no, card_ids) stands at the end of `struct Deck` and names the fields that others may know.
// The names are the wire names. Any number of fields. (They are templates so that only those compile the table who use
// it.)
#define RECORD(Type, ...)                                                                            \
public:                                                                                              \
    template <int = 0>                                                                               \
    static const ::Engine::RecordInfo& Fields() {                                                    \
        static const ::Engine::RecordInfo info(#Type, ::Engine::SampleOf<Type>()->ListOwnFields_()); \
        return info;                                                                                 \
    }                                                                                                \
    template <int = 0>                                                                               \
    std::vector<::Engine::RecordInfo::Field> ListOwnFields_() {                                      \
        return ::Engine::ListFields(this, #__VA_ARGS__, {__VA_ARGS__});                              \
    }

// The same for a record that adds fields to those of its base record.
#define DERIVED_RECORD(Type, Base, ...)                                                                              \
public:                                                                                                              \
    template <int = 0>                                                                                               \
    static const ::Engine::RecordInfo& Fields() {                                                                    \
        static const ::Engine::RecordInfo info(#Type, ::Engine::SampleOf<Type>()->ListOwnFields_());                 \
        return info;                                                                                                 \
    }                                                                                                                \
    template <int = 0>                                                                                               \
    std::vector<::Engine::RecordInfo::Field> ListOwnFields_() {                                                      \
        const size_t baseOffset = reinterpret_cast<char*>(static_cast<Base*>(this)) - reinterpret_cast<char*>(this); \
        return ::Engine::ListFields(this, #__VA_ARGS__, {__VA_ARGS__}, &Base::Fields(), baseOffset);                 \
    }

#include "engine/reflect/TypeOf.inl"

#pragma once

#include <list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

#include "engine/reflect/Record.h"
#include "framework/net/json/Convert.h"

namespace ZLKIT::Common::Json {

class Data;
class Reader;
class Token;
using DataPtr = std::shared_ptr<Data>;

enum class Type : int32_t { Invalid = -1, Null, Dictionary, Array, String, Floating, Integer, Boolean };

// The members of an object, in the order in which their names first came.
class Members {
public:
    using List = std::list<std::pair<const std::string, DataPtr>>;

    // nullptr when there is no such member.
    DataPtr Find(std::string_view name) const;
    // Adds the member, still without a node, when there is none.
    DataPtr& operator[](std::string_view name);
    void Remove(std::string_view name);

    size_t size() const { return list_.size(); }
    List::const_iterator begin() const { return list_.begin(); }
    List::const_iterator end() const { return list_.end(); }

private:
    List list_;
    std::unordered_map<std::string_view, List::iterator> byName_;
};

// One node of a JSON document that is walked in any order: messages of the relay, text tables, messages of the store.
// Scalars convert into each other when they are read. A new node has no kind (Invalid) and takes that of its first use;
// using it as another kind later, or a list or object as a scalar, throws Error.
class Data {
public:
    Data() = default;
    explicit Data(Type kind) { AssumeJsonType(kind); }
    Data(Members members) : value_(std::move(members)) {}
    Data(std::vector<DataPtr> items) : value_(std::move(items)) {}
    Data(std::string text) : value_(std::move(text)) {}
    Data(const char* text) : Data(std::string(text)) {}
    Data(double number) : value_(number) {}
    Data(int64_t number) : value_(number) {}
    Data(int number) : Data(int64_t{number}) {}
    Data(bool value) : value_(value) {}
    Data(const Data&) = delete;  // nodes are shared, not copied
    Data& operator=(const Data&) = delete;

    // nullptr when the text is no JSON.
    static DataPtr CreateFromJsonText(std::string_view text);
    static DataPtr CreateDictionary() { return std::make_shared<Data>(Type::Dictionary); }
    static DataPtr CreateArray() { return std::make_shared<Data>(Type::Array); }
    static bool IsNullOrInvalid(const DataPtr& node) { return !node || node->JsonType() == Type::Invalid; }

    Type JsonType() const { return static_cast<Type>(static_cast<int>(value_.index()) - 1); }
    void AssumeJsonType(Type kind);
    Members& Dict();
    std::vector<DataPtr>& List();

    bool GetBool() const;
    int64_t GetLong() const;
    double GetDouble() const;
    std::string GetString() const;
    bool Bool() const { return GetBool(); }
    int64_t Long() const { return GetLong(); }
    uint64_t Ulong() const { return static_cast<uint64_t>(GetLong()); }
    int32_t Int() const { return static_cast<int32_t>(GetLong()); }
    int16_t Short() const { return static_cast<int16_t>(GetLong()); }
    int8_t Sbyte() const { return static_cast<int8_t>(GetLong()); }
    uint32_t Uint() const { return static_cast<uint32_t>(GetLong()); }
    uint16_t Ushort() const { return static_cast<uint16_t>(GetLong()); }
    uint8_t Byte() const { return static_cast<uint8_t>(GetLong()); }
    char16_t Char() const { return static_cast<char16_t>(GetLong()); }
    double Double() const { return GetDouble(); }
    float Float() const { return static_cast<float>(GetDouble()); }
    std::string String() const { return GetString(); }

    Data& SetBool(bool value) { return Set(value); }
    Data& SetLong(int64_t value) { return Set(value); }
    Data& SetDouble(double value) { return Set(value); }
    Data& SetString(std::string value) { return Set(std::move(value)); }
    Data& SetNull() { return Set(Nothing{}); }

    // The number of members or elements; 0 for a scalar.
    size_t Count() const;
    size_t Length() const { return Count(); }
    // What is missing is added as a node without a kind.
    DataPtr& operator[](std::string_view name);
    DataPtr& operator[](size_t position);
    // These add nothing and give nullptr when there is no such member. Pickout also removes what it finds.
    DataPtr Find(std::string_view name) { return Dict().Find(name); }
    DataPtr Pickout(std::string_view name);
    Data& Add(std::string_view name, DataPtr node);
    Data& Add(DataPtr node);

    // Makes a T (a record, or a list of them) from the document: members fill the fields of their names, a text in
    // place of a record is read as a document of its own. Nothing when there is no node or it is null. Throws Error
    // where a value doesn't fit its field.
    template <class T>
    static std::optional<T> ToObject(const DataPtr& node) {
        std::optional<T> made;
        Fill(node, &made, Engine::TypeOf<std::optional<T>>());
        return made;
    }
    template <class T>
    static std::optional<T> ToObject(std::string_view text) {
        return ToObject<T>(CreateFromJsonText(text));
    }
    // Fills only the fields that the document names.
    template <class T>
    static void Load(T& record, const DataPtr& node) {
        Load(&record, T::Fields(), node);
    }

private:
    struct Nothing {};
    // In the order of Type.
    using Value =
        std::variant<std::monostate, Nothing, Members, std::vector<DataPtr>, std::string, double, int64_t, bool>;

    template <class T>
    Data& Set(T value) {
        value_ = std::move(value);
        return *this;
    }
    static void Load(void* record, const Engine::RecordInfo& fields, const DataPtr& node);
    static void Fill(const DataPtr& node, void* value, const Engine::TypeInfo& type);
    void FillItems(void* list, const Engine::TypeInfo& type);
    void FillScalar(void* value, const Engine::TypeInfo& type) const;
    // The node as the reader would have handed it out: scalars convert in one place.
    Token AsToken() const;

    Value value_;
};

// Builds documents. Unlike the reader of answers it insists on commas and colons, and on documents that aren't nested
// deeper than any honest one: texts of other players come this way.
class Maker {
public:
    // The first value of the text; what follows it is not looked at. nullptr, and IsError, when it is malformed;
    // nullptr alone when there is no value. Throws Error for a number that is none.
    DataPtr Make(std::string_view text);

    bool IsError = false;

private:
    static constexpr int kDeepest = 200;

    DataPtr MakeValue(Reader& reader, const Token& token, int depth);
    DataPtr MakeObject(Reader& reader, int depth);
    DataPtr MakeArray(Reader& reader, int depth);
    DataPtr Fail();
};

}  // namespace ZLKIT::Common::Json

// The relay's adapter reads its messages with the same documents.
namespace RoomRelay::Common {
namespace Json = ZLKIT::Common::Json;
}

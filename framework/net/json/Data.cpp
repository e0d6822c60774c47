#include "framework/net/json/Data.h"

#include <algorithm>

#include "framework/net/json/Reader.h"
#include "framework/net/json/Records.h"

namespace ZLKIT::Common::Json {

using Engine::TypeInfo;
using Engine::TypeKind;

DataPtr Members::Find(std::string_view name) const {
    const auto found = byName_.find(name);
    return found == byName_.end() ? nullptr : found->second->second;
}

DataPtr& Members::operator[](std::string_view name) {
    auto found = byName_.find(name);
    if (found == byName_.end()) {
        const auto added = list_.emplace(list_.end(), name, nullptr);
        found = byName_.emplace(added->first, added).first;
    }
    return found->second->second;
}

void Members::Remove(std::string_view name) {
    const auto found = byName_.find(name);
    if (found == byName_.end()) return;
    const auto removed = found->second;
    byName_.erase(found);
    list_.erase(removed);
}

DataPtr Data::CreateFromJsonText(std::string_view text) { return Maker().Make(text); }

void Data::AssumeJsonType(Type kind) {
    if (JsonType() == kind) return;
    if (JsonType() != Type::Invalid) throw Error();
    switch (kind) {
        case Type::Invalid:
            return;
        case Type::Null:
            SetNull();
            return;
        case Type::Dictionary:
            Set(Members());
            return;
        case Type::Array:
            Set(std::vector<DataPtr>());
            return;
        case Type::String:
            SetString("");
            return;
        case Type::Floating:
            SetDouble(0);
            return;
        case Type::Integer:
            SetLong(0);
            return;
        case Type::Boolean:
            SetBool(false);
            return;
    }
}

Members& Data::Dict() {
    AssumeJsonType(Type::Dictionary);
    return std::get<Members>(value_);
}

std::vector<DataPtr>& Data::List() {
    AssumeJsonType(Type::Array);
    return std::get<std::vector<DataPtr>>(value_);
}

bool Data::GetBool() const { return AsToken().GetBool(); }
int64_t Data::GetLong() const { return AsToken().GetLong(); }
double Data::GetDouble() const { return AsToken().GetDouble(); }
std::string Data::GetString() const { return AsToken().GetString(); }

Token Data::AsToken() const {
    Token token;
    switch (JsonType()) {
        case Type::Invalid:
            break;
        case Type::Null:
            token.type = Token::Type::Null;
            break;
        case Type::Dictionary:
            token.type = Token::Type::ObjectBegin;
            break;
        case Type::Array:
            token.type = Token::Type::ArrayBegin;
            break;
        case Type::String:
            token.type = Token::Type::String;
            token.stringValue = std::get<std::string>(value_);
            break;
        case Type::Floating:
            token.type = Token::Type::Floating;
            token.doubleValue = std::get<double>(value_);
            break;
        case Type::Integer:
            token.type = Token::Type::Integer;
            token.longValue = std::get<int64_t>(value_);
            break;
        case Type::Boolean:
            token.type = Token::Type::Boolean;
            token.boolValue = std::get<bool>(value_);
            break;
    }
    return token;
}

size_t Data::Count() const {
    if (const auto* members = std::get_if<Members>(&value_)) return members->size();
    if (const auto* items = std::get_if<std::vector<DataPtr>>(&value_)) return items->size();
    return 0;
}

DataPtr& Data::operator[](std::string_view name) {
    DataPtr& node = Dict()[name];
    if (!node) node = std::make_shared<Data>();
    return node;
}

DataPtr& Data::operator[](size_t position) {
    std::vector<DataPtr>& items = List();
    while (items.size() <= position) items.push_back(std::make_shared<Data>());
    return items[position];
}

DataPtr Data::Pickout(std::string_view name) {
    const DataPtr found = Find(name);
    Dict().Remove(name);
    return found;
}

Data& Data::Add(std::string_view name, DataPtr node) {
    Dict()[name] = std::move(node);
    return *this;
}

Data& Data::Add(DataPtr node) {
    List().push_back(std::move(node));
    return *this;
}

void Data::Load(void* record, const Engine::RecordInfo& info, const DataPtr& node) {
    if (!node || node->JsonType() != Type::Dictionary) return;
    for (const Engine::RecordInfo::Field& field : info.Fields()) {
        if (const DataPtr member = node->Find(field.name)) Fill(member, field.In(record), *field.type);
    }
}

void Data::Fill(const DataPtr& node, void* value, const TypeInfo& type) {
    const bool mayBeAbsent = type.kind == TypeKind::Shared || type.kind == TypeKind::Optional;
    const TypeKind target = mayBeAbsent ? type.element->kind : type.kind;
    const bool isScalar = target != TypeKind::Record && target != TypeKind::List;
    const Type kind = node ? node->JsonType() : Type::Invalid;
    if (kind == Type::String && !isScalar) return Fill(CreateFromJsonText(node->String()), value, type);

    const bool isNothing =
        kind == Type::Invalid || kind == Type::Null || (kind == Type::Array && target != TypeKind::List);
    if (mayBeAbsent) return isNothing ? type.clear(value) : Fill(node, type.make(value), *type.element);
    if (isNothing) return;

    if (kind == Type::Dictionary) {
        if (target == TypeKind::Record) Load(value, type.record(), node);
    } else if (kind == Type::Array) {
        node->FillItems(value, type);
    } else if (isScalar) {
        node->FillScalar(value, type);
    } else {
        throw Error();
    }
}

void Data::FillItems(void* list, const TypeInfo& type) {
    const std::vector<DataPtr>& items = List();
    if (!type.isFixed) type.resize(list, items.size());
    const size_t count = std::min(items.size(), type.length(list));
    for (size_t i = 0; i < count; ++i) Fill(items[i], type.item(list, i), *type.element);
}

void Data::FillScalar(void* value, const TypeInfo& type) const {
    const Type kind = JsonType();
    const bool fits = kind == Type::String || (kind == Type::Boolean && type.kind == TypeKind::Bool) ||
                      (kind == Type::Floating && type.kind == TypeKind::Float) ||
                      (kind == Type::Integer && type.kind != TypeKind::Bool && type.kind != TypeKind::Text);
    if (!fits) throw Error();
    if (kind == Type::String && type.kind == TypeKind::Enum) {
        int32_t member = 0;
        const bool isNamed = type.members && type.members().Find(String(), member);
        if (!isNamed && !ToLong(String()))
            throw Error("no member of " + (type.members ? type.members().Name() : "an enumeration"));
    }
    StoreScalar(AsToken(), value, type);
}

DataPtr Maker::Make(std::string_view text) {
    Reader reader(text);
    IsError = false;
    return reader.TakeSeparator() ? nullptr : MakeValue(reader, reader.GetToken(), 0);
}

DataPtr Maker::MakeValue(Reader& reader, const Token& token, int depth) {
    switch (token.type) {
        case Token::Type::ObjectBegin:
            return depth < kDeepest ? MakeObject(reader, depth + 1) : Fail();
        case Token::Type::ArrayBegin:
            return depth < kDeepest ? MakeArray(reader, depth + 1) : Fail();
        case Token::Type::String:
            return std::make_shared<Data>(token.String());
        case Token::Type::Floating:
            return std::make_shared<Data>(token.doubleValue);
        case Token::Type::Integer:
            return std::make_shared<Data>(token.longValue);
        case Token::Type::Boolean:
            return std::make_shared<Data>(token.boolValue);
        case Token::Type::Null:
            return std::make_shared<Data>();
        case Token::Type::Invalid:
            return Fail();
        default:
            return nullptr;  // a closing bracket, or the end
    }
}

DataPtr Maker::MakeObject(Reader& reader, int depth) {
    const DataPtr object = Data::CreateDictionary();
    for (char separator = ','; separator == ',';) {
        if (reader.TakeSeparator()) return Fail();
        const Token key = reader.GetToken();
        if (key.type == Token::Type::ObjectEnd) return object;
        if (key.type != Token::Type::String) return Fail();
        DataPtr& member = object->Dict()[key.stringValue];
        if (reader.TakeSeparator() != ':' || reader.TakeSeparator()) return Fail();
        member = MakeValue(reader, reader.GetToken(), depth);
        if (!member) return Fail();
        separator = reader.TakeSeparator();
        if (separator == ':') return Fail();
    }
    return reader.GetToken().type == Token::Type::ObjectEnd ? object : Fail();
}

DataPtr Maker::MakeArray(Reader& reader, int depth) {
    const DataPtr array = Data::CreateArray();
    for (char separator = ','; separator == ',';) {
        if (reader.TakeSeparator()) return Fail();
        const Token token = reader.GetToken();
        if (token.type == Token::Type::ArrayEnd) return array;
        const DataPtr item = MakeValue(reader, token, depth);
        if (!item) return Fail();
        array->Add(item);
        separator = reader.TakeSeparator();
        if (separator == ':') return Fail();
    }
    return reader.GetToken().type == Token::Type::ArrayEnd ? array : Fail();
}

DataPtr Maker::Fail() {
    IsError = true;
    return nullptr;
}

}  // namespace ZLKIT::Common::Json

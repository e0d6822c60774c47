#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/reflect/Record.h"
#include "framework/net/json/Reader.h"

namespace ZLKIT::Common::Json {

// Fills records from the token stream by their field tables: one piece of code for every answer and every master row.
//
// A key fills the field of its name; a key without a field is passed over, a field without a key stays as it is. Values
// convert as the tokens do. Where a record or list is expected and something else comes, the field stays as it is, and
// so does an optional on null.
// Throws Error where the text ends too early, or brackets stand where a plain value belongs.
class RecordReader {
public:
    // What null means for a text or number. Answers take it for the text "null", or 0; in master rows it is no value.
    enum class Null { IsConverted, IsNoValue };
    // Takes the value of a key that the record doesn't have.
    using OtherKey = std::function<void(std::string_view key)>;

    RecordReader(Reader& reader, Null null) : reader_(reader), null_(null) {}

    // Reads the members of a record up to its closing brace. Its opening brace was already taken.
    void ReadMembers(void* record, const Engine::RecordInfo& fields, const OtherKey& otherKey = {});
    void ReadValue(void* value, const Engine::TypeInfo& type) { Store(reader_.GetToken(), value, type); }

private:
    void Store(const Token& token, void* value, const Engine::TypeInfo& type);
    void ReadItems(void* list, const Engine::TypeInfo& type);

    Reader& reader_;
    Null null_;
};

// Puts a single value into a field that is a number, boolean, text or enumeration.
void StoreScalar(const Token& token, void* value, const Engine::TypeInfo& type);

void ReadRows(std::string_view json, void* rows, const Engine::TypeInfo& type);

// Reads a whole table of master data, a JSON array of rows. Throws Error, with the line, when it is anything else.
template <class Row>
std::vector<Row> ReadRows(std::string_view json) {
    std::vector<Row> rows;
    ReadRows(json, &rows, Engine::TypeOf<std::vector<Row>>());
    return rows;
}

}  // namespace ZLKIT::Common::Json

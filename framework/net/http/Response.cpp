/*
 * Reads the JSON text of an answer into its record and the values common to all answers.
 * ReadAnswer lets the record reader walk the members and passes the keys it is called back with to
 * __parseResponse. Once the whole text has been read, DropGaps goes through the record and takes
 * empty elements out of its lists.
 */
#include "framework/net/http/Response.h"

#include "framework/net/json/Records.h"

namespace ZLKIT::Http {

using Common::Json::Error;
using Common::Json::Reader;
using Common::Json::RecordReader;
using Common::Json::Token;

namespace {

// The code decides whether the call succeeded, so nothing else may pass for a 0.
int32_t ReadCode(const Token& token) {
    const bool isNumber = token.type == Token::Type::Integer || token.type == Token::Type::Floating ||
                          (token.type == Token::Type::String && Common::Json::ToLong(token.stringValue));
    if (!isNumber) throw Error("an answer whose result code is no number");
    return token.Int();
}

// In some lists each place has a meaning of its own, and an empty one is a null. Everywhere else that is a gap in the
// server's data, which nobody has to know of.
bool KeepsPlaces(const Engine::RecordInfo& record, const Engine::RecordInfo::Field& field) {
    // Both are matched by name. If one were renamed in its record only, its empty places would be
    // dropped and the later elements would move up.
    return (record.Name() == "Deck" && field.name == "cards") ||
           (record.Name() == "SelectClearedDeckResponse" && field.name == "my_cleared_deck");
}

// Declared ahead because the two overloads call each other: a value may hold a record, and a
// record holds values.
void DropGaps(void* record, const Engine::RecordInfo& fields);

void DropGaps(void* value, const Engine::TypeInfo& type, bool keepsPlaces) {
    using Engine::TypeKind;
    switch (type.kind) {
        case TypeKind::Record:
            return DropGaps(value, type.record());
        case TypeKind::Shared:
        case TypeKind::Optional:
            // A null has nothing inside to go through. The exemption is passed on, because a list
            // behind a pointer or optional is still that field's list.
            if (void* held = type.get(value)) DropGaps(held, *type.element, keepsPlaces);
            return;
        case TypeKind::List: {
            const Engine::TypeInfo& element = *type.element;
            // Only shared elements can be null, and a list of fixed length can't shrink.
            const bool mayHaveGaps = element.kind == TypeKind::Shared && !type.isFixed && !keepsPlaces;
            if (element.kind != TypeKind::Shared && element.kind != TypeKind::Record) return;
            size_t kept = 0;
            for (size_t i = 0; i < type.length(value); ++i) {
                void* const item = type.item(value, i);
                if (mayHaveGaps && !element.get(item)) continue;
                // The exemption ends with this list; fields of records further in are asked about
                // anew.
                DropGaps(item, element, false);
                // Moves what is kept to the front: of a, null, b, the b is copied from place 2 to
                // place 1, and the list is then cut to two.
                if (kept != i) element.copy(type.item(value, kept), item);
                ++kept;
            }
            if (kept < type.length(value)) type.resize(value, kept);
            return;
        }
        default:
            return;
    }
}

void DropGaps(void* record, const Engine::RecordInfo& fields) {
    for (const auto& field : fields.Fields()) DropGaps(field.In(record), *field.type, KeepsPlaces(fields, field));
}

}  // namespace

void Response::__parseResponse(std::string_view key, Reader& reader) {
    if (key == "res_code") {
        res_code = ReadCode(reader.GetToken());
    } else if (key == "msg") {
        msg = reader.GetToken().String();
    } else if (key == "client_wait") {
        client_wait = reader.GetToken().Float();
    } else if (key == "server_time") {
        server_time = reader.GetToken().Long();
    } else if (key == "chat_enable") {
        chat_enable = reader.GetToken().boolValue;  // a number or text doesn't count as true here
    } else {
        // Each branch has to use up the value of its key, even an unknown one, or the reader would
        // go on in the middle of it.
        reader.SkipValue();
    }
}

// Without fields the record's description is empty, and only the common values are taken.
void ReadAnswer(std::string_view text, Response& answer, void* record, const Engine::RecordInfo* fields) {
    static const Engine::RecordInfo kNoFields("", {});
    Reader reader(text);
    if (reader.GetToken().type != Token::Type::ObjectBegin) throw Error("an answer that is no JSON object");
    RecordReader(reader, RecordReader::Null::IsConverted)
        .ReadMembers(record, fields ? *fields : kNoFields,
                     [&](std::string_view key) { answer.__parseResponse(key, reader); });
    // The reader notes some errors instead of throwing, so they are asked for here, before a
    // half-filled record can pass as an answer.
    if (reader.IsError) throw Error("an answer that can't be read to its end");
    if (fields) DropGaps(record, *fields);
}

}  // namespace ZLKIT::Http

/*
 * Walks a value and an XML tree side by side, led by the TypeInfo of the value's type. WriteValue
 * and ReadValue call themselves for records, lists, maps and pointers, and hand values without
 * parts to PlainText and SetPlain. Serialize and Deserialize put the document and the named root
 * around that walk. Errors travel as exceptions from Fail up to ToText and FromText, which log
 * them and return an empty text or false. The two directions must change together, because each
 * relies on the element names, attributes and number forms of the other.
 */
#include "framework/core/util/XmlUtil.h"

#include <charconv>
#include <cstring>
#include <pugixml.hpp>
#include <stdexcept>

#include "engine/base/Decimal.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"

namespace ZLKIT::Common {

using Engine::TypeInfo;
using Engine::TypeKind;

namespace {

// Writer and reader share these names. If one changes, files written before lose their list items,
// keys or empty marks when read.
constexpr const char* kItem = "item";
constexpr const char* kKey = "key";
constexpr const char* kAbsent = "absent";
// Records may hold themselves through lists and pointers; a circle of them never ends.
constexpr int kDeepest = 100;

// Being noreturn, it may end a function that returns a value, as the default cases below do.
[[noreturn]] void Fail(const std::string& what) { throw std::runtime_error("XML: " + what); }

// pugixml's way to write a document into a string; its declaration says UTF-8.
struct StringWriterUTF8 : pugi::xml_writer {
    std::string text;
    // pugixml hands over the document in pieces, so each call appends.
    void write(const void* data, size_t size) override { text.append(static_cast<const char*>(data), size); }
};

// Lists and maps put a prefix before the name of their element, while pointers and optionals add
// nothing: a list of optional whole numbers is "ArrayOfInteger". Deserialize compares this name
// with the root, so a new name for a record makes its older files unreadable.
std::string RootName(const TypeInfo& type) {
    switch (type.kind) {
        case TypeKind::Record:
            return type.record().Name();
        case TypeKind::List:
            return "ArrayOf" + RootName(*type.element);
        case TypeKind::Map:
            return "MapOf" + RootName(*type.element);
        case TypeKind::Shared:
        case TypeKind::Optional:
            return RootName(*type.element);
        case TypeKind::Bool:
            return "Boolean";
        case TypeKind::Integer:
            return "Integer";
        case TypeKind::Float:
            return "Float";
        case TypeKind::Decimal:
            return "Decimal";
        case TypeKind::Text:
            return "String";
        case TypeKind::Enum:
            return type.members ? type.members().Name() : "Enum";
        default:
            Fail("scene objects and assets can't be written");
    }
}

// Whole numbers and enumerations of any width.
int64_t GetInteger(const void* field, const TypeInfo& type) {
    // The bytes land at the low end of the number, which holds on little-endian machines.
    int64_t number = 0;
    std::memcpy(&number, field, type.size);
    // The value is pushed to the top and back again, so that the right shift fills the upper bits
    // with the sign or with zeros. For one byte FF, unused is 56 and the result is -1 when signed,
    // 255 when not.
    const int unused = 64 - 8 * type.size;
    const auto shifted = static_cast<uint64_t>(number) << unused;
    return type.isSigned ? static_cast<int64_t>(shifted) >> unused : static_cast<int64_t>(shifted >> unused);
}

template <class T>
std::string NumberText(T number) {
    // Enough for the longest texts: 20 characters for a 64-bit integer and 24 for a double.
    // Without a format, to_chars writes the shortest text that reads back as the same number.
    char text[32];
    return std::string(text, std::to_chars(text, std::end(text), number).ptr);
}

template <class T>
T ReadNumber(std::string_view text) {
    const auto number = Engine::ParseNumber<T>(text);
    if (!number) Fail("\"" + std::string(text) + "\" is no number");
    return *number;
}

// The text of a value that has no parts.
std::string PlainText(const void* field, const TypeInfo& type) {
    switch (type.kind) {
        case TypeKind::Bool:
            return *static_cast<const bool*>(field) ? "true" : "false";
        case TypeKind::Float:
            return type.size == 4 ? NumberText(*static_cast<const float*>(field))
                                  : NumberText(*static_cast<const double*>(field));
        case TypeKind::Decimal:
            return static_cast<const Engine::Decimal*>(field)->ToString();
        case TypeKind::Text:
            return *static_cast<const std::string*>(field);
        case TypeKind::Enum:
            if (const char* name =
                    type.members ? type.members().NameOf(static_cast<int32_t>(GetInteger(field, type))) : nullptr) {
                return name;
            }
            // A value without a name, or an enumeration without a member table, is written as its
            // number; SetPlain accepts that form, too.
            [[fallthrough]];
        case TypeKind::Integer: {
            const int64_t number = GetInteger(field, type);
            // A 64-bit unsigned value above the signed range would come out negative without this
            // cast.
            return type.isSigned ? NumberText(number) : NumberText(static_cast<uint64_t>(number));
        }
        default:
            Fail("scene objects and assets can't be written");
    }
}

void SetInteger(void* field, const TypeInfo& type, std::string_view text) {
    const int64_t number = type.isSigned ? ReadNumber<int64_t>(text) : static_cast<int64_t>(ReadNumber<uint64_t>(text));
    std::memcpy(field, &number, type.size);
    // Reading the field back shows whether the number fitted: 300 in one byte leaves 44, which
    // differs, so it fails. The field is already overwritten by then, as is everything read before
    // it; the caller has to drop the value.
    if (GetInteger(field, type) != number) Fail("\"" + std::string(text) + "\" is out of range");
}

void SetPlain(void* field, const TypeInfo& type, std::string_view text) {
    switch (type.kind) {
        case TypeKind::Bool:
            // Only these two spellings count, in small letters; "1" or "True" fails the whole
            // import.
            if (text != "true" && text != "false") Fail("\"" + std::string(text) + "\" is neither true nor false");
            *static_cast<bool*>(field) = text == "true";
            return;
        case TypeKind::Float:
            if (type.size == 4)
                *static_cast<float*>(field) = ReadNumber<float>(text);
            else
                *static_cast<double*>(field) = ReadNumber<double>(text);
            return;
        case TypeKind::Decimal: {
            const auto number = Engine::Decimal::Parse(text);
            if (!number) Fail("\"" + std::string(text) + "\" is no number");
            *static_cast<Engine::Decimal*>(field) = *number;
            return;
        }
        case TypeKind::Text:
            *static_cast<std::string*>(field) = text;
            return;
        case TypeKind::Enum:
            if (int32_t member = 0; type.members && type.members().Find(text, member)) {
                std::memcpy(field, &member, type.size);
                return;
            }
            // A text that names no member may still be a number, as PlainText writes it for values
            // without a name.
            [[fallthrough]];
        case TypeKind::Integer:
            SetInteger(field, type, text);
            return;
        default:
            Fail("scene objects and assets can't be read");
    }
}

void WriteValue(pugi::xml_node node, const void* constField, const TypeInfo& type, int depth) {
    // The root has depth 0, and each field, item or held value adds one. A pointer that leads back
    // to its own record therefore stops here with an error rather than running out of stack.
    if (depth > kDeepest) Fail("the object is nested too deeply, or holds itself");
    void* field = const_cast<void*>(constField);  // the table's operations serve readers and writers
    switch (type.kind) {
        case TypeKind::Record:
            for (const auto& part : type.record().Fields()) {
                WriteValue(node.append_child(part.name.c_str()), part.In(field), *part.type, depth + 1);
            }
            return;
        case TypeKind::Shared:
        case TypeKind::Optional:
            // A held value is written into the same element, without one of its own, so an
            // optional 5 looks just like a plain 5. Only the empty case needs the attribute, which
            // keeps it apart from an empty text or list.
            if (const void* held = type.get(field))
                WriteValue(node, held, *type.element, depth + 1);
            else
                node.append_attribute(kAbsent) = true;
            return;
        case TypeKind::List:
        case TypeKind::Map:
            for (size_t i = 0; i < type.length(field); ++i) {
                pugi::xml_node item = node.append_child(kItem);
                // The key is an attribute, so the content of the item is free for a value of
                // whatever shape.
                if (type.kind == TypeKind::Map) item.append_attribute(kKey) = type.key(field, i).c_str();
                WriteValue(item, type.item(field, i), *type.element, depth + 1);
            }
            return;
        default: {
            const std::string text = PlainText(field, type);
            // The text is handed on as a C string, which would end at the NUL and silently lose
            // the rest.
            if (text.find('\0') != std::string::npos) Fail("a text holds a NUL character");
            node.text() = text.c_str();
        }
    }
}

void ReadValue(pugi::xml_node node, void* field, const TypeInfo& type, int depth) {
    if (depth > kDeepest) Fail("the elements are nested too deeply");
    switch (type.kind) {
        case TypeKind::Record:
            for (const auto& part : type.record().Fields()) {
                // Fields are found by name, so their order in the file doesn't matter. A field
                // without an element keeps the value it had, and elements that no field asks for
                // are passed over. That lets older and newer files load after fields were added or
                // removed.
                if (const auto child = node.child(part.name.c_str())) {
                    ReadValue(child, part.In(field), *part.type, depth + 1);
                }
            }
            return;
        case TypeKind::Shared:
        case TypeKind::Optional:
            if (node.attribute(kAbsent).as_bool()) {
                type.clear(field);
            } else {
                // The held object has to be made before there is a place to read into; a type
                // without a make operation can't be filled.
                if (!type.make) Fail("a field's class can't be made");
                ReadValue(node, type.make(field), *type.element, depth + 1);
            }
            return;
        case TypeKind::List:
        case TypeKind::Map: {
            const auto items = node.children(kItem);
            // The items are counted first, because the list gets its final size before the places
            // of its items are handed out. Other elements between them don't count.
            const auto count = static_cast<size_t>(std::distance(items.begin(), items.end()));
            // A list of fixed length can't grow or shrink, so 3 items for 4 places is an error and
            // not a partly filled list.
            if (type.isFixed && count != type.length(field)) Fail("a list has the wrong length");
            if (!type.isFixed) type.resize(field, count);
            size_t i = 0;
            for (const pugi::xml_node item : items) {
                // The key is set with i still at this item; the next line moves i on.
                if (type.kind == TypeKind::Map) type.key(field, i) = item.attribute(kKey).value();
                ReadValue(item, type.item(field, i++), *type.element, depth + 1);
            }
            return;
        }
        default:
            SetPlain(field, type, node.text().get());
    }
}

std::string Serialize(const void* value, const TypeInfo& type) {
    pugi::xml_document document;
    pugi::xml_node declaration = document.append_child(pugi::node_declaration);
    declaration.append_attribute("version") = "1.0";
    declaration.append_attribute("encoding") = "utf-8";
    WriteValue(document.append_child(RootName(type).c_str()), value, type, 0);
    StringWriterUTF8 writer;
    // The encoding is given again here, because the declaration above is only text to pugixml when
    // it saves.
    document.save(writer, "  ", pugi::format_indent, pugi::encoding_utf8);
    return std::move(writer.text);
}

void Deserialize(std::string_view text, void* value, const TypeInfo& type) {
    pugi::xml_document document;
    // Texts come back as they were, white space and line ends included.
    constexpr unsigned options = pugi::parse_escapes | pugi::parse_cdata | pugi::parse_ws_pcdata_single;
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size(), options);
    if (!result) Fail(result.description());
    const pugi::xml_node root = document.document_element();
    // A wrong root is refused before the walk. Otherwise, since missing fields are no error, a
    // file of another type would pass as a record full of defaults.
    if (root.name() != RootName(type)) Fail("the root is " + std::string(root.name()) + ", not " + RootName(type));
    ReadValue(root, value, type, 0);
}

}  // namespace

std::string XmlUtil::ToText(const void* value, const TypeInfo& type) {
    try {
        return Serialize(value, type);
    } catch (const std::exception& error) {
        Engine::Log::Info(error.what());
        return "";
    }
}

void XmlUtil::Write(const std::filesystem::path& path, const void* value, const TypeInfo& type) {
    const std::string text = ToText(value, type);
    // An empty text means that ToText has failed and logged it. The file is then left alone, so an
    // earlier export survives.
    if (!text.empty() && !Engine::Files::WriteWhole(path, text)) Engine::Log::Info("can't write " + path.string());
}

bool XmlUtil::FromText(std::string_view text, void* value, const TypeInfo& type) {
    try {
        Deserialize(text, value, type);
        return true;
    } catch (const std::exception& error) {
        // The value may be half filled at this point. The import templates reset their optional on
        // false, so callers don't see it.
        Engine::Log::Info(error.what());
        return false;
    }
}

bool XmlUtil::Read(const std::filesystem::path& path, void* value, const TypeInfo& type) {
    const std::optional<std::string> text = Engine::Files::ReadWhole(path);
    if (!text) Engine::Log::Info("can't read " + path.string());
    return text && FromText(*text, value, type);
}

}  // namespace ZLKIT::Common

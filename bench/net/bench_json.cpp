// Reading what the server sends: the tokens of a 5 MB answer, beside the streaming readers of two JSON libraries over
// the same text, and 20 MB of master tables into their rows.

#include <benchmark/benchmark.h>
#include <rapidjson/reader.h>

#include <nlohmann/json.hpp>

#include "api/master/Ability.h"
#include "api/master/Card.h"
#include "bench/Allocations.h"
#include "framework/net/json/Records.h"

namespace {

using ZLKIT::Common::Json::Reader;
using ZLKIT::Common::Json::Token;

// An answer as the game gets them: owned cards, with ids, times, flags, names and a few fractions.
std::string MakeAnswer(size_t size) {
    std::string text = R"({"res_code":0,"server_time":1700000000000,"client_wait":0.5,"cards":[)";
    // The size is tested before each card, so the text ends with the first card that reaches it
    // and comes out a little longer than asked.
    for (int i = 0; text.size() < size; ++i) {
        const std::string n = std::to_string(i);
        // Card 101 gets base_id 100101, lv 2, luk 3, exp 3737, rate 1.25 and get_ts 1700010000101.
        // The inner brackets make a std::string first, as two plain literals can't be added.
        // Inside the raw literals \n and \" stay as JSON escapes, so the readers have something to
        // unescape.
        text +=
            (i ? "," : "") + (R"({"card_id":)" + n) + R"(,"base_id":)" + std::to_string(100000 + i % 3000) +
            R"(,"name":"ことだま )" + n + R"(","lv":)" + std::to_string(i % 99) + R"(,"luk":)" + std::to_string(i % 7) +
            R"(,"exp":)" + std::to_string(i * 37) + R"(,"rate":)" + std::to_string(i % 50) +
            R"(.25,"is_lock":false,"is_new":true,"get_ts":17000)" + std::to_string(10000000 + i) +
            R"(,"skills":[1,22,333,0,0],"memo":null,"comment":"一行目\n二行目 \"引用\"","bonus":{"item_id":3,"num":1}})";
    }
    return text + "]}";
}

const std::string& Answer() {
    // Built once and kept, so the four readers of the answer get the same bytes.
    static const std::string answer = MakeAnswer(5'000'000);
    return answer;
}

// The caller takes `allocationsBefore` after its text is ready and before the loop, so that making
// the text isn't counted.
void Report(benchmark::State& state, size_t bytes, int64_t allocationsBefore) {
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * bytes));
    ReportAllocations(state, allocationsBefore);
}

void Tokens(benchmark::State& state) {
    const std::string& text = Answer();
    const int64_t before = allocations;
    for (auto _ : state) {
        Reader reader(text);
        size_t sum = 0;
        for (Token token = reader.GetToken(); token.type != Token::Type::End; token = reader.GetToken()) {
            // Uses the text, the number and the kind of each token, so the compiler can't leave
            // out the work of reading them. An overflow of the sum does no harm, since it is
            // unsigned and nobody reads its value.
            sum += token.stringValue.size() + token.longValue + static_cast<size_t>(token.type);
        }
        benchmark::DoNotOptimize(sum);
    }
    Report(state, text.size(), before);
}

void Skipping(benchmark::State& state) {
    const std::string& text = Answer();
    const int64_t before = allocations;
    // The whole answer is one object, so a single call passes over all of it without handing out
    // tokens.
    for (auto _ : state) Reader(text).SkipValue();
    Report(state, text.size(), before);
}

// What both libraries call for each token.
struct Summer {
    size_t sum = 0;

    // Both libraries stop reading when a handler returns false, so this must return true.
    bool Add(size_t value) {
        sum += value;
        return true;
    }
};

// The reader takes its handler as a template argument and finds these methods by name, without
// virtual calls. A number arrives through the narrowest method that fits it; RawNumber is called
// only when numbers are asked for as text, which isn't done here.
struct RapidSummer : Summer {
    bool Null() { return Add(1); }
    bool Bool(bool value) { return Add(value); }
    bool Int(int value) { return Add(value); }
    bool Uint(unsigned value) { return Add(value); }
    bool Int64(int64_t value) { return Add(value); }
    bool Uint64(uint64_t value) { return Add(value); }
    bool Double(double) { return Add(2); }
    bool RawNumber(const char*, unsigned length, bool) { return Add(length); }
    bool String(const char*, unsigned length, bool) { return Add(length); }
    bool Key(const char*, unsigned length, bool) { return Add(length); }
    bool StartObject() { return Add(3); }
    bool EndObject(unsigned) { return Add(4); }
    bool StartArray() { return Add(5); }
    bool EndArray(unsigned) { return Add(6); }
};

void RapidJson(benchmark::State& state) {
    const std::string& text = Answer();
    const int64_t before = allocations;
    for (auto _ : state) {
        rapidjson::Reader reader;
        // The stream finds its end by the closing zero, which c_str() provides. It reads without
        // changing the text, so the next round can use it again.
        rapidjson::StringStream stream(text.c_str());
        RapidSummer summer;
        // Broken JSON would end early and look fast, so it is reported as an error instead of a
        // time.
        if (!reader.Parse(stream, summer)) state.SkipWithError("not read");
        benchmark::DoNotOptimize(summer.sum);
    }
    Report(state, text.size(), before);
}

// Adds the same amounts as RapidSummer for the same kinds of token, such as 2 for a fraction and
// the length in bytes for a string, so both libraries are asked for equal work.
struct NlohmannSummer : Summer {
    bool null() { return Add(1); }
    bool boolean(bool value) { return Add(value); }
    bool number_integer(int64_t value) { return Add(value); }
    bool number_unsigned(uint64_t value) { return Add(value); }
    bool number_float(double, const std::string&) { return Add(2); }
    bool string(const std::string& value) { return Add(value.size()); }
    bool binary(const std::vector<uint8_t>& value) { return Add(value.size()); }
    bool key(const std::string& value) { return Add(value.size()); }
    bool start_object(size_t) { return Add(3); }
    bool end_object() { return Add(4); }
    bool start_array(size_t) { return Add(5); }
    bool end_array() { return Add(6); }
    // Returning false makes sax_parse return false too, which Nlohmann turns into an error.
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception&) { return false; }
};

void Nlohmann(benchmark::State& state) {
    const std::string& text = Answer();
    const int64_t before = allocations;
    for (auto _ : state) {
        NlohmannSummer summer;
        if (!nlohmann::json::sax_parse(text, &summer)) state.SkipWithError("not read");
        benchmark::DoNotOptimize(summer.sum);
    }
    Report(state, text.size(), before);
}

// Writes a row with every field set, as the tables hold them.
void WriteValue(std::string& json, const Engine::TypeInfo& type, int seed) {
    switch (type.kind) {
        case Engine::TypeKind::Bool:
            json += seed % 2 ? "true" : "false";
            return;
        case Engine::TypeKind::Text:
            json += "\"ふだの言葉 " + std::to_string(seed) + "\"";
            return;
        case Engine::TypeKind::List:
            json += '[';
            // Three elements with neighbouring seeds: a list of numbers with seed 7 becomes
            // [7,8,9].
            for (int i = 0; i < 3; ++i) {
                if (i) json += ',';
                WriteValue(json, *type.element, seed + i);
            }
            json += ']';
            return;
        case Engine::TypeKind::Record: {
            // The opening brace is the first separator and commas follow, so a record needs at
            // least one field to come out as an object.
            char separator = '{';
            for (const auto& field : type.record().Fields()) {
                // The inner brackets matter: two chars added directly would give a number, not
                // text.
                json += separator + ('"' + field.name) + "\":";
                // Counting the seed up gives neighbouring fields different values. It was passed
                // by value, so the caller's seed stays as it was.
                WriteValue(json, *field.type, ++seed);
                separator = ',';
            }
            json += '}';
            return;
        }
        default:
            // Numbers of any other kind are written as whole numbers from 0 to 999, fractional
            // fields included.
            json += std::to_string(seed % 1000);
    }
}

template <class Row>
std::string MakeTable(size_t size) {
    std::string json = "[";
    for (int i = 0; json.size() < size; ++i) {
        if (i) json += ',';
        // The row number is the seed, so neighbouring rows differ. The fields come from the type's
        // own description, and a new field in a table is written without a change here.
        WriteValue(json, Engine::TypeOf<Row>(), i);
    }
    return json + "]";
}

void MasterTables(benchmark::State& state) {
    using namespace Ivra::Http;
    // Two tables of 10 MB make up the 20, both written before the allocations are counted.
    const std::string cards = MakeTable<Card::CardBase>(10'000'000);
    const std::string abilities = MakeTable<Battle::AbilityBase>(10'000'000);
    const int64_t before = allocations;
    for (auto _ : state) {
        benchmark::DoNotOptimize(ZLKIT::Common::Json::ReadRows<Card::CardBase>(cards));
        benchmark::DoNotOptimize(ZLKIT::Common::Json::ReadRows<Battle::AbilityBase>(abilities));
    }
    Report(state, cards.size() + abilities.size(), before);
}

}  // namespace

// The game's own reader comes first, then the two libraries over the same answer, so their rates
// stand together in the report.
BENCHMARK(Tokens)->Unit(benchmark::kMillisecond);
BENCHMARK(Skipping)->Unit(benchmark::kMillisecond);
BENCHMARK(RapidJson)->Unit(benchmark::kMillisecond);
BENCHMARK(Nlohmann)->Unit(benchmark::kMillisecond);
BENCHMARK(MasterTables)->Unit(benchmark::kMillisecond);

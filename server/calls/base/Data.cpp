#include <map>
#include <sstream>
#include <string>

#include "api/account/Account.h"
#include "api/dictionary/Dictionary.h"
#include "engine/base/Digest.h"
#include "engine/base/Files.h"
#include "server/Call.h"
#include "server/rules/BattlePasses.h"
#include "server/rules/Competitions.h"

// Data that is the same for everyone.

using namespace Ivra;

namespace {

// Competitions and battle passes change with the weeks; all other tables stay as they are.
Json BaseData(PlayerCall& call) {
    const std::map<std::string, std::string> dated = {
        {"competition", Engine::ToJson(Competitions::Calendar(call.world))},
        {"battle_pass", Engine::ToJson(BattlePasses::Calendar(call.world))}};
    std::string all = call.world.Hash();
    for (const auto& [table, rows] : dated) all += rows;
    Http::BaseDataResponse answer;
    answer.hash = Engine::ToHex(Engine::Md5(all));
    if (call.form.Text("hash") == answer.hash) return ToAnswer(answer);
    answer.data = call.world.Packed();
    for (auto& table : *answer.data) {
        const auto rows = dated.find(table->key);
        if (rows == dated.end()) continue;
        table = std::make_shared<Http::BaseDataItem>(
            Http::BaseDataItem{table->key, Engine::ToBase64(Engine::Gzip(rows->second))});
    }
    return ToAnswer(answer);
}
ANSWER("BaseData.do", BaseData)

Json GetDictionaryList(PlayerCall& call) {
    Http::Dictionary::GetDictionaryListResponse answer;
    if (const auto list = Engine::Files::ReadWhole(call.server.dictionary / "wordmaster_hashlist.txt")) {
        constexpr std::string_view kMark = "\uFEFF";
        std::istringstream lines(list->starts_with(kMark) ? list->substr(kMark.size()) : *list);
        answer.dictionary_list.emplace();
        for (std::string line; std::getline(lines, line);) {
            std::istringstream pieces(line);
            std::string id, name, hash, version;
            if (!std::getline(pieces, id, ',') || !std::getline(pieces, name, ',') ||
                !std::getline(pieces, hash, ',') || !std::getline(pieces, version, ','))
                continue;
            auto& file = answer.dictionary_list->emplace_back(std::make_shared<Http::Dictionary::DictionaryInfo>());
            file->id = std::stoi(id);
            file->name = name;
            file->hash = hash;
            file->version = std::stoi(version);
            file->url = call.server.address + "/dictionary/" + name;
        }
    }
    return ToAnswer(answer);
}
ANSWER("GetDictionaryList.do", GetDictionaryList)

}  // namespace

#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/frame/Runtime.h"
#include "engine/object/SceneObject.h"
#include "words/facts/WordData.h"
#include "words/facts/WordMaster.h"
#include "words/logic/LetterSlot.h"
#include "words/logic/WordLogic.h"

namespace WordFixtures {

inline std::shared_ptr<WordMaster> MakeDictionary(std::vector<WordMaster::Param> words) {
    for (WordMaster::Param& word : words) word.fileDisable = word.is_disable;
    std::vector<std::vector<WordMaster::Param>> files;
    files.push_back(std::move(words));
    return std::make_shared<WordMaster>(std::move(files));
}

// Words with ids from 1 on, and nothing else.
inline std::shared_ptr<WordMaster> MakeDictionary(const std::vector<const char*>& readings) {
    std::vector<WordMaster::Param> words;
    for (const char* reading : readings)
        words.push_back({.id = static_cast<int32_t>(words.size()) + 1, .text = reading});
    return MakeDictionary(std::move(words));
}

// The server's words table.
struct Tables final : Ivra::Util::IWordTables {
    using Row = Ivra::Http::Word::WordBase;

    explicit Tables(const std::vector<Row>& list) {
        for (const Row& row : list) {
            rows[row.uniq_id] = std::make_shared<Ivra::Scenes::Common::WordData>(std::make_shared<const Row>(row));
        }
    }

    std::shared_ptr<Ivra::Scenes::Common::WordData> getWordData(int32_t id) const override {
        const auto row = rows.find(id);
        return row == rows.end() ? nullptr : row->second;
    }
    std::shared_ptr<Ivra::Scenes::Common::ThemeData> GetThemeData(int32_t) const override { return nullptr; }
    std::vector<int32_t> getWordDataIDs(int32_t len) const override {
        std::vector<int32_t> ids;
        for (const auto& [id, row] : rows) {
            if (row->master->length == len) ids.push_back(id);
        }
        return ids;
    }

    std::map<int32_t, std::shared_ptr<Ivra::Scenes::Common::WordData>> rows;
};

// A slot of the letter row without a battle around it.
struct Slot final : Engine::Component, Ivra::LetterSlot {
    bool HasWall() const override { return hasWall; }
    bool IsMatchResistAbility(int32_t abilityType) const override { return abilityType == resisted; }
    int32_t EvaluationGimmick() const override { return weight; }
    void SetDisplayOrder(size_t position) override { order = position; }

    bool hasWall = false;
    int32_t resisted = 0;
    int32_t weight = 0;
    size_t order = 99;
};

// "いぬ@2 こいぬ@1": what was found, and at which slot.
template <class Results>
std::string Describe(const Results& results) {
    std::string text;
    for (const auto& result : results) {
        const Ivra::WordCheckResult* word;
        if constexpr (requires { result.start; })
            word = &result;
        else
            word = result.get();
        text += (text.empty() ? "" : " ") + word->str() + "@" + std::to_string(word->start);
    }
    return text;
}

inline void StepFrames(int count) {
    for (int i = 0; i < count; ++i) Engine::Runtime::Instance().Step(1 / 30.0f);
}

}  // namespace WordFixtures

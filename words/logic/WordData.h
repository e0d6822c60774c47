#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "words/facts/WordData.h"
#include "words/facts/WordMaster.h"
#include "words/logic/WordLogic.h"

namespace Ivra {

// All words that count, by reading: the dictionary files corrected and completed by the server's words table. It never
// changes once it has its index, so that any thread may read it.
//
// A row is looked up many thousand times in one prediction. So a reading is packed into one number, a letter a byte,
// and all readings lie in one flat table. Most pieces of a row are no words: a bitmap that fits into the processor's
// cache tells nearly all of those apart before the table is asked.
class WordLogic::WordData {
public:
    // Words that share a reading.
    struct Reading {
        uint64_t key = 0;  // 0 is a free place of the table
        uint32_t firstWord = 0;
        uint32_t wordCount : 28 = 0;
        uint32_t length : 3 = 0;    // letters
        uint32_t isUsable : 1 = 0;  // at least one of the words is not switched off
    };
    struct Hit {
        int32_t start;
        const Reading* reading;
    };
    // 21 is every piece of a row of seven letters.
    using Hits = std::array<Hit, 21>;

    WordData(std::shared_ptr<WordMaster> master, const Util::IWordTables* tables);
    // The second and longer half of making it, on any thread.
    void Index();

    // Writes the words that a row spells into `hits`, shorter ones first, then from the left. Answers their number.
    size_t Find(std::u16string_view row, Hits& hits) const;
    // All places of the table, free ones included.
    std::span<const Reading> Readings() const { return readings_; }
    std::span<WordMaster::Param* const> WordsOf(const Reading& reading) const {
        return std::span(words_).subspan(reading.firstWord, reading.wordCount);
    }
    // nullptr when no word has the id.
    WordMaster::Param* FindById(int32_t id) const;

private:
    void Merge(const Util::IWordTables* tables);
    void AddServerWords(const Util::IWordTables& tables, const std::vector<int32_t>& correctedIds);
    Reading& PlaceOf(uint64_t key);
    const Reading* FindReading(uint64_t key) const;

    std::shared_ptr<WordMaster> master_;
    std::vector<WordMaster::Param> serverWords_;  // by id
    std::vector<WordMaster::Param*> words_;  // in the files' order; once indexed, by reading, the most common first
    std::vector<Reading> readings_;
    int32_t hashShift_ = 0;
    std::vector<uint64_t> isKnown_;  // a bit for each hash that some reading has
};

}  // namespace Ivra

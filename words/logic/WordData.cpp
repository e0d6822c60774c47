/*
 * Merges the dictionary files with the server's rows and makes the result searchable by reading.
 * The constructor merges and leaves the words in file order. Index then groups them by reading in
 * a hash table with open addressing and must have run before anything is looked up by reading.
 * Find packs the row into keys, and FindReading asks the bitmap first and the table only when the
 * bit is set. The table and words_ hold pointers into master_ and serverWords_, so neither of
 * those may change afterwards.
 */
#include "words/logic/WordData.h"

#include <algorithm>
#include <bit>

#include "engine/base/Utf.h"

namespace Ivra {

namespace {

// Letters are numbered from the beginning of the kana blocks. What is no kana is 0 and part of no word.
constexpr char16_t kFirstKana = 0x3040, kLastKana = 0x30FF;

// The kana blocks give 1 to 192, so a letter fits into a byte and 0 stays free for what is no
// kana.
constexpr uint64_t NumberOf(char16_t letter) {
    return letter < kFirstKana || letter > kLastKana ? 0 : letter - kFirstKana + 1;
}

// A reading as one number, its first letter in the lowest byte. 0 when no row can spell it.
uint64_t KeyOf(std::u16string_view reading) {
    if (reading.size() < WordMaster::minLength || reading.size() > WordMaster::maxLength) return 0;
    uint64_t key = 0;
    // Going from the back leaves the first letter lowest: あい, numbers 3 and 5, becomes 5 * 256 + 3
    // = 1283. Seven letters take 56 bits.
    for (size_t i = reading.size(); i-- > 0;) {
        const uint64_t number = NumberOf(reading[i]);
        if (number == 0) return 0;
        key = key << 8 | number;
    }
    return key;
}

// Its highest bits are the best mixed ones.
constexpr uint64_t HashOf(uint64_t key) { return key * 0x9E3779B97F4A7C15; }
// The top 21 bits of the hash choose one of 2097152 bits.
constexpr int kKnownShift = 64 - 21;  // 256 KB

}  // namespace

WordLogic::WordData::WordData(std::shared_ptr<WordMaster> master, const Util::IWordTables* tables)
    : master_(std::move(master)) {
    Merge(tables);
}

void WordLogic::WordData::Index() {
    const std::vector<WordMaster::Param*> merged = std::move(words_);
    // At least half as many places again as words, so a free one is always left to end the search
    // in PlaceOf. 100000 words ask for 150002 places and get 262144. The 2 keeps the shift below
    // 64 when there are no words.
    const size_t placeCount = std::bit_ceil(merged.size() * 3 / 2 + 2);
    readings_.resize(placeCount);
    hashShift_ = 64 - std::countr_zero(placeCount);
    isKnown_.resize((uint64_t{1} << (64 - kKnownShift)) / 64);

    // Counts the words of each reading first, so that they can then be laid side by side in words_
    // without a list for each reading.
    std::vector<uint64_t> keys;
    keys.reserve(merged.size());
    for (const WordMaster::Param* word : merged) {
        const std::u16string text = Engine::ToUtf16(word->text);
        keys.push_back(KeyOf(text));
        if (keys.back() == 0) continue;
        Reading& reading = PlaceOf(keys.back());
        reading.key = keys.back();
        reading.length = static_cast<uint32_t>(text.size());
        // One homonym that counts is enough. Switched-off server words are in the list too, and a
        // reading that has only those is not found by Find.
        reading.isUsable |= word->is_disable == 0;
        ++reading.wordCount;
        const uint64_t hash = HashOf(keys.back()) >> kKnownShift;
        isKnown_[hash / 64] |= uint64_t{1} << hash % 64;
    }

    // Turns counts into starting points: counts of 2, 0 and 3 give 0, 2 and 2. The count goes back
    // to 0 because the next loop uses it to tell how far a reading is filled.
    uint32_t next = 0;
    for (Reading& reading : readings_) {
        reading.firstWord = next;
        next += reading.wordCount;
        reading.wordCount = 0;
    }
    words_.assign(next, nullptr);
    for (size_t i = 0; i < merged.size(); ++i) {
        if (keys[i] == 0) continue;
        Reading& reading = PlaceOf(keys[i]);
        // Taking the words in merged order keeps homonyms in file order, which the stable sort
        // below then preserves among equally common ones.
        words_[reading.firstWord + reading.wordCount++] = merged[i];
    }
    for (const Reading& reading : readings_) {
        if (reading.wordCount < 2) continue;
        const auto first = words_.begin() + reading.firstWord;
        std::stable_sort(first, first + reading.wordCount, [](const WordMaster::Param* x, const WordMaster::Param* y) {
            return WordMaster::ParamComparer::Compare(*x, *y);
        });
    }
}

// The words that count, in the order of the files, the server's own ones last.
void WordLogic::WordData::Merge(const Util::IWordTables* tables) {
    words_.reserve(master_->WordCount());
    std::vector<int32_t> correctedIds;
    for (const WordMaster::Params& params : master_->parray) {
        for (WordMaster::Param* entry : params.list) {
            WordMaster::Param& word = *entry;
            // Goes back to the files' verdict, so that a master that is merged a second time
            // doesn't keep what an earlier row said.
            word.is_disable = word.fileDisable;
            if (const auto row = tables ? tables->getWordData(word.id) : nullptr) {
                // Noted before the test below, so that a word the files switch off doesn't come
                // back as a server word.
                correctedIds.push_back(word.id);
                if (word.fileDisable != 0) continue;
                word.is_disable = row->master->is_disable;
                word.displayText = row->master->display_text;
                word.text = row->master->word;
                word.frequency = row->master->frequency;
                word.theme_no = row->master->theme_no;
            }
            if (word.is_disable == 0) words_.push_back(&word);
        }
    }
    if (tables) {
        // AddServerWords looks the ids up by binary search.
        std::ranges::sort(correctedIds);
        AddServerWords(*tables, correctedIds);
        // Pointers are taken only now, since adding and sorting move the words about in
        // serverWords_.
        for (WordMaster::Param& word : serverWords_) words_.push_back(&word);
    }
}

void WordLogic::WordData::AddServerWords(const Util::IWordTables& tables, const std::vector<int32_t>& correctedIds) {
    constexpr int32_t kNotAdded = 2;
    for (int32_t length = WordMaster::minLength; length <= WordMaster::maxLength; ++length) {
        for (const int32_t id : tables.getWordDataIDs(length)) {
            if (std::ranges::binary_search(correctedIds, id)) continue;
            const auto row = tables.getWordData(id);
            // Rows that are switched off in another way are added with their is_disable and don't
            // make a reading usable.
            if (!row || row->master->is_disable == kNotAdded) continue;
            // The meaning stays empty, as the row's is not copied.
            serverWords_.push_back({.id = id,
                                    .frequency = row->master->frequency,
                                    .text = row->master->word,
                                    .displayText = row->master->display_text,
                                    .theme_no = row->master->theme_no,
                                    .is_disable = row->master->is_disable});
        }
    }
    // FindById searches this by halves. Of words with the same id it meets the one that was added
    // first.
    std::ranges::stable_sort(serverWords_, {}, &WordMaster::Param::id);
}

// Answers the place of the key or, if the table lacks it, the free place where it belongs. Index
// uses that to insert, so a caller that only looks must compare the key. The number of places is a
// power of two, so the mask wraps the search around to the beginning.
WordLogic::WordData::Reading& WordLogic::WordData::PlaceOf(uint64_t key) {
    size_t place = HashOf(key) >> hashShift_;
    while (readings_[place].key != 0 && readings_[place].key != key) place = (place + 1) & (readings_.size() - 1);
    return readings_[place];
}

const WordLogic::WordData::Reading* WordLogic::WordData::FindReading(uint64_t key) const {
    const uint64_t hash = HashOf(key) >> kKnownShift;
    // A clear bit proves that no reading has this key. A set one may come from another key with
    // the same hash bits, so the table decides.
    if (!(isKnown_[hash / 64] >> hash % 64 & 1)) return nullptr;
    // PlaceOf changes nothing itself, so casting the const away is harmless here.
    const Reading& place = const_cast<WordData*>(this)->PlaceOf(key);
    return place.key == key && place.isUsable ? &place : nullptr;
}

size_t WordLogic::WordData::Find(std::u16string_view row, Hits& hits) const {
    const size_t count = std::min<size_t>(row.size(), WordMaster::maxLength);
    // For each slot the letters from there up to the next gap, as a key, and their number.
    std::array<uint64_t, WordMaster::maxLength + 1> keys{};
    std::array<size_t, WordMaster::maxLength + 1> runs{};
    // Filled from the right, as each slot extends its neighbour's run. For two letters, a gap and
    // two letters the runs are 2, 1, 0, 2, 1. The extra entry at the end stands for an empty run.
    for (size_t start = count; start-- > 0;) {
        const uint64_t number = NumberOf(row[start]);
        keys[start] = number == 0 ? 0 : keys[start + 1] << 8 | number;
        runs[start] = number == 0 ? 0 : runs[start + 1] + 1;
    }
    size_t found = 0;
    for (size_t length = WordMaster::minLength; length <= count; ++length) {
        // The first letter is the lowest byte, so masking the low bytes cuts a run down to its
        // first letters: length 2 keeps 16 bits. One key for each slot thus serves all lengths.
        const uint64_t mask = (uint64_t{1} << 8 * length) - 1;
        for (size_t start = 0; start + length <= count; ++start) {
            // Skips pieces that would reach over a gap or past the end of the row.
            if (runs[start] < length) continue;
            if (const Reading* reading = FindReading(keys[start] & mask)) {
                hits[found++] = {static_cast<int32_t>(start), reading};
            }
        }
    }
    return found;
}

// The files come first, with only words that count, and then the server's words, which are found
// whatever their is_disable.
WordMaster::Param* WordLogic::WordData::FindById(int32_t id) const {
    for (const WordMaster::Params& params : master_->parray) {
        if (WordMaster::Param* word = params.Find(id, true)) return word;
    }
    const auto word = std::ranges::lower_bound(serverWords_, id, {}, &WordMaster::Param::id);
    return word != serverWords_.end() && word->id == id ? const_cast<WordMaster::Param*>(&*word) : nullptr;
}

}  // namespace Ivra

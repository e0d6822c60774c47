#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// The loaded word dictionary: every word of all dictionary files, in six lists by the length of its reading. Words
// stay where they are, so whoever shares the dictionary's ownership may keep pointers to them.
class WordMaster {
public:
    // How many letters the reading of a word has.
    static constexpr int32_t minLength = 2;
    static constexpr int32_t maxLength = 7;

    // One word. `is_disable` is 0 for a word that counts, 1 for one that is switched off or whose dictionary has ended,
    // 2 for one whose dictionary has not started yet.
    struct Param {
        int32_t id = 0;
        int32_t frequency = 0;  // how common it is
        std::string text;       // the reading, in kana: what a row of letters must spell
        std::string displayText;
        std::string meaning;
        std::vector<int32_t> theme_no = std::vector<int32_t>(10);
        std::shared_ptr<const std::string> start_ts;  // only while the word's dictionary has not started
        std::shared_ptr<const std::string> end_ts;    // only once it has ended
        int32_t is_disable = 0;
        int32_t fileDisable = 0;  // what the dictionary files say, when the server's words table overrules is_disable
        int32_t author_id = 0;
        bool meaning_truncated = false;
        bool isThemeHit = false;  // this homonym is why a word met the theme of a skill

        // Takes over another word's reading, writing and state, unless that word is switched off.
        void SetData(const Param& source);
        bool HasTheme(int32_t theme) const;
    };

    // The words of one length, in the order of the files.
    struct Params {
        std::vector<Param*> list;

        // The first word with this id, or the first that counts; nullptr when there is none.
        Param* Find(int32_t id, bool mustCount = false) const;

    private:
        friend class WordMaster;
        std::vector<std::pair<int32_t, uint32_t>> places_;  // by id: where it stands in the list
    };

    // The order of homonyms: the more common word first. Words that are equally common keep their order in the files,
    // so lists are sorted with std::stable_sort.
    struct ParamComparer {
        static bool Compare(const Param& x, const Param& y) { return x.frequency > y.frequency; }
    };

    // Words whose reading has i + 2 letters are in entry i.
    std::array<Params, maxLength - minLength + 1> parray;

    // Makes the dictionary from the words of its files. Words that are too short or too long are left out.
    explicit WordMaster(std::vector<std::vector<Param>> files = {});
    WordMaster(const WordMaster&) = delete;
    WordMaster& operator=(const WordMaster&) = delete;

    size_t WordCount() const;

private:
    std::vector<std::vector<Param>> files_;
};

// orikotoba-words: the words that rows of letters spell, as the game finds them.

#include <exception>
#include <iostream>
#include <string>
#include <vector>

#include "engine/base/Utf.h"
#include "words/dictionary/WordDictionaryMspPackControl.h"
#include "words/logic/WordLogic.h"

namespace {

constexpr const char* kUsage = R"(orikotoba-words [--dictionary FOLDER] ROW...

Prints the words of each row of up to seven hiragana, every word under its place in the row, with the writings and
meanings of its homonyms. Any other character is an empty slot: orikotoba-words こいぬ・さくら

The words come from the EDICT dictionary file, the property of the Electronic Dictionary Research and Development Group,
used in conformance with the Group's licence: https://www.edrdg.org/edrdg/licence.html
)";

std::string Blanks(size_t letters) {
    std::string text;
    while (letters-- > 0) text += "　";
    return text;
}

void PrintWords(const std::string& row) {
    const std::u16string letters = Engine::ToUtf16(row);
    std::cout << row << '\n';
    for (const Ivra::WordCheckResult& word : Ivra::WordLogic::Instance()->CheckText(letters)) {
        const size_t end = word.start + word.length;
        std::string place = Blanks(word.start) + word.str() + Blanks(WordMaster::maxLength - end);
        for (const WordMaster::Param* homonym : word.homonyms) {
            std::cout << place << "  " << homonym->displayText << "  " << homonym->meaning
                      << (homonym->meaning_truncated ? "…" : "") << '\n';
            place = Blanks(WordMaster::maxLength);
        }
    }
}

}  // namespace

int main(int count, char** arguments) {
    std::vector<std::string> rows(arguments + 1, arguments + count);
    std::string folder = DICTIONARY_FOLDER;
    if (rows.size() > 2 && rows[0] == "--dictionary") {
        folder = rows[1];
        rows.erase(rows.begin(), rows.begin() + 2);
    }
    if (rows.empty() || rows[0].starts_with("-")) {
        std::cout << kUsage;
        return rows.empty() ? 2 : 0;
    }
    try {
        Ivra::WordLogic::Instance()->Build(
            Ivra::Util::WordDictionary::WordDictionaryMspPackControl::LoadFolder(folder));
    } catch (const std::exception& error) {
        std::cerr << "orikotoba-words: " << error.what() << '\n';
        return 1;
    }
    for (const std::string& row : rows) {
        if (Engine::Utf16Length(row) > WordMaster::maxLength) {
            std::cerr << "orikotoba-words: " << row << " has more than seven letters\n";
            return 2;
        }
        PrintWords(row);
    }
}

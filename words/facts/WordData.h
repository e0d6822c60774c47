#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "api/master/Word.h"

namespace Ivra::Scenes::Common {

// One row of the server's words table: a correction of the dictionary, or a word that it lacks.
struct WordData {
    explicit WordData(std::shared_ptr<const Http::Word::WordBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::Word::WordBase> master;
};

// One theme that words belong to.
struct ThemeData {
    explicit ThemeData(std::shared_ptr<const Http::ThemeBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::ThemeBase> master;
};

}  // namespace Ivra::Scenes::Common

namespace Ivra::Util {

// The tables of the data store that words depend on; the store derives from this.
class IWordTables {
public:
    IWordTables() { current = this; }
    virtual ~IWordTables() {
        if (current == this) current = nullptr;
    }
    IWordTables(const IWordTables&) = delete;
    IWordTables& operator=(const IWordTables&) = delete;

    // Nothing when the table has no such row.
    virtual std::shared_ptr<Scenes::Common::WordData> getWordData(int32_t id) const = 0;
    virtual std::shared_ptr<Scenes::Common::ThemeData> GetThemeData(int32_t theme_id) const = 0;
    // The ids of all words of so many letters, ascending.
    virtual std::vector<int32_t> getWordDataIDs(int32_t len) const = 0;

    // The newest store. Without one, words are as the dictionary files have them.
    static inline const IWordTables* current = nullptr;
};

}  // namespace Ivra::Util

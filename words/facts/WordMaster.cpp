#include "words/facts/WordMaster.h"

#include <algorithm>

#include "engine/base/Utf.h"

void WordMaster::Param::SetData(const Param& source) {
    if (source.is_disable == 1) return;
    id = source.id;
    text = source.text;
    displayText = source.displayText;
    frequency = source.frequency;
    theme_no.resize(std::max(theme_no.size(), source.theme_no.size()));
    std::ranges::copy(source.theme_no, theme_no.begin());
    is_disable = source.is_disable;
    start_ts = source.start_ts;
    end_ts = source.end_ts;
    isThemeHit = false;
}

bool WordMaster::Param::HasTheme(int32_t theme) const { return std::ranges::find(theme_no, theme) != theme_no.end(); }

WordMaster::Param* WordMaster::Params::Find(int32_t id, bool mustCount) const {
    auto place = std::ranges::lower_bound(places_, id, {}, &std::pair<int32_t, uint32_t>::first);
    for (; place != places_.end() && place->first == id; ++place) {
        Param* word = list[place->second];
        if (!mustCount || word->is_disable == 0) return word;
    }
    return nullptr;
}

WordMaster::WordMaster(std::vector<std::vector<Param>> files) : files_(std::move(files)) {
    for (std::vector<Param>& file : files_) {
        for (Param& word : file) {
            const size_t length = Engine::Utf16Length(word.text);
            if (length < minLength || length > maxLength) continue;
            Params& params = parray[length - minLength];
            params.places_.emplace_back(word.id, params.list.size());
            params.list.push_back(&word);
        }
    }
    for (Params& params : parray) {
        std::ranges::sort(params.places_);
        params.places_.shrink_to_fit();
        params.list.shrink_to_fit();
    }
}

size_t WordMaster::WordCount() const {
    size_t count = 0;
    for (const Params& params : parray) count += params.list.size();
    return count;
}

/*
 * Turns a dictionary's description into a line of comma-separated pieces and back, and judges its
 * validity, its equality with a stored one and its place on disk. The constructor and LineString
 * must keep the same order of pieces. CalcDisableFlag has to run on a server entry before it is
 * compared or written, because both use the flag.
 */
#include "words/dictionary/WordDictionaryHashData.h"

#include <algorithm>

#include "engine/base/Parse.h"
#include "framework/net/time/UnixTime.h"
#include "words/dictionary/WordDictionaryFileHashControl.h"
#include "words/dictionary/WordDictionaryServices.h"

namespace Ivra::Util::WordDictionary {

namespace {

// Takes the next piece off a line.
std::string_view TakePiece(std::string_view& line) {
    // For "7,a" this gives "7" and leaves "a"; the next call gives "a" and leaves nothing, and
    // further calls give empty pieces.
    const size_t comma = std::min(line.find(','), line.size());
    const std::string_view piece = line.substr(0, comma);
    line.remove_prefix(std::min(comma + 1, line.size()));
    return piece;
}

template <class Number>
Number ToNumber(std::string_view piece) {
    return Engine::ParseNumber<Number>(piece).value_or(0);
}

// The hash list has no quoting, so commas can't stand in its texts.
std::string ToPiece(const std::string& text) {
    std::string piece;
    for (const char c : text) c == ',' ? piece += "%2C" : piece += c;
    return piece;
}

std::shared_ptr<const std::string> ToDateText(int64_t time) {
    return std::make_shared<std::string>(
        ZLKIT::Common::Time::UnixTime::ConvertDateTimeString(time, "yyyy/MM/dd HH:mm:ss"));
}

}  // namespace

WordDictionaryHashData::WordDictionaryHashData(std::string_view line) {
    id = ToNumber<int32_t>(TakePiece(line));
    name = TakePiece(line);
    hash = TakePiece(line);
    version = ToNumber<int32_t>(TakePiece(line));
    url = TakePiece(line);
    start_ts = ToNumber<int64_t>(TakePiece(line));
    end_ts = ToNumber<int64_t>(TakePiece(line));
    disableFlag = ToNumber<int32_t>(TakePiece(line));
}

std::string WordDictionaryHashData::LineString() const {
    return std::to_string(id) + ',' + name + ',' + ToPiece(hash) + ',' + std::to_string(version) + ',' + ToPiece(url) +
           ',' + std::to_string(start_ts) + ',' + std::to_string(end_ts) + ',' + std::to_string(disableFlag);
}

bool WordDictionaryHashData::IsEqualsData(const WordDictionaryHashData& local) const {
    // The stored hash went through ToPiece when written and is never turned back, so the server's
    // "a,b" has to match a local "a%2Cb".
    return ToPiece(hash) == local.hash && version == local.version && start_ts == local.start_ts &&
           end_ts == local.end_ts && disableFlag == local.disableFlag;
}

void WordDictionaryHashData::CalcDisableFlag(int64_t dictionaryTime) {
    const int64_t time = dictionaryTime > 0 ? dictionaryTime : WordDictionaryServices::current.clientTime();
    disableFlag = 0;
    startTsStr = endTsStr = nullptr;
    // Both limits still count as valid: with 1000 to 2000, time 999 gives 2, 1000 and 2000 give 0,
    // and 2001 gives 1. Should both tests apply, the ended state wins.
    if (start_ts > 0 && time < start_ts) {
        disableFlag = 2;
        startTsStr = ToDateText(start_ts);
    }
    if (end_ts > 0 && time > end_ts) {
        disableFlag = 1;
        endTsStr = ToDateText(end_ts);
    }
}

std::optional<std::filesystem::path> WordDictionaryHashData::PathIn(const std::filesystem::path& folder) const {
    const bool isPlain =
        std::ranges::none_of(name, [](unsigned char c) { return c < ' ' || c == ',' || c == '/' || c == '\\'; });
    if (!isPlain || name.empty() || name == "." || name == ".." || name == WordDictionaryFileHashControl::FILE_NAME)
        return {};
    return folder / name;
}

}  // namespace Ivra::Util::WordDictionary

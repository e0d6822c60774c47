#include "assets/bundles/Initializer.h"

#include <algorithm>
#include <charconv>
#include <limits>

#include "engine/base/Files.h"

namespace ZLKIT::Ab {

namespace {

constexpr std::string_view kEnd = "[EOF]";

std::vector<std::string> Split(const std::string& text, char at) {
    std::vector<std::string> parts;
    size_t begin = 0;
    for (size_t end; (end = text.find(at, begin)) != std::string::npos; begin = end + 1) {
        parts.push_back(text.substr(begin, end - begin));
    }
    parts.push_back(text.substr(begin));
    return parts;
}

std::string Trim(const std::string& text) {
    const size_t begin = text.find_first_not_of(" \t"), end = text.find_last_not_of(" \t");
    return begin == std::string::npos ? "" : text.substr(begin, end - begin + 1);
}

template <class Number>
bool ReadNumber(const std::string& text, Number& number, int base = 10) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
    return error == std::errc() && end == text.data() + text.size();
}

// The version line and the entries' lines, without empty ones.
std::vector<std::string> LinesOf(std::string text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
    std::vector<std::string> lines;
    for (std::string& line : Split(text, '\n')) {
        if (line.ends_with('\r')) line.pop_back();
        if (!lines.empty() && line.starts_with(kEnd)) break;
        if (lines.empty() || !line.empty()) lines.push_back(std::move(line));
    }
    return lines;
}

// The entries in the file's order; nothing when one is malformed or needs an entry that the file doesn't have.
std::optional<std::vector<DataPtr>> ReadEntries(const std::vector<std::string>& lines) {
    std::vector<DataPtr> entries;
    for (size_t i = 1; i < lines.size(); ++i) {
        auto entry = Initializer::ParseLine(lines[i]);
        if (!entry) return std::nullopt;
        entries.push_back(std::make_shared<Data>(std::move(*entry)));
    }
    for (const DataPtr& entry : entries) {
        const bool isComplete = std::all_of(entry->dependencies.begin(), entry->dependencies.end(), [&](int32_t line) {
            return line >= 0 && static_cast<size_t>(line) < entries.size();
        });
        if (!isComplete) return std::nullopt;
    }
    return entries;
}

// An entry that the index has already changes only when its file did. It keeps its place, and everyone who holds it.
void Renew(Data& known, const Data& entry) {
    if (known.hash == entry.hash && known.isHashCheck == entry.isHashCheck) return;
    known.hash = entry.hash;
    known.isHashCheck = entry.isHashCheck;
    known.size = entry.size;
    known.language = entry.language;
    known.isStreamingAssets = entry.isStreamingAssets;
    known.state = Data::State::Unknown;
}

// True when the entry is new.
bool AddToIndex(Manager::Pack& index, const DataPtr& entry) {
    const auto [place, isNew] = index.dataDic.try_emplace(entry->name, entry);
    if (!isNew) {
        Renew(*place->second, *entry);
        return false;
    }
    entry->index = static_cast<int32_t>(index.dataList.size());
    index.dataList.push_back(entry);
    if (!entry->category.empty()) index.categoryDic[entry->category].push_back(entry);
    for (const std::string& tag : entry->tags) {
        if (!tag.empty()) index.tagDic[tag].push_back(entry);
    }
    return true;
}

}  // namespace

void Initializer::Load(Define::Language wanted, bool redownload, bool isStreamingAssets) {
    language = wanted;
    loader = Manager::GetLoader();
    // The loader's listeners keep this object until the work is done.
    const auto self = shared_from_this();
    const auto errorId = std::make_shared<Engine::ListenerId>(), writeId = std::make_shared<Engine::ListenerId>(),
               finishedId = std::make_shared<Engine::ListenerId>();
    const auto fail = [self](const std::string& path, const DataPtr&, const Exception& error) {
        self->loader->Exit();
        if (self->onError) self->onError(path, error);
    };
    *errorId = loader->onError.Add(fail);
    *writeId = loader->onFailedWrite.Add(fail);  // what couldn't be stored isn't read, either
    *finishedId = loader->onFinished.Add([self, errorId, writeId, finishedId] {
        self->loader->onError.Remove(*errorId);
        self->loader->onFailedWrite.Remove(*writeId);
        self->loader->onFinished.Remove(*finishedId);
        if (self->onCompleted) self->onCompleted();
    });
    Request(redownload, isStreamingAssets);
}

void Initializer::Request(bool redownload, bool isStreamingAssets) {
    auto data = std::make_shared<Data>();
    data->type = Define::EntryType::Raw;
    data->name = Define::LIST_FILENAME;
    data->size = std::numeric_limits<int32_t>::max();
    data->save = true;
    data->isStreamingAssets = isStreamingAssets;
    data->language = language;
    if (isStreamingAssets) {
        data->state = Data::State::Exists;
    } else if (redownload) {
        data->state = Data::State::NotExists;
    }
    loader->Request(data, [self = shared_from_this(), redownload, isStreamingAssets](const DataPtr& manifest) {
        self->Parse(manifest, redownload, isStreamingAssets);
        Manager::Unload(manifest, false);
    });
}

void Initializer::Fail(const DataPtr& data, Exception::Code code) {
    // It would be read again by the next start that asks for no fresh one.
    if (!data->isStreamingAssets) Manager::RemoveCacheFile(data);
    if (onError) onError(data->name, Exception("", code));
}

void Initializer::Parse(const DataPtr& data, bool redownload, bool isStreamingAssets) {
    if (!data || !data->bytes) return;
    if (!data->bytes->ends_with(std::string(kEnd) + "\n")) return Fail(data, Exception::Code::Parse);
    const std::vector<std::string> lines = LinesOf(*data->bytes);
    if (lines.front() != (isStreamingAssets ? Define::STREAMING_ASSETS_VERSION : Manager::DataVersion())) {
        if (redownload) return Fail(data, Exception::Code::Version);
        return Request(true, false);
    }
    const auto entries = ReadEntries(lines);
    if (!entries) return Fail(data, Exception::Code::Parse);

    Manager::Pack& index = Manager::Index();
    std::vector<DataPtr> added;
    for (const DataPtr& entry : *entries) {
        entry->isStreamingAssets = isStreamingAssets;
        if (isStreamingAssets) entry->state = Data::State::Exists;
        if (AddToIndex(index, entry)) added.push_back(entry);
    }
    // The file numbers its own lines; from here on the numbers are places in the index.
    for (const DataPtr& entry : added) {
        for (int32_t& dependency : entry->dependencies) {
            dependency = index.dataDic.at((*entries)[static_cast<size_t>(dependency)]->name)->index;
        }
    }
}

std::optional<Data> Initializer::ParseLine(const std::string& line) {
    std::vector<std::string> fields = Split(line, '\t');
    fields.resize(std::max<size_t>(fields.size(), 9));
    Data data;
    data.path = "assets/";
    data.name = fields[0];
    if (!Engine::Files::Below("/", data.name)) return std::nullopt;
    data.SetSave(fields[1]);
    if (!fields[2].empty() && !data.SetType(fields[2])) return std::nullopt;
    data.category = fields[3];
    if (!fields[4].empty()) data.tags = Split(fields[4], ',');
    if (!fields[5].empty() && (!ReadNumber(fields[5], data.size) || data.size < 0)) return std::nullopt;
    data.isHashCheck = ReadNumber(Trim(fields[6]), data.hash, 16);
    if (!fields[7].empty()) {
        for (const std::string& number : Split(fields[7], ',')) {
            int32_t dependency = 0;
            ReadNumber(Trim(number), dependency);  // what is no number counts as 0
            data.dependencies.push_back(dependency);
        }
    }
    data.language = Manager::Language();
    if (!fields[8].empty() && !Define::Read(fields[8], data.language)) return std::nullopt;
    return data;
}

}  // namespace ZLKIT::Ab

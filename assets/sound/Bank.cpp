/*
 * Loads the cues of one sheet with their waves into memory. Open builds a reader that hides where
 * the files lie: in the bank, in the wave archive or in the unpacked folder. ReadCues goes through
 * the sheet's entries with it, and SecondsOf works out each length from the Ogg data. A missing
 * wave or a damaged list throws, which Open turns into a log entry and a null bank.
 */
#include "assets/sound/Bank.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>

#include "assets/archive/Archive.h"
#include "engine/assets/Resources.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace ZLKIT::Audio {

namespace {

using Json = nlohmann::json;
using Reader = std::function<std::optional<std::string>(const std::string& file)>;

// Compares only the folder, so the file itself need not be there; Open then goes on with the
// unpacked sounds.
bool IsDelivered(const std::string& path) {
    return std::filesystem::path(path).parent_path() == Engine::Files::ContentFolder() / "sounds";
}

std::shared_ptr<const Ab::Archive> OpenArchive(const std::string& path) {
    auto bytes = path.empty() ? std::nullopt : Engine::Files::ReadWhole(path);
    return bytes ? Ab::Archive::Open(std::move(*bytes)) : nullptr;
}

// Reads little-endian numbers of an Ogg page or a Vorbis header.
uint64_t NumberAt(const std::string& bytes, size_t at, int size) {
    uint64_t value = 0;
    // Goes from the highest byte down: 44 AC 00 00 gives 0x0000AC44, which is 44100. Reading past
    // the end throws, and Open catches it.
    for (int i = size; i-- > 0;) value = value << 8 | static_cast<uint8_t>(bytes.at(at + i));
    return value;
}

// The last page tells how many samples there are, the first one how many sound in a second.
float SecondsOf(const std::string& wave) {
    const size_t last = wave.rfind("OggS"), header = wave.find("\x01vorbis");
    if (last == std::string::npos || header == std::string::npos || last + 14 > wave.size()) return 0;
    // The sample count lies 6 bytes into the page and takes 8, hence the check for 14 above. The
    // rate comes after the 7 bytes of the mark, 4 of the version and 1 of the channel count, which
    // makes 12.
    const uint64_t samples = NumberAt(wave, last + 6, 8), rate = NumberAt(wave, header + 12, 4);
    // 441000 samples at a rate of 44100 give 10 seconds. A rate of 0 gives 0 instead of a division
    // by zero.
    return rate ? static_cast<float>(static_cast<double>(samples) / static_cast<double>(rate)) : 0;
}

std::vector<Cue> ReadCues(const Json& entries, const Reader& read) {
    std::vector<Cue> cues;
    // Many cues share a sound.
    std::map<std::string, std::shared_ptr<const std::string>> waves;
    for (const Json& entry : entries) {
        const std::string file = entry.at("file").get<std::string>() + ".ogg";
        // A reference into the map: the first cue with this file fills the entry, and later ones
        // share its pointer. GetMemoryUsage and CuePlayer tell equal waves by that pointer.
        auto& wave = waves[file];
        if (!wave) {
            auto bytes = read(file);
            if (!bytes) throw std::runtime_error("there is no sound " + file);
            wave = std::make_shared<const std::string>(std::move(*bytes));
        }
        cues.push_back({entry.at("id"), entry.at("name"), entry.value("loop", false), wave, SecondsOf(*wave)});
    }
    return cues;
}

}  // namespace

std::shared_ptr<const Bank> Bank::Open(const std::string& sheet, const std::string& bankPath,
                                       const std::string& wavePath) {
    const auto archive = OpenArchive(bankPath), waves = OpenArchive(wavePath);
    if (!archive && !IsDelivered(bankPath)) return nullptr;
    const Reader read = [&](const std::string& file) {
        // The wave archive plays no part here, even if it could be opened.
        if (!archive) return Engine::Resources::ReadBytes("sounds/" + file);
        auto bytes = archive->Read(file);
        // The bank comes first; the wave archive is asked only for what the bank lacks.
        return bytes || !waves ? bytes : waves->Read(file);
    };
    try {
        const auto text = read("cues.json");
        if (!text) return nullptr;
        auto bank = std::make_shared<Bank>();
        // The list is keyed by sheet in an archive, too. A sheet that is not in it throws here.
        bank->cues_ = ReadCues(Json::parse(*text).at(sheet), read);
        return bank;
    } catch (const std::exception& error) {
        Engine::Log::Fault("The sounds of \"" + sheet + "\" are damaged: " + error.what());
        return nullptr;
    }
}

// The result points into the bank, so it holds only as long as the bank lives. Among equal ids the
// first one wins.
const Cue* Bank::Find(int id) const {
    const auto found = std::find_if(cues_.begin(), cues_.end(), [id](const Cue& cue) { return cue.id == id; });
    return found == cues_.end() ? nullptr : &*found;
}

const Cue* Bank::Find(const std::string& name) const {
    const auto found = std::find_if(cues_.begin(), cues_.end(), [&](const Cue& cue) { return cue.name == name; });
    return found == cues_.end() ? nullptr : &*found;
}

}  // namespace ZLKIT::Audio

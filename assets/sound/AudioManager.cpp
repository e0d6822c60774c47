/*
 * Keeps the table of registered cue sheets by name and counts their holders. AddSheet creates or
 * shares an entry, and the last ReleaseSheet erases it. Nothing can be registered before
 * Initialize has run.
 */
#include "assets/sound/AudioManager.h"

#include <map>
#include <set>

#include "assets/sound/Mixer.h"
#include "engine/frame/Window.h"

namespace ZLKIT::Audio {

namespace {

std::map<std::string, std::shared_ptr<Sheet>> sheets;

}  // namespace

void Manager::Initialize(const Config&) {
    if (_initialized) return;
    RootObject = Engine::SceneObject::Create("Audio");
    // Without a window no device is opened, yet sheets can be registered all the same.
    if (Engine::Window::IsOpen()) Mixer::OpenDevice();
    _initialized = true;
}

uint32_t Manager::GetMemoryUsage() {
    size_t bytes = 0;
    std::set<const std::string*> waves;  // many cues share one
    for (const auto& [name, sheet] : sheets) {
        for (const Cue& cue : sheet->bank->Cues()) {
            // A wave of 1000 bytes under three cues counts 1000, not 3000.
            if (waves.insert(cue.wave.get()).second) bytes += cue.wave->size();
        }
    }
    return static_cast<uint32_t>(bytes);
}

std::shared_ptr<Sheet> Manager::AddSheet(const std::string& name, std::shared_ptr<const Bank> bank) {
    if (!_initialized) return nullptr;
    // The index makes an empty entry for an unknown name, which is erased again below when no bank
    // fills it.
    auto& sheet = sheets[name];
    if (!sheet && bank) sheet = std::make_shared<Sheet>(Sheet{name, std::move(bank)});
    if (!sheet) {
        sheets.erase(name);
        return nullptr;
    }
    ++sheet->holders;
    return sheet;
}

void Manager::ReleaseSheet(const std::shared_ptr<Sheet>& sheet) {
    // The comparison matters after RemoveSheet: a new sheet may bear the name by then, and the old
    // one's last holder must not erase it.
    if (sheet && --sheet->holders == 0 && GetSheet(sheet->name) == sheet) sheets.erase(sheet->name);
}

void Manager::RemoveSheet(const std::string& name) { sheets.erase(name); }

std::shared_ptr<Sheet> Manager::GetSheet(const std::string& name) {
    const auto found = sheets.find(name);
    return found == sheets.end() ? nullptr : found->second;
}

}  // namespace ZLKIT::Audio

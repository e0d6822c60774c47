#include "data/util/IvraCommon.h"

#include <algorithm>
#include <array>

#include "api/event/Event.h"
#include "data/context/Context.h"
#include "data/context/ScreenServices.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/Extensions.h"
#include "data/util/Static.h"
#include "engine/base/Format.h"
#include "engine/base/Parse.h"
#include "engine/base/Settings.h"
#include "engine/base/Utf.h"
#include "engine/frame/Time.h"
#include "engine/ui/Image.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Util {

using Engine::Format;
using Scenes::Setting::PrefsManager;

namespace {

template <size_t N, class E>
std::string NameOf(const std::array<const char*, N>& names, const char* start, E value) {
    const auto index = static_cast<size_t>(value);
    return index >= 1 && index < N ? std::string(start) + names[index] : "";
}

// Changes the alpha until it has reached `end`.
Engine::Routine Fade(Engine::Ref<Engine::Image> image, float alpha, float end, float speed) {
    while (image) {
        const float step = speed * Engine::Time::Delta();
        alpha = end > alpha ? std::min(alpha + step, end) : std::max(alpha - step, end);
        image->SetAlpha(alpha);
        if (alpha == end) co_return;
        co_await Engine::NextFrame{};
    }
}

int32_t ToNumber(const std::string& text) { return Engine::ParseNumber<int32_t>(text).value_or(0); }

size_t CountOf(std::u16string_view text, std::u16string_view what) {
    size_t count = 0;
    for (size_t at = 0; (at = text.find(what, at)) != text.npos; at += what.size()) ++count;
    return count;
}

}  // namespace

void IvraCommon::DeleteBattlePrefs() {
    using Keys = PrefsManager::BattleResume;
    Context::encrypter = nullptr;
    IDataRepository& store = Context::data();
    // "is_multi" is what the hub asks for.
    for (const char* key :
         {Keys::BATTLE_RESUME_VERSION, Keys::ENTRY_DATA, Keys::QUEST_ID, Keys::MULTI_BATTLE, "is_multi"}) {
        Engine::Settings::Delete(key);
    }
    store.resumeData().Initialize();
    Engine::Settings::Delete(Keys::RESUME_DATA);
    Engine::Settings::Delete(Keys::RESULT_DATA);
    store.BattleLogRepository().Clear();
    Engine::Settings::Flush();
}

void IvraCommon::SetCollectionData() {
    using Keys = PrefsManager::Sort;
    ScreenServices::current.rebuildCardIcons(PrefsManager::GetInt(Keys::SortType, Keys::DEFAULT_SORT_TYPE, true));
}

std::string IvraCommon::GetElementTextKey(CardElement elem) {
    static constexpr std::array names{"", "fire", "water", "wood", "light", "dark", "mei", "heaven"};
    return NameOf(names, "common_elements_", elem);
}

std::string IvraCommon::GetSpeciesTextKey(CardRace species) {
    static constexpr std::array names{"", "god", "devil", "hero", "dragon", "beast", "astral", "material"};
    return NameOf(names, "common_species_", species);
}

std::string IvraCommon::GetElementIconName(CardElement elem) {
    return Format("spr_icon_elemental_{0:D2}.png", {static_cast<int32_t>(elem)});
}

std::string IvraCommon::GetSpeciesIconName(CardRace species, TextureSize size) {
    return Format("spr_icon_race{0:D2}_{1}.png", {static_cast<int32_t>(species), size == TextureSize::L ? "l" : "s"});
}

std::string IvraCommon::MakeFormatedStringByNum(int32_t num) {
    return num < 1 ? " 0" : Engine::FormatNumber(num, "# ###");
}

std::string IvraCommon::GroupedNumber(int32_t num) {
    return num < 1000 ? std::to_string(num) : MakeFormatedStringByNum(num);
}

Engine::Routine IvraCommon::StartImageFadeIn(Engine::Ref<Engine::Image> fadeImg, float fadeSpeed) {
    return Fade(std::move(fadeImg), 0, 1, fadeSpeed);
}

Engine::Routine IvraCommon::StartImageFadeOut(Engine::Ref<Engine::Image> fadeImg, float fadeSpeed) {
    return Fade(std::move(fadeImg), 1, 0, fadeSpeed);
}

std::string IvraCommon::FormatText(const std::string& descText, int32_t maxLength) {
    const std::u16string text = Engine::ToUtf16(descText);
    size_t end = 0;
    char16_t closing = 0;  // ends the mark that `end` lies in
    size_t openings = 0, closings = 0;
    for (int32_t visible = 0; end < text.size(); ++end) {
        const char16_t letter = text[end];
        if (closing) {
            if (letter != closing) continue;
            closing = 0;
            ++closings;
        } else if (letter == u'<' || letter == u'[') {
            closing = letter == u'<' ? u'>' : u']';
            ++openings;
        } else if (++visible > maxLength) {
            break;
        }
    }
    const std::u16string_view kept = std::u16string_view(text).substr(0, end);
    openings += CountOf(kept, u"<color=");
    closings += CountOf(kept, u"</color>");
    std::string cut = Engine::ToUtf8(kept);
    for (; closings < openings; ++closings) cut += "</color>";
    return end < text.size() ? cut + "..." : cut;
}

std::string IvraCommon::GetStartTimeText(int64_t startTs) {
    const auto start = DateTimeExtension::FromUnixTime(startTs);
    return ZLKIT::Text::Manager::GetText(
        "event_portal_trial_hold_time", {start.Month(), start.Day(), start.Hour(), Format("{0:D2}", {start.Minute()})});
}

OpenStatus IvraCommon::GetEventOpenStatus(const Http::Event::EventInfo* trialData) {
    if (!trialData) return OpenStatus::NotDefined;
    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    const bool hasBegun = now >= trialData->event_start_ts;
    if (trialData->is_open) {
        const bool isOver = trialData->event_end_ts != 0 && now >= trialData->event_end_ts;
        return hasBegun && !isOver ? OpenStatus::InProgress : OpenStatus::NotDefined;
    }
    if (!hasBegun) return OpenStatus::InProgressUnplayable;
    return trialData->is_library ? OpenStatus::NotDefined : OpenStatus::HasLibrary;
}

std::string IvraCommon::ReplaceNewLine(std::string msg) {
    for (const char* mark : {"<br>", "<BR>", "\\n"}) ReplaceAll(msg, mark, "\n");
    return msg;
}

double IvraCommon::ConvertVersionToNumeric(const std::string& versionString) {
    std::array<std::string, 4> parts;
    size_t count = 0;
    for (size_t begin = 0; count < parts.size() && begin <= versionString.size(); ++count) {
        const size_t end = std::min(versionString.find('.', begin), versionString.size());
        parts[count] = versionString.substr(begin, end - begin);
        begin = end + 1;
    }
    const int32_t version = count < 3 ? 0 : ToNumber(parts[0] + parts[1] + parts[2]);
    return version == 0 ? 0 : version + ToNumber(parts[3]) / 10.0;
}

}  // namespace Ivra::Util

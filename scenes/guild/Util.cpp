#include "scenes/guild/Util.h"

#include <algorithm>

#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/webview_dialog/Scene.h"

namespace Ivra::Scenes::Guild {

using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;

std::string Util::GetPolicyImagePath(int32_t policy) {
    return "spr_guild_icon_policy_" + std::to_string(policy) + ".png";
}

std::string Util::GetPolicyText(int32_t policy) {
    switch (static_cast<GuildPolicyType>(policy)) {
        case GuildPolicyType::BEGINNER:
            return TextTable::GetText("guild_policy_beginner");
        case GuildPolicyType::CHAT:
            return TextTable::GetText("guild_policy_chat");
        case GuildPolicyType::LOOSE:
            return TextTable::GetText("guild_policy_loose");
        case GuildPolicyType::MULTI:
            return TextTable::GetText("guild_policy_multi");
        case GuildPolicyType::SERIOUS:
            return TextTable::GetText("guild_policy_serious");
        default:
            return TextTable::GetText("guild_no_select");
    }
}

std::string Util::GetJoinText(int32_t condition) {
    constexpr const char* kKeys[] = {"guild_no_select", "guild_free", "guild_approval"};
    const auto number = static_cast<size_t>(condition);
    return TextTable::GetText(number < std::size(kKeys) ? kKeys[number] : "");
}

std::string Util::CheckNewLine(std::string text) {
    const auto last = std::unique(text.begin(), text.end(), [](char a, char b) { return a == '\n' && b == '\n'; });
    text.erase(last, text.end());
    return text;
}

bool Util::IsNullString(const std::string& text) {
    constexpr std::string_view kWideSpace = "\u3000";
    for (size_t at = 0; at < text.size();) {
        if (text[at] == ' ' || text[at] == '\n') {
            ++at;
        } else if (text.compare(at, kWideSpace.size(), kWideSpace) == 0) {
            at += kWideSpace.size();
        } else {
            return false;
        }
    }
    return true;
}

bool Util::CheckMarks(const std::string& text) {
    if (text.find_first_of("<>") == text.npos) return true;
    OpenDialog("guild_caution_marks_title", "guild_caution_marks", {}, {}, {Common::Dialog::Button::Cancel()});
    return false;
}

char16_t Util::OnValidate(const std::string&, int, char16_t added) {
    return added >= 0xD800 && added <= 0xDFFF ? char16_t{0} : added;
}

void Util::ShowIcon(Engine::Image* image, int32_t cardId) {
    Ivra::Util::ImageResourceManager::LoadFromAB(Ivra::Util::ItemUtil::GetCharaIconPath(cardId), image);
}

void Util::OpenDialog(const char* title, const char* message, const Engine::FormatArguments& arguments,
                      Common::Dialog::Closed closed, Common::Dialog::Buttons buttons, Common::Dialog::Size size) {
    SceneManager::AddScene("Common.Dialog", std::make_shared<Common::Dialog::Argument>(
                                                TextTable::GetText(title), TextTable::GetText(message, arguments),
                                                std::move(closed), size, std::move(buttons)));
}

void Util::OpenHelp() { Common::WebViewDialog::OpenHelp("help_guild"); }

}  // namespace Ivra::Scenes::Guild

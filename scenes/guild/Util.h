#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "scenes/common/dialog/Model.h"

namespace Ivra {

// What a guild is after.
enum class GuildPolicyType : int32_t { BEGINNER = 1, CHAT, LOOSE, MULTI, SERIOUS, MAX };

}  // namespace Ivra

namespace Ivra::Scenes::Guild {

// What a player is to a guild: `position` of a member, `status` for the player himself.
enum Position : int32_t { Stranger, Applicant, Member, Deputy, Master };

// What all guild screens need: the words and pictures of a guild's settings, a member's icon, plain dialogs, and rules
// for what players type.
class Util {
public:
    static constexpr size_t CacheChatNum = 50;  // messages of the chat that the client keeps

    static std::string GetPolicyImagePath(int32_t policy);
    static std::string GetPolicyText(int32_t policy);
    static std::string GetJoinText(int32_t condition);

    // Without empty lines.
    static std::string CheckNewLine(std::string text);
    // Nothing but spaces and line feeds.
    static bool IsNullString(const std::string& text);
    // Whether the text can stand in a name or comment. The player is told if it can't.
    static bool CheckMarks(const std::string& text);
    // For input fields: half of a letter beyond the basic ones, as most small pictures are, isn't taken. Other screens
    // can't show them.
    static char16_t OnValidate(const std::string& text, int position, char16_t added);

    static void ShowIcon(Engine::Image* image, int32_t cardId);

    // Title and message are keys of the text table.
    static void OpenDialog(const char* title, const char* message, const Engine::FormatArguments& arguments = {},
                           Common::Dialog::Closed closed = {},
                           Common::Dialog::Buttons buttons = {Common::Dialog::Button::Close()},
                           Common::Dialog::Size size = Common::Dialog::Size::Default);
    static void OpenHelp();
};

}  // namespace Ivra::Scenes::Guild

#include <algorithm>

#include "api/base/Rules.h"
#include "api/setting/Setting.h"
#include "api/user/UserCalls.h"
#include "server/rules/Users.h"

// What players tell each other of themselves, and the list of what they own.

using namespace Ivra;

namespace {

Json UserProfile(PlayerCall& call) {
    Player& player = call.player;
    if (const std::string name = call.form.Text("name"); !name.empty())
        player.name = Users::CheckText(name, Rules::kLongestName);
    const int64_t baseId = call.form.Number("base_id");
    if (std::ranges::find(player.cards, baseId, &Http::Card::CardInfo::base_id) != player.cards.end())
        player.leader_chara_id = static_cast<int32_t>(baseId);
    Http::User::UserProfileResponse answer;
    answer.user = Users::Describe(call, player);
    return ToAnswer(answer);
}
ANSWER("UserProfile.do", UserProfile, Seal::None)

Json GetProfile(PlayerCall& call) {
    Http::User::GetProfileResponse answer;
    answer.profile = std::make_shared<Http::User::Profile>();
    answer.profile->name = call.player.name;
    answer.profile->rank = Users::RankOf(call.player.exp);
    answer.profile->main_card_id = call.player.leader_chara_id;
    answer.profile->word_count = static_cast<int32_t>(call.player.words.size());
    return ToAnswer(answer);
}
ANSWER("GetProfile.do", GetProfile, Seal::None)

Json GetUserItemList(PlayerCall& call) {
    Http::Setting::GetUserItemListResponse answer;
    answer.items = Users::Describe(call, call.player)->items;
    return ToAnswer(answer);
}
ANSWER("GetUserItemList.do", GetUserItemList)

}  // namespace

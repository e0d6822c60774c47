#pragma once

#include "api/base/Record.h"
#include "api/card/Card.h"
#include "api/result/Result.h"
#include "api/user/User.h"

namespace Ivra::Http::Amulet {

struct AmuletEquipResponse : Response {
    std::vector<std::shared_ptr<Card::CardInfo>> cards;      // those that changed
    std::vector<std::shared_ptr<Result::RewardItem>> items;  // what the other amulets were exchanged for
    std::shared_ptr<User::UserInfo> user;
    RECORD(AmuletEquipResponse, cards, items, user)
};

// Chooses the amulet that the leader wears from now on. The others that the battle brought are exchanged.
struct AmuletEquipRequest : Call<AmuletEquipRequest, AmuletEquipResponse> {
    static constexpr CallSettings call{.path = "AmuletEquip.do"};
    std::vector<int32_t> amulet_id;  // one: a new one, or that which he wears; 0 for none
    FORM_FIELDS(amulet_id)
};

}  // namespace Ivra::Http::Amulet

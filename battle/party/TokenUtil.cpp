#include "battle/party/TokenUtil.h"

#include <algorithm>

#include "battle/party/PlayerDeck.h"
#include "data/cards/CharaData.h"
#include "data/cards/SkillData.h"

namespace Ivra::Scenes::Battle::Token {

int32_t TokenUtil::GetSkillAffectTokenId(const Common::SkillAffect& affect) {
    return affect.category == Common::SkillCategory::CreateTokenSkill ? affect.word3_val : TokenDefine::INVALID_ID;
}

std::shared_ptr<Common::CharaData> TokenUtil::GetTokenChara(int32_t tokenId) {
    auto card = Common::CardData::GetMaxCard(tokenId);
    return card && card->IsTokenChara() ? std::make_shared<Common::CharaData>(std::move(card)) : nullptr;
}

int32_t TokenUtil::GetTokenNumToWaitAndHand(const PlayerDeck& deck) {
    const auto isToken = [](const auto& chara) { return chara && chara->IsTokenChara(); };
    return static_cast<int32_t>(std::ranges::count_if(deck.WaitCards, isToken) +
                                std::ranges::count_if(deck.HandCards, isToken));
}

bool TokenUtil::CheckSameTokenId(const PlayerDeck& deck, int32_t tokenId) {
    const auto hasId = [tokenId](const auto& chara) { return chara && chara->param->baseId() == tokenId; };
    return std::ranges::any_of(deck.WaitCards, hasId) || std::ranges::any_of(deck.HandCards, hasId);
}

}  // namespace Ivra::Scenes::Battle::Token

#pragma once

#include <cstdint>
#include <memory>

#include "battle/damage/AttackParam.h"

namespace Ivra::Scenes::Common {
struct SkillAffect;
}

namespace Ivra::Scenes::Battle {

class PlayerDeck;

namespace Token {

// Tokens are cards that skills make in the middle of a battle.
class TokenUtil {
public:
    struct TokenDefine {
        static constexpr int32_t INVALID_ID = 0;
        static constexpr int32_t DECK_MAX_TOKEN_NUM = 4;  // in the pile and the hand
        static constexpr const char* TOKEN_DEFAULT_SKILL_EFFECT_PREFAB_NAME = "anim_btl_uniq_token_00";
    };

    // The token that a skill makes; INVALID_ID for none. A token's id is its card's base id.
    static int32_t GetSkillAffectTokenId(const Common::SkillAffect& affect);
    static std::shared_ptr<Common::CharaData> GetTokenChara(int32_t tokenId);  // nullptr when the card is no token
    static int32_t GetTokenNumToWaitAndHand(const PlayerDeck& deck);
    static bool CheckSameTokenId(const PlayerDeck& deck, int32_t tokenId);
};

}  // namespace Token
using Token::TokenUtil;

class AttackTypeExtension {
public:
    static constexpr bool IsSkillType(AttackType type) { return type > AttackType::None && type < AttackType::Attack; }
};

}  // namespace Ivra::Scenes::Battle

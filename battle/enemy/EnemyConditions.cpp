// The conditions that steer an enemy, and what it counts for them.

#include <algorithm>
#include <array>
#include <numeric>

#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyThought.h"
#include "battle/gimmick/WordGimmickController.h"
#include "battle/gimmick/WordGimmickUnit.h"
#include "battle/hand/Word.h"
#include "data/cards/CharaData.h"
#include "engine/base/Utf.h"
#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::Battle {

using Row = Http::Battle::EnemyActionPatternConditionBase;

namespace {

// Each row starts with its plain kana, which DamagedCountCheck uses as the key in wordRowDic, so
// kana_row must name a row by that letter. Voiced and small kana belong to the row of their plain
// form. A letter that stands in no row, such as the long vowel mark, is not counted.
constexpr std::array<std::u16string_view, 11> KANA_MATRIX = {u"あいうえおぁぃぅぇぉ",
                                                             u"かきくけこがぎぐげご",
                                                             u"さしすせそざじずぜぞ",
                                                             u"たちつてとだぢづでどっ",
                                                             u"なにぬねの",
                                                             u"はひふへほばびぶべぼぱぴぷぺぽ",
                                                             u"まみむめも",
                                                             u"やゆよゃゅょ",
                                                             u"らりるれろ",
                                                             u"わを",
                                                             u"ん"};

// Single precision, like the bar above the enemy.
int32_t Percentage(const HitPoint& hp) {
    const float ratio = static_cast<float>(hp.Hp()) / static_cast<float>(hp.MaxHp());
    // The cast cuts the fraction off: 299 of 300 hit points are 99 percent, and 1 of 300 is 0.
    return static_cast<int32_t>(ratio * 100.f);
}

template <class Key>
bool IsCounted(const EnemyThought::Counts<Key>& counts, const Key& key, const Row& row) {
    const auto found = counts.find(key);
    // A key that has not been counted yet is taken as 0 times.
    const int32_t count = found == counts.end() ? 0 : found->second;
    return count >= row.condition_min_count || (row.condition_max_count >= 1 && count <= row.condition_max_count);
}

}  // namespace

// A row with condition_id 0 holds unconditionally. Otherwise all tests must pass, and each passes
// by itself when its fields are unset, so a row restricts only what it fills in.
bool EnemyThought::CheckConditions(const Row& row) const {
    return row.condition_id == 0 || (IsHpInRange(row) && HasGimmicks(row) && IsTurn(row) && HasFallen(row) &&
                                     FacesCards(row) && HasSeenWords(row) && HasSeenAttacks(row));
}

// hp_ref_target picks whose hit points count: 0 or less this enemy, 1 at least one of the others,
// 2 all others that are no bosses, 3 all other bosses. Higher values leave nobody in the list and
// fail. Both ends of the range belong to it.
bool EnemyThought::IsHpInRange(const Row& row) const {
    if (row.hp_min < 0 || row.hp_max < 1) return true;
    const auto isIn = [&](const Enemy* enemy) {
        const int32_t percentage = Percentage(enemy->Hp());
        return percentage >= row.hp_min && percentage <= row.hp_max;
    };
    const Enemy* me = Me();
    if (row.hp_ref_target <= 0) return me && isIn(me);
    std::vector<Enemy*> others = Enemies().AliveEnemies();
    std::erase_if(others, [&](const Enemy* enemy) {
        return enemy == me || row.hp_ref_target > 3 ||
               (row.hp_ref_target > 1 && enemy->IsBoss() != (row.hp_ref_target == 3));
    });
    if (row.hp_ref_target == 1) return std::any_of(others.begin(), others.end(), isIn);
    // all_of is true for an empty list, so without the first test the condition would hold when no
    // such enemy is alive.
    return !others.empty() && std::all_of(others.begin(), others.end(), isIn);
}

bool EnemyThought::HasGimmicks(const Row& row) const {
    return std::all_of(row.gimmick.begin(), row.gimmick.end(), [](const Http::Battle::PatternGimmickType& wanted) {
        if (wanted.type <= 0) return true;
        const auto type = static_cast<GimmickType>(wanted.type);
        ptrdiff_t count;
        // BlockAndCell counts words with a gimmick of whatever kind; the other word gimmicks count
        // only their own type.
        if (type == GimmickType::BlockAndCell || GimmickTypeExtension::IsWordGimmickType(type)) {
            const auto words = Game().Words();
            count = std::count_if(words.begin(), words.end(), [&](const Word* word) {
                if (!word || !word->gimmickUnit || !word->IsGimmick()) return false;
                return type == GimmickType::BlockAndCell || word->gimmickUnit->Controller()->GimmickType() == type;
            });
        } else {
            // Here the count is 1 or 0, however many bombs there are.
            count = !Enemies().GetCurrentExecuteBombs().empty();
        }
        return count >= wanted.min && count <= wanted.max;
    });
}

// With elapsed_turn 3, continuation_flg gives turns 3, 4, 5 and on, repetition gives 3, 6, 9, and
// neither gives turn 3 alone. The first flag wins if both are set. Values below 1 leave early,
// which also keeps the modulo from dividing by zero.
bool EnemyThought::IsTurn(const Row& row) const {
    if (row.elapsed_turn < 1) return true;
    const int32_t turn = Game().ElapsedTurn;
    if (row.continuation_flg) return turn >= row.elapsed_turn;
    return row.repetition ? turn % row.elapsed_turn == 0 : turn == row.elapsed_turn;
}

bool EnemyThought::HasFallen(const Row& row) const {
    int32_t bosses = 0, others = 0;
    for (const Enemy* enemy : Enemies().AllEnemies()) {
        if (!enemy->IsAlive()) ++(enemy->IsBoss() ? bosses : others);
    }
    return bosses >= row.boss_killed && others >= row.normal_killed;
}

// One listed card in one of the decks is enough.
bool EnemyThought::FacesCards(const Row& row) const {
    if (row.take_card_ids.empty()) return true;
    return std::any_of(Game().playerDecks.begin(), Game().playerDecks.end(), [&](const auto& deck) {
        return std::any_of(deck.second.begin(), deck.second.end(), [&](int32_t id) {
            return std::find(row.take_card_ids.begin(), row.take_card_ids.end(), id) != row.take_card_ids.end();
        });
    });
}

// condition_min_count below 1 switches off all word tests, whatever else the row holds. word_count
// is the length of a word, not a number of words.
bool EnemyThought::HasSeenWords(const Row& row) const {
    if (row.condition_min_count < 1) return true;
    return (row.word_count < 0 || IsCounted(wordLengthDic, row.word_count, row)) &&
           (row.initial.empty() || IsCounted(wordInitialDic, row.initial, row)) &&
           (row.theme < 0 || IsCounted(wordThemeDic, row.theme, row)) &&
           (row.particular_word.empty() || IsCounted(wordCertainDic, row.particular_word, row)) &&
           (row.kana_row.empty() || IsCounted(wordRowDic, row.kana_row, row));
}

// The element goes before the skill list, and with neither given all attacks are added up, those
// under skill 0 included. A limit below 1 is no limit: minimum 2 and maximum 0 mean two or more.
bool EnemyThought::HasSeenAttacks(const Row& row) const {
    if (row.attack_min_count < 1 && row.attack_max_count < 1) return true;
    const auto count = [](const Counts<int32_t>& counts, int32_t key) {
        const auto found = counts.find(key);
        return found == counts.end() ? 0 : found->second;
    };
    int32_t attacks = 0;
    if (row.element >= 1) {
        attacks = count(elementCountDic, row.element);
    } else if (!row.skill_ids.empty()) {
        for (const int32_t id : row.skill_ids) attacks += count(skillCountDic, id);
    } else {
        for (const auto& [id, times] : skillCountDic) attacks += times;
    }
    return (row.attack_min_count < 1 || attacks >= row.attack_min_count) &&
           (row.attack_max_count < 1 || attacks <= row.attack_max_count);
}

// Adds the present word and attacker lists to the running tallies that the two HasSeen tests read.
// Nothing is reset here, so a second call with the same lists counts them twice.
void EnemyThought::DamagedCountCheck() {
    for (const auto& word : wordResultList) {
        ++wordLengthDic[word->length];
        // In UTF-16 a kana is one unit, so substr and the loop below work by letter; in UTF-8 they
        // would cut it apart. The keys go back to UTF-8.
        const std::u16string letters = Engine::ToUtf16(word->str());
        if (!letters.empty()) ++wordInitialDic[Engine::ToUtf8(letters.substr(0, 1))];
        for (const WordMaster::Param* homonym : word->homonyms) {
            if (homonym->is_disable != 0) continue;
            // Counted for each homonym: two enabled homonyms with the same theme add 2.
            for (const int32_t theme : homonym->theme_no) ++wordThemeDic[theme];
        }
        ++wordCertainDic[word->str()];
        // Counted by letter, not by word: さくら adds one each to the rows さ, か and ら, and ささ adds
        // two to さ.
        for (const char16_t letter : letters) {
            const auto row = std::find_if(KANA_MATRIX.begin(), KANA_MATRIX.end(),
                                          [&](std::u16string_view kanas) { return kanas.find(letter) != kanas.npos; });
            if (row != KANA_MATRIX.end()) ++wordRowDic[Engine::ToUtf8(row->substr(0, 1))];
        }
    }
    for (const AttackerPtr& attacker : actionCharaList) {
        const auto card = attacker->charaData ? attacker->charaData->param->master() : nullptr;
        // A super skill goes before a normal one; an attack with neither, or without a card, is
        // counted under 0.
        const int32_t skill = !card                               ? 0
                              : !attacker->superSkillWord.empty() ? card->super_skill_id
                              : !attacker->skillWord.empty()      ? card->skill_id
                                                                  : 0;
        ++skillCountDic[skill];
        ++elementCountDic[attacker->element];
    }
}

}  // namespace Ivra::Scenes::Battle

/*
 * Replaces the letters of the row with one of the patterns in the affect's text and covers some of
 * them with units. OnEnemyFirst draws the pattern, while a resumed battle takes the stored index;
 * both then go through LayPattern. The pattern itself says which slots are covered, so no others
 * are looked for.
 */
#include "battle/gimmick/MosaicGimmickController.h"

#include "battle/damage/Surroundings.h"
#include "battle/gimmick/BlockGimmickDamageUnit.h"
#include "battle/gimmick/WordGimmickUnit.h"
#include "battle/hand/Word.h"
#include "data/cards/BattleData.h"
#include "data/store/IDataRepository.h"
#include "data/util/Random.h"
#include "engine/base/Utf.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

using Engine::Routine;

namespace {

constexpr char16_t kHidesNext = u'm', kFree = u'*';

}  // namespace

Routine MosaicGimmickController::OnEnemyFirst() {
    if (EnableTurn > 0) co_return;
    const auto patterns = static_cast<int32_t>(Patterns().size());
    if (patterns > 0) co_await LayPattern(Util::Random::Range(0, patterns));
}

Routine MosaicGimmickController::OnBattleResume() {
    if (EnableTurn <= 0) co_await LayPattern(Game().repository->resumeData().data.mosaicDungeonWordIndex);
}

// Splits the text at commas and drops empty parts, so "ab,,cd" gives two patterns and an empty
// text gives none. A pattern's index counts only the parts that remain.
std::vector<std::u16string> MosaicGimmickController::Patterns() const {
    std::vector<std::u16string> patterns(1);
    for (const char16_t letter : Engine::ToUtf16(GimmickAffect.gimmick_specific_word)) {
        if (letter == u',') {
            patterns.emplace_back();
        } else {
            patterns.back() += letter;
        }
    }
    std::erase(patterns, std::u16string());
    return patterns;
}

// The row shows the pattern's letters; a mark before a letter hides it.
Routine MosaicGimmickController::LayPattern(int32_t patternIndex) {
    IsExecute = true;
    EnableTurn = GimmickAffect.turn;
    // There the row belongs to the question; without it nobody could answer.
    if (Game().BattleData->IsQuiz()) co_return;
    const auto patterns = Patterns();
    if (patternIndex < 0 || patternIndex >= std::ssize(patterns)) co_return;
    // Recorded for OnBattleResume, which has to lay the same pattern again without a draw.
    Game().SetMosaicDungeonWordIndex(patternIndex);
    std::u16string shown;
    std::vector<int32_t> hidden;
    for (const char16_t letter : patterns[patternIndex]) {
        // The mark itself is not shown, so the next letter gets the index shown.size(): "amb*"
        // shows "ab*" and hides slot 1.
        if (letter == kHidesNext) {
            hidden.push_back(static_cast<int32_t>(shown.size()));
        } else {
            shown += letter;
        }
    }
    const bool hasMarks = !hidden.empty();
    // A pattern without marks hides every letter but the free ones: "ab*" hides slots 0 and 1.
    for (size_t slot = 0; !hasMarks && slot < shown.size(); ++slot) {
        if (shown[slot] != kFree) hidden.push_back(static_cast<int32_t>(slot));
    }
    // Nobody sees the letters before they are covered.
    co_await ShootBulletsToUnitPlaces(hidden);
    Game().UpdateDungeonWord(Engine::ToUtf8(shown));
    const auto words = Game().Words();
    // Nothing else can lie below a mosaic.
    for (const int32_t slot : hidden) {
        if (!words[slot]->gimmickUnit) continue;
        static_cast<SlotGimmickController*>(words[slot]->gimmickUnit->Controller())->RemoveFrom(*words[slot]);
    }
    // The count equals the number of candidates, so all are taken and the draw only settles their
    // order. This has to follow the removal above, which passes on the old gimmick's free status
    // for the slot.
    const std::vector<int32_t> places = TakeSlots(hidden, static_cast<int32_t>(hidden.size()));
    CreateUnits(places);
    for (int32_t slot = 0; slot < Game().wordManager->wordLength; ++slot) {
        if (!words[slot]->gimmickUnit) BlockGimmickDamageUnit::Show("Prefabs/Battle/btl_mosaic_wait_obj", *words[slot]);
    }
}

}  // namespace Ivra::Scenes::Battle

/*
 * Fills the result window of a quiz: the number of right answers chooses a tier, which supplies
 * the pictures, the rank and the texts. Create makes the window, and Setup connects the buttons
 * and calls Show if a tier was found. The static instance lets Close work without the pointer that
 * Create returned; Close and the close button both end in OnClosed, which hides the window before
 * it runs the callback.
 */
#include "battle/dialogs/QuizResultView.h"

#include <algorithm>
#include <random>

#include "api/battle/BattleEntry.h"
#include "battle/damage/Surroundings.h"
#include "battle/flow/BattleServices.h"
#include "data/cards/BattleData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/Extensions.h"
#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "widgets/Bone2DSnapshot.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::Quiz::QuizResultView)
VIEW_TEMPLATE("Prefabs/Battle/Quiz/quiz_result", Ivra::Scenes::Battle::Quiz::QuizResultView)

namespace Ivra::Scenes::Battle::Quiz {

using Common::Bone2DSnapshot;
using Util::ReplaceAll;

QuizResultView* QuizResultView::Create(int32_t correctAnswers, std::function<void()> callback) {
    instance = ZLKIT::GUI::Manager::Create<QuizResultView>("Prefabs/Battle/Quiz/quiz_result", nullptr, "Battle");
    instance->Setup(correctAnswers, std::move(callback));
    return instance;
}

// A tier's point is the upper end of its range. With points 10, 5, 5, 3 and 4 right answers, 10
// starts the list, the first 5 replaces it, the second 5 joins, and 3 is skipped as too low;
// chance then picks one of the two fives.
QuizResultView::Tier QuizResultView::ChooseTier(const std::vector<Tier>& tiers, int32_t correctAnswers) {
    std::vector<Tier> reached;
    for (const Tier& tier : tiers) {
        if (tier->point < correctAnswers) continue;
        // A lower point discards what was gathered before, so the entries share one point and
        // comparing with the first is enough. The tiers may therefore come in any order.
        if (!reached.empty() && tier->point < reached.front()->point) reached.clear();
        if (reached.empty() || tier->point == reached.front()->point) reached.push_back(tier);
    }
    // Also keeps the modulo below from dividing by zero.
    if (reached.empty()) return nullptr;
    return reached[std::random_device()() % reached.size()];
}

void QuizResultView::Setup(int32_t correctAnswers, std::function<void()> callback) {
    closed = std::move(callback);
    btnClose->onClick.Add([this] { OnClosed(); });
    btnShare->onClick.Add([this] { OnClickShare(); });
    const Common::BattleData& battle = *Game().BattleData;
    const int32_t questions = battle.quizData->QuizTotalNum;
    txtCorrect->SetText(std::to_string(correctAnswers));
    txtQuestions->SetText(std::to_string(questions));
    // Without a tier the two counts are still shown, but the other texts stay as the prefab has
    // them and the message to share stays empty.
    if (const Tier tier = ChooseTier(battle.QuizResultData, correctAnswers)) Show(*tier, correctAnswers, questions);
}

void QuizResultView::Show(const Http::Battle::QuizResultInfo& tier, int32_t correctAnswers, int32_t questions) {
    if (!tier.file_name.empty()) Util::ImageResourceManager::LoadFromAB(tier.file_name, imgResult);
    // Hidden until the snapshot arrives. It stays hidden when the tier names no card or no texture
    // comes.
    imgChara->SetEnabled(false);
    if (tier.card_id > 0) {
        StartRoutine(Bone2DSnapshot::SnapTextureOnLoad(tier.card_id, Bone2DSnapshot::PosType::BONE,
                                                       [image = imgChara](Engine::TextureAsset texture) {
                                                           if (!texture || !image) return;
                                                           image->SetTexture(std::move(texture));
                                                           image->SetEnabled(true);
                                                       }));
    }
    txtRank->SetText(tier.rank);
    txtSerif->SetText(tier.serif);
    txtCopyright->SetText(tier.copyright);
    tweetMsg = tier.message;
    // The placeholders are filled in a copy, leaving the tier's own text as it is:
    // "{correct}/{question}" with 7 of 10 becomes "7/10".
    ReplaceAll(tweetMsg, "{correct}", std::to_string(correctAnswers));
    ReplaceAll(tweetMsg, "{question}", std::to_string(questions));
    ReplaceAll(tweetMsg, "{rank}", tier.rank);
    isPostImage = tier.post_image;
}

void QuizResultView::OnClickShare() {
    // Taps are ignored while a share is still running, so two never overlap.
    if (!sharing_.IsRunning())
        sharing_ = StartRoutine(BattleServices::current.share(tweetMsg, trsTrimArea, isPostImage));
}

void QuizResultView::OnClosed() {
    gameObject->SetActive(false);
    // Called through a copy, so the function outlives the call even if it replaces closed or
    // destroys this view.
    if (const auto callback = closed) callback();
}

void QuizResultView::Close() {
    if (instance) instance->OnClosed();
}

}  // namespace Ivra::Scenes::Battle::Quiz

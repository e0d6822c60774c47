// Cards that join a deck from outside: the other players' leaders, and tokens.

#include <algorithm>

#include "battle/damage/AbilityController.h"
#include "battle/damage/Player.h"
#include "battle/dialogs/StampWindowView.h"
#include "battle/flow/Control.h"
#include "battle/flow/GameManager.h"
#include "battle/flow/View.h"
#include "battle/hand/CardManager.h"
#include "battle/hand/CardView.h"
#include "battle/party/PlayerDeck.h"
#include "battle/party/PlayerManager.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/BattleResumeData.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "data/util/Random.h"
#include "engine/frame/Time.h"

namespace Ivra::Scenes::Battle {

using Common::GetAbilityFlags;
using Engine::NextFrame;

void PlayerDeck::SetupAssistCards() {
    constexpr size_t kDraws = 50;
    const PlayerManager& party = *GameManager::Instance()->playerManager;
    AssistCards.clear();
    for (int32_t i = 0; i < party.PlayerNum(); ++i) {
        const Player* other = party.GetPlayer(i);
        if (!other || other == owner_ || !other->Deck().leader) continue;
        const CharaDatas cards = other->Deck().AllCards();
        const CharaPtr assist = SetupAssistCard(other->Deck().leader->param, cards, i);
        assist->UpdateDeckConditionTrigger(cards);
        AssistCards.push_back(assist);

        // Drawn anew for each of the others: every device must take as many of the battle's numbers.
        if (party.PlayerNum() > 2) {
            assistCardsDrawArray_.resize(kDraws);
            for (int32_t& entry : assistCardsDrawArray_) entry = Util::Random::RangeInclusive(0, party.PlayerNum() - 2);
        } else {
            assistCardsDrawArray_ = {0};
        }
    }
    assistDrawCount = static_cast<int32_t>(assistCardsDrawArray_.size());
}

PlayerDeck::CharaPtr PlayerDeck::SetupAssistCard(const std::shared_ptr<Common::CardData>& card,
                                                 const CharaDatas& deckCards, int32_t index) {
    const auto assist = std::make_shared<Common::CharaData>(card);
    assist->ownerIndex = index;
    SetAssistParamUpAffects(assist, deckCards);
    return assist;
}

void PlayerDeck::SetupAssistCard(const CharaPtr& chara, const CharaDatas& deckCards) {
    SetAssistParamUpAffects(chara, deckCards);
}

PlayerDeck::CharaPtr PlayerDeck::AssistCard() const {
    if (AssistCards.empty()) return nullptr;
    // Before the first hand is dealt the place lies behind the list.
    const size_t place = static_cast<size_t>(assistDrawCount) % assistCardsDrawArray_.size();
    const auto index = static_cast<size_t>(assistCardsDrawArray_[place]);
    return index < AssistCards.size() ? AssistCards[index] : nullptr;
}

Engine::Routine PlayerDeck::EntryAssistCard(UsedWords usedWordIdList) {
    GameManager& game = *GameManager::Instance();
    CardManager& hand = *game.cardManager;
    const Engine::Ref<CardView> view = hand.AssistCardView();
    if (!view || AssistCards.empty()) co_return;
    view->gameObject->SetActive(true);
    hand.AssistSkillTriggerEnable(true);
    view->ResetBuffVisualAll();

    assistDrawCount = (assistDrawCount + 1) % static_cast<int32_t>(assistCardsDrawArray_.size());
    const CharaPtr card = AssistCard();
    view->SetCharaData(card);
    card->RemoveBadStateAll();
    card->buffList.ClearBuffAffect();
    card->ClearAdditionalAbilityData();

    const auto isUpdated = std::make_shared<bool>(false);
    view->UpdateCharaModel([view, isUpdated](int32_t) {
        *isUpdated = true;
        if (!view) return;
        view->StartAppearanceAnimeAssist();
        view->UpdateAssistCharaIcon();
    });
    game.view->stampWindowView->DrawAssistStamp(card->ownerIndex);
    Util::Context::data().resumeData().SaveData(static_cast<int32_t>(Control::State::Player), usedWordIdList);
    // Whatever else happens to the card on its way, such as a member who leaves, holds nobody up.
    constexpr double kLongestEntry = 3;
    const double start = Engine::Time::Now();
    while (view->IsShown() && (!*isUpdated || !hand.AssistAppearanceAnimeEnd()) &&
           Engine::Time::Now() - start < kLongestEntry) {
        co_await NextFrame{};
    }

    if (!game.BattleData->IsLive()) {
        AbilityController::TriggerAbilityCheck(card->GetReleasedAbilities(GetAbilityFlags::LimitBonus), *card);
    }
}

const PlayerDeck* PlayerDeck::HomeDeckOf(const Common::CharaData& guest) const {
    const Player* player =
        guest.IsAssistChara() ? GameManager::Instance()->playerManager->GetPlayer(guest.ownerIndex) : owner_.Get();
    return player && player->HasDeck() ? &player->Deck() : nullptr;
}

void PlayerDeck::SetupTokenCard(const CharaPtr& tokenChara, int32_t ownerIndex) {
    if (!tokenChara) return;
    WaitCards.push_back(tokenChara);
    TokenCards.push_back(tokenChara);
    tokenChara->ownerIndex = ownerIndex;

    if (const PlayerDeck* home = HomeDeckOf(*tokenChara)) {
        const CharaDatas cards = home->AllCards();
        SetTargetParamUpAffects(home->leader, cards, tokenChara);
        SetTargetWaveUpAffects(home->leader, cards, GameManager::Instance()->CurrentWave - 1, tokenChara);
    }
    ShuffleNowDeck();
    StartRoutine(LoadTokenCardIcon(tokenChara));
}

Engine::Routine PlayerDeck::LoadTokenCardIcon(CharaPtr tokenChara) {
    Util::ImageResourceManager::LoadAbData(Util::Ab::Manager::GetData(IconNames(*tokenChara)));
    co_await NextFrame{};
}

std::vector<std::string> PlayerDeck::IconNames(const Common::CharaData& chara) {
    return {Util::ItemUtil::GetCharaIconPath(chara.modelId()), Util::ItemUtil::GetSkillIconPath(chara.skill().get()),
            Util::ItemUtil::GetSkillIconPath(chara.superSkill().get())};
}

}  // namespace Ivra::Scenes::Battle

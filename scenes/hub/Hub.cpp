#include "scenes/hub/Hub.h"

#include "api/map/Map.h"
#include "api/master/Quest.h"
#include "data/cards/BattleData.h"
#include "data/cards/BgSetData.h"
#include "data/cards/CardData.h"
#include "data/cards/EquipData.h"
#include "data/cards/QuestData.h"
#include "data/cards/WaveData.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/requests/Connect.h"

namespace Ivra::Scenes::Connection {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::IDataRepository;

void View::ShowPlayer(const IDataRepository& store) {
    if (!store.user) return;
    txtName->SetText(store.user->name.empty() ? Context::UserName() : store.user->name);
    txtRank->SetText(TextTable::GetText("hub_rank", {store.user->rank}));
    if (const auto& stamina = store.user->ap_info) {
        stamina->Recover(ZLKIT::Common::Time::Manager::clientTime());
        txtStamina->SetText(std::to_string(stamina->ap) + " / " + std::to_string(stamina->ap_max));
        gaugeStamina->SetFillAmount(
            stamina->ap_max > 0 ? static_cast<float>(stamina->ap) / static_cast<float>(stamina->ap_max) : 0);
    }
    const auto deck = store.selectedUserDeck();
    const auto leader = deck && !deck->cards.empty() ? deck->cards.front() : nullptr;
    imgLeader->gameObject->SetActive(leader != nullptr);
    if (leader) imgLeader->SetTexture(Engine::Resources::LoadTexture("chara/" + std::to_string(leader->modelId())));
}

void View::ShowQuest(const Common::QuestData& quest) {
    txtQuestName->SetText(quest.master->quest_name);
    txtQuestDesc->SetText(quest.master->quest_desc);
    txtQuestCost->SetText(TextTable::GetText("hub_quest_cost", {quest.master->ap}));
}

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnStart() {
    if (view_) return;
    repository = &Context::data();
    view_ = ZLKIT::GUI::Manager::Create<View>("Prefabs/Connection/connection", nullptr, "Connection");
    view_->contents->SetActive(false);
    view_->btnPlay->onClick = [this] { OnClickPlay(); };
    mode_->set(State::MapDataUpdate);
}

void Control::MapDataUpdate_Init() { RequestMap(); }

void Control::RequestMap() {
    const bool isLogin = !repository->hasUserCards() || repository->allUserDecks().empty();
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t code, const std::string&) {
        if (!self) return;
        if (!answer) {
            // The player has read why. Without these data there is nothing to play with.
            if (code > 0) self->RequestMap();
            return;
        }
        IDataRepository& store = *self->repository;
        store.requestInformation.erase(IDataRepository::REQUEST::MAP_REQUEST);
        store.UpdateUser(answer->usr);
        store.UpdateAreaData(answer->area_list);
        store.UpdateStageData(answer->stage_list);
        if (!answer->cards.empty()) {
            store.requestInformation.erase(IDataRepository::REQUEST::CARD_REQUEST);
            store.UpdateUserCardDataList(answer->cards);
        }
        if (!answer->decks.empty()) store.UpdateDeckData(answer->decks);
        self->RequestCardAndDeck();
    };
    IVKT::Common::Connect::Request(Http::Map::MapRequest::Create(0, 0, isLogin), answered, true);
}

void Control::RequestCardAndDeck() {
    const auto next = [self = Engine::Ref<Control>(this)](const auto& answer) {
        if (self && answer) self->RequestCardAndDeck();
    };
    if (!repository->hasUserCards()) {
        Common::Connect::RequestCard(0, next, true);
    } else if (repository->allUserDecks().empty()) {
        Common::Connect::RequestDeck(0, next, true);
    } else {
        mode_->set(State::Restart);
    }
}

void Control::MapEvent_Init() {
    Forget();
    view_->contents->SetActive(true);
    view_->ShowPlayer(*repository);
    if (const auto quest = repository->GetQuestData(FirstQuest)) view_->ShowQuest(*quest);
}

void Control::OnClickPlay() {
    const auto quest = repository->GetQuestData(FirstQuest);
    if (!quest) return;
    view_->btnPlay->EnableButton(false);
    repository->selectedBattleQuestId = FirstQuest;
    repository->selectedBattleData = std::make_shared<Common::BattleData>(quest);
    if (!repository->SelectUserDeck(repository->selectedDeckNo()))
        repository->SetSelectedDeckNo(repository->allUserDecks().front()->deckNo);
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
        if (!self) return;
        if (answer) {
            self->EnterBattle();
        } else {
            self->view_->btnPlay->EnableButton(true);
        }
    };
    Common::Connect::RequestBattleEntry({.quest_id = FirstQuest, .deck_no = repository->selectedDeckNo()}, answered);
}

void Control::EnterBattle() {
    BattleAssetDownload([] { IVKT::Scene::SceneBase::ChangeSceneTransition("Battle", nullptr, nullptr, {}, true); });
}

void Control::BattleAssetDownload(std::function<void()> callback) const {
    std::vector<std::string> names;
    const auto add = [&names](const std::vector<std::string>& more) {
        names.insert(names.end(), more.begin(), more.end());
    };
    const Common::QuestData& quest = *repository->selectedBattleData->questData;
    if (const auto deck = repository->selectedUserDeck()) {
        const auto equipment = deck->equipId > 0 ? repository->GetEquipItemData(deck->equipId) : nullptr;
        if (equipment) add(equipment->GetUseAssetPathList());
        for (const auto& card : deck->cards) {
            if (card) add(card->GetUseAssetPathList(false));
        }
    }
    for (const auto& wave : repository->GetWaveDataByQuestId(quest.master->quest_id)) add(wave->GetUseAssetPathList());
    add(Common::BgSetData::GetUseAssetPathList(quest, repository->GetBgSetData().get()));
    Util::SceneResourceContainer::DownloadNotExistAsset(names, std::move(callback));
}

void Scene::OnBackScene() { Context::ApplicationQuit({}); }

}  // namespace Ivra::Scenes::Connection

REGISTER_COMPONENT(Ivra::Scenes::Connection::View)
VIEW_TEMPLATE("Prefabs/Connection/connection", Ivra::Scenes::Connection::View)
REGISTER_SCENE(Ivra::Scenes::Connection)

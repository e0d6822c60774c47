/*
 * Fills the data store for the first quest from stored answers. EntryFirstQuest chains four steps,
 * each handed the next as its task: user, cards, deck, then battle entry. Each step reads one
 * text, writes its content into the shared repository and goes on. The caller's own task comes
 * last, when the battle data is in place.
 */
#include "data/entry/TrialManager.h"

#include <memory>
#include <string>

#include "api/battle/BattleEntry.h"
#include "api/card/DeckCalls.h"
#include "api/map/Map.h"
#include "data/cards/BattleData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Trial::TrialManager)

namespace Ivra::Scenes::Trial {

using Util::Context;
using REQUEST = Util::IDataRepository::REQUEST;

namespace {

constexpr const char* dummyJsonPath = "TrialJSON/";
constexpr int32_t kFirstQuest = 100000101;

// The name is put behind the folder: "deck" is read from "TrialJSON/deck". A missing text is
// reported and then read as "{}", so that the parser still gets an object.
template <class Answer>
std::shared_ptr<Answer> ReadStored(const std::string& name) {
    const auto text = Engine::Resources::LoadText(dummyJsonPath + name);
    if (!text) Engine::Log::Fault("There is no stored answer \"" + name + "\"");
    return Http::ReadAnswer<Answer>(text ? *text : "{}");
}

void Continue(const TrialManager::Task& nextTask) {
    if (nextTask) nextTask();
}

}  // namespace

// Uses the instance straight after adding the component, so it relies on the singleton being
// registered by then.
TrialManager& TrialManager::instance() {
    if (!Exists()) Engine::SceneObject::Create("TrialManager")->AddComponent<TrialManager>();
    return *Instance();
}

void TrialManager::EntryFirstQuest(Task nextTask) {
    // Has to come before the first step, since every step writes through this pointer without
    // testing it.
    repository = &Context::data();
    RequestMap([this, nextTask = std::move(nextTask)] {
        // Each lambda holds its own copy of the task, so a step that overrides these virtual
        // methods may keep it and go on later. The battle entry must stay behind the user, whose
        // ap_info it changes.
        RequestCardData([this, nextTask] { RequestDeckData([this, nextTask] { RequestBattleEntry(nextTask); }); });
    });
}

void TrialManager::RequestMap(const Task& nextTask) {
    const auto answer = ReadStored<Http::Map::MapResponse>("user");
    repository->requestInformation.erase(REQUEST::MAP_REQUEST);
    repository->UpdateUser(answer->usr);
    // An answer without a user leaves the name as it was.
    if (answer->usr) Context::SetUserName(answer->usr->name);
    Continue(nextTask);
}

void TrialManager::RequestCardData(const Task& nextTask) {
    const auto answer = ReadStored<Http::Card::SelectCardResponse>("card");
    repository->requestInformation.erase(REQUEST::CARD_REQUEST);
    repository->UpdateUserCardDataList(answer->cards);
    Continue(nextTask);
}

void TrialManager::RequestDeckData(const Task& nextTask) {
    repository->UpdateDeckData(ReadStored<Http::Card::SelectDeckResponse>("deck")->decks);
    Continue(nextTask);
}

void TrialManager::RequestBattleEntry(const Task& nextTask) {
    const auto answer = ReadStored<Http::Battle::BattleEntryResponse>("BattleEntry");
    // Sets again the mark that RequestMap took away at the start of the chain.
    repository->requestInformation.insert(REQUEST::MAP_REQUEST);
    // Made anew on each run, from the quest first; the items of the answer are then put into it.
    repository->selectedBattleData = std::make_shared<Common::BattleData>(repository->GetQuestData(kFirstQuest));
    repository->selectedBattleData->items = answer->items;
    if (answer->ap_info && repository->user) repository->user->ap_info = answer->ap_info;
    Continue(nextTask);
}

}  // namespace Ivra::Scenes::Trial

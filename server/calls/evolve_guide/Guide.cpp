#include <algorithm>
#include <map>

#include "api/base/Game.h"
#include "api/card/EvolveNavi.h"
#include "framework/net/http/ResCode.h"
#include "server/calls/exchange/Barter.h"
#include "server/calls/home/Part.h"
#include "server/rules/Cards.h"
#include "server/rules/Evolutions.h"
#include "server/rules/Quests.h"
#include "server/rules/Trials.h"

// The guide to evolution: what the player's cards lack, and where it can be found.

using namespace Ivra;
using namespace Http::Card;
using Kind = Server::Define::Game;

namespace {

using PlacePtr = std::shared_ptr<EvolveMaterialPlace>;

int32_t TypeOf(PlayerCall& call, const Quests::QuestBase& quest, const Trials::EventBase* event) {
    const bool isReached =
        Quests::IsReached(call.world, call.player, quest) && !Quests::LockOf(call.world, call.player, quest);
    if (isReached && (!event || Trials::Describe(call, *event)->is_open)) return Kind::EVOLVE_MATERIAL_PLACE_TYPE_QUEST;
    const auto library = event ? Trials::Library(call.world) : std::vector<const Trials::EventBase*>();
    return std::ranges::find(library, event) != library.end() ? Kind::EVOLVE_MATERIAL_PLACE_TYPE_LIBRARY
                                                              : Kind::EVOLVE_MATERIAL_PLACE_TYPE_CLOSE;
}

// The open ones first. `events` gets the trials among them.
std::vector<PlacePtr> PlacesOf(PlayerCall& call, const CardBase& character,
                               std::vector<std::shared_ptr<Http::Event::EventInfo>>& events) {
    std::vector<PlacePtr> places;
    for (const auto& quest : call.world.Table<Quests::QuestBase>("quests")) {
        if (!Quests::CanBring(call.world, quest, character)) continue;
        const auto* const event = call.world.Find("events", &Trials::EventBase::event_id, quest.event_id);
        places.push_back(std::make_shared<EvolveMaterialPlace>());
        places.back()->id = quest.quest_id;
        places.back()->type = TypeOf(call, quest, event);
        const auto isSame = [&quest](const auto& known) { return known->event_id == quest.event_id; };
        if (event && std::ranges::none_of(events, isSame)) events.push_back(Trials::Describe(call, *event));
    }
    for (const auto* shop : Barter::ShopsWith(call, character)) {
        places.push_back(std::make_shared<EvolveMaterialPlace>());
        places.back()->type = Kind::EVOLVE_MATERIAL_PLACE_TYPE_CHANGE;
        places.back()->shop = Barter::Describe(call, *shop);
    }
    std::ranges::stable_sort(places, {}, &EvolveMaterialPlace::type);
    return places;
}

bool HasOpenQuest(PlayerCall& call, int32_t material) {
    std::vector<std::shared_ptr<Http::Event::EventInfo>> events;
    const auto places = PlacesOf(call, *call.world.Card(material), events);
    return !places.empty() && places.front()->type == Kind::EVOLVE_MATERIAL_PLACE_TYPE_QUEST;
}

std::shared_ptr<EvolveMaterial> Describe(PlayerCall& call, int32_t material, int32_t luck) {
    const CardInfo* const own = Cards::FindCharacter(call.world, call.player, material);
    auto state = std::make_shared<EvolveMaterial>(EvolveMaterial{material, 0, own ? own->luk : 0, luck});
    if (!own || own->luk < luck) {
        state->type = HasOpenQuest(call, material) ? Kind::EVOLVE_MATERIAL_STATE_TYPE_TRY
                                                   : Kind::EVOLVE_MATERIAL_STATE_TYPE_GUIDE;
    } else if (own->base_id < material) {
        state->type = Kind::EVOLVE_MATERIAL_STATE_TYPE_EVOLVE;
    }
    return state;
}

std::vector<std::shared_ptr<EvolveMaterial>> MaterialsOf(PlayerCall& call, const EvolveBase& evolution) {
    std::vector<std::shared_ptr<EvolveMaterial>> materials;
    for (size_t i = 0; i < evolution.material_ids.size(); ++i) {
        const int32_t luck = i < evolution.material_luks.size() ? evolution.material_luks[i] : 0;
        if (evolution.material_ids[i] > 0) materials.push_back(Describe(call, evolution.material_ids[i], luck));
    }
    return materials;
}

std::shared_ptr<Http::User::NoticeDetail> Badge(size_t count) {
    auto notice = std::make_shared<Http::User::NoticeDetail>();
    notice->notice_num = static_cast<int32_t>(count);
    return notice;
}

Json EvolveNavi(PlayerCall& call) {
    EvolveNaviResponse answer;
    std::vector<int64_t> ready;
    std::map<int32_t, bool> hasQuest;  // by the materials
    for (const CardInfo& card : call.player.cards) {
        auto state = Evolutions::Describe(call.world, call.player, card);
        if (!state) continue;
        if (!state->less_material && !state->less_material_evolve) {
            (state->less_level_max ? answer.evolve_bringup_cards : answer.evolve_cards)
                .push_back(std::make_shared<EvolveNaviCard>(*state));
            if (!state->less_level_max) ready.push_back(card.card_id);
            continue;
        }
        for (const int32_t material : Evolutions::From(call.world, card.base_id)->material_ids) {
            if (material < 1) continue;
            if (!hasQuest.contains(material)) hasQuest[material] = HasOpenQuest(call, material);
            state->is_open_drop_stage |= hasQuest[material];
        }
        answer.evolve_less_cards.push_back(std::make_shared<EvolveNaviCard>(*state));
    }
    Evolutions::NoteSeen(call, std::move(ready));
    answer.evolve_bringup_notice = Badge(answer.evolve_bringup_cards.size());
    answer.evolve_notice = Badge(answer.evolve_cards.size());
    return ToAnswer(answer);
}
ANSWER("EvolveNavi.do", EvolveNavi)

void TellEvolutions(PlayerCall& call, HomeAnswer& answer) { answer.notice_evolve_box = Evolutions::Notice(call); }
HOME_PART(TellEvolutions)

Json EvolveMaterialList(PlayerCall& call) {
    const int64_t id = call.form.Number("base_id");
    const auto* const evolution = Evolutions::From(call.world, static_cast<int32_t>(id));
    if (!evolution || std::ranges::find(call.player.cards, id, &CardInfo::base_id) == call.player.cards.end())
        throw Refusal{CommonResCode::ILLEGAL_ARGUMENT, ""};
    EvolveMaterialListResponse answer;
    answer.materials = MaterialsOf(call, *evolution);
    return ToAnswer(answer);
}
ANSWER("EvolveMaterialList.do", EvolveMaterialList)

Json EvolveMaterialPlaceList(PlayerCall& call) {
    const CardBase* const material = call.world.Card(call.form.Number("base_id"));
    if (!material) throw Refusal{CommonResCode::ILLEGAL_ARGUMENT, ""};
    EvolveMaterialPlaceListResponse answer;
    answer.em_place_list = PlacesOf(call, *material, answer.event_list);
    return ToAnswer(answer);
}
ANSWER("EvolveMaterialPlaceList.do", EvolveMaterialPlaceList)

}  // namespace

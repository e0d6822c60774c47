// What players wait for when a battle begins: the characters of a full deck, made from the sample world's master
// tables.

#include <benchmark/benchmark.h>

#include <fstream>
#include <iterator>
#include <string>
#include <vector>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/master/Tables.h"
#include "data/cards/CharaData.h"
#include "data/cards/SkillData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/MasterTables.h"

using namespace Ivra;
using namespace Ivra::Scenes::Common;

namespace {

// Times three pieces of work on one deck: making its characters, applying the bonuses that they
// give each other, and copying the rows behind its cards. Store reads the JSON tables into the
// shared store at its first call, and Deck picks its cards from there at its own first call; both
// keep their result for the rest of the process. MakeCharacters builds new characters from that
// deck at each call, so the first two benchmarks start from the same cards.
constexpr size_t kDeckSize = 12;

Util::IDataRepository& LoadStore() {
    Util::IDataRepository& store = Util::Context::data();
    for (const Http::MasterTable& table : Http::MasterTables()) {
        std::ifstream file(std::string(SOURCE_DIR "/content/master/") + table.key + ".json");
        const std::string json{std::istreambuf_iterator<char>(file), {}};
        // A file that can't be opened reads as an empty string, and its table is then left as it
        // is in the store.
        if (!json.empty()) Util::LoadMasterTable(store, table.key, json);
    }
    return store;
}

Util::IDataRepository& Store() {
    static Util::IDataRepository& store = LoadStore();
    return store;
}

// The strongest cards that there are: evolved, with all their limit bonuses.
const std::vector<std::shared_ptr<CardData>>& Deck() {
    static const std::vector<std::shared_ptr<CardData>> deck = [] {
        std::vector<std::shared_ptr<CardData>> cards;
        for (const auto& [id, row] : Store().CardBaseDataList()) {
            // Takes the first cards in the table's order that fit. If fewer than twelve do, the
            // deck is smaller, which is why CharactersOfADeck reports the number of cards beside
            // its time.
            if (cards.size() < kDeckSize && row->rarity >= 5 && row->super_skill_id != 0) {
                cards.push_back(CardData::GetMaxCard(id));
            }
        }
        return cards;
    }();
    return deck;
}

CharaDatas MakeCharacters() {
    CharaDatas characters;
    for (const auto& card : Deck()) {
        // Each character gets a CardData object of its own, built from the individual and the
        // master row of the deck's card, so the objects kept in Deck are not handed out
        // themselves.
        characters.push_back(
            std::make_shared<CharaData>(std::make_shared<CardData>(card->individual, card->BaseMaster)));
    }
    return characters;
}

void CharactersOfADeck(benchmark::State& state) {
    // The characters are dropped at the end of each round, so the time covers their destruction
    // too.
    for (auto _ : state) benchmark::DoNotOptimize(MakeCharacters());
    state.counters["cards"] = static_cast<double>(Deck().size());
}
BENCHMARK(CharactersOfADeck)->Unit(benchmark::kMicrosecond);

// What all cards give to each other, as at the beginning of a battle.
void BonusesOfADeck(benchmark::State& state) {
    // Made before the loop, so that only the bonuses are timed; each round works on these same
    // characters again.
    const CharaDatas deck = MakeCharacters();
    for (auto _ : state) {
        AbilityAffects forAll;
        // Two passes are needed: the effects for all friends must be gathered from the whole deck
        // before the first character can receive them.
        for (const auto& chara : deck) {
            for (auto& affect :
                 chara->GetReleasedAbilityAffects(GetAbilityFlags::LimitBonus | GetAbilityFlags::Amulet)) {
                if (affect->target == AffectTarget::FriendAll && AbilityTypeExtension::IsParamUpType(affect->type)) {
                    // The list that was returned belongs to this loop alone, so its entries can be
                    // moved out instead of copied.
                    forAll.push_back(std::move(affect));
                }
            }
        }
        for (const auto& chara : deck) {
            // The first card is the leader. TotalAtk is asked last, after the leader's, the
            // character's own and the others' bonuses have been applied.
            CharaData::SetLeaderAbilityStatusUp(deck[0].get(), *chara, deck);
            CharaData::SetAbilityStatusUp(*chara, deck);
            CharaData::SetOthersAbilityStatusUp(*chara, deck, forAll);
            benchmark::DoNotOptimize(chara->TotalAtk());
        }
    }
}
BENCHMARK(BonusesOfADeck)->Unit(benchmark::kMicrosecond);

// The plain way: each character has copies of all its rows.
void CopiesOfTheRows(benchmark::State& state) {
    Util::IDataRepository& store = Store();
    for (auto _ : state) {
        for (const auto& card : Deck()) {
            const Http::Card::CardBase row = *card->BaseMaster;
            std::vector<SkillData> skills;
            for (const int32_t id : {row.skill_id, row.super_skill_id}) {
                // An id without a skill gives null and is passed over, so a card may add fewer
                // than two skills.
                if (const auto skill = store.GetSkillData(id)) skills.push_back(*skill);
            }
            std::vector<AbilityAffect> affects;
            for (const int32_t id : row.abilities) {
                const auto ability = store.GetAbilityData(id);
                for (const auto& affect : ability->AllAffect) affects.push_back(*affect);
            }
            // Without these two calls the compiler could drop copies that nobody reads.
            benchmark::DoNotOptimize(skills);
            benchmark::DoNotOptimize(affects);
        }
    }
}
BENCHMARK(CopiesOfTheRows)->Unit(benchmark::kMicrosecond);

}  // namespace

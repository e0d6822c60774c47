// Takes pictures of the battle in all its states, for people to judge:
//
//     battle_pictures FOLDER [NAME...]
//
// Without names it takes all; a wrong name prints them.

#include <array>
#include <cmath>
#include <filesystem>
#include <iostream>
#include <map>
#include <string>
#include <vector>

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/dialogs/BattlePopups.h"
#include "battle/enemy/Enemy.h"
#include "battle/flow/GameManager.h"
#include "battle/flow/View.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/party/PlayerDeck.h"
#include "battle/view/BattleCameraController.h"
#include "battle/view/BattleCutinView.h"
#include "battle/view/BattleEquipWindow.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/BattleStageView.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/MasterTables.h"
#include "devtools/gallery/PackedBundles.h"
#include "engine/assets/Resources.h"
#include "engine/frame/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/text/TextManager.h"
#include "multiplay/session/MultiplayManager.h"
#include "tests/battle/flow/BattleTable.h"
#include "tests/battle/flow/Equipment.h"

namespace Ivra::Scenes::Battle {
namespace {

// The wave rows that several series write carry 100000101 as their quest_id. kQuest has to stay
// the same number, or those rows would belong to another quest than the one that Begin starts.
constexpr int32_t kQuest = 100000101, kQuestWithField = 110101001, kLiveQuest = 200000901;
const std::vector<int32_t> kGrownUps = {2020001, 2020002, 2020003, 2020004, 2020005, 2020006,
                                        2020007, 2020008, 2020009, 2020010, 2020011, 2020012};

// Plays battles and takes pictures of them; each of its public functions is one series.
class Photographer {
public:
    // Runs once for each series, as main makes a new Photographer for every name. Both members are
    // built before this body starts, so table_ exists before the bundles are installed. The texts
    // and the sprites are loaded through Resources after InstallPackedBundles. The two qualities
    // are static and outlive a Photographer, so they are set anew here whatever the series before
    // left in them.
    explicit Photographer(std::filesystem::path folder) : folder_(std::move(folder)) {
        std::filesystem::create_directories(folder_);
        InstallPackedBundles();
        if (const auto texts = Engine::Resources::LoadText("ab")) ZLKIT::Text::Manager::SetJson(*texts);
        Util::Context::EffectQuality = EffectQuality::High;
        Util::Context::StageQuality = StageQuality::High;
        ShowElementsInTexts();
    }

    // One battle for each skill. Two things show what the skill laid: a picture at the first
    // input, and four more at steps of 0.7 seconds once cards lie beside it. Skill 71 gives
    // row_71_laid and row_71_words_100 to row_71_words_103.
    void WhatLiesOnTheRow() {
        for (const int skill : {71, 72, 73, 101, 102, 103, 104, 105, 106, 107, 111, 112, 113, 114, 121, 122, 123}) {
            // The pattern goes into the table before Begin, as in the other series that change
            // enemies, waves or abilities: what is written has to be there when the battle is set
            // up.
            LetEnemiesUse(skill);
            table_.Begin(kQuest, 1);
            table_.RunToInput();
            const std::string name = "row_" + std::to_string(skill);
            TakePicture(name + "_laid");
            PlaceCards();
            Film(name + "_words", 4, 0.7);
            table_.Kill();
        }
    }

    // A row of each bad state, and who says something at length while he brings it about.
    void WhatCardsSuffer() {
        for (const int skill : {41, 42, 43, 44, 45, 46, 47, 48, 49, 50}) {
            // The 0 ends up in skill_speak and points at the one entry of "messages" below. The
            // other series leave it at -1.
            LetEnemiesUse(skill, 0);
            // LetEnemiesUse writes a row for pattern 1 alone, and here it is enemy 10011 who names
            // it. Enemy 10012 names pattern 2 and has turn 9 instead of 2, so the skill and the
            // speech come from the first enemy.
            Util::LoadMasterTable(Util::Context::data(), "enemies", R"([
                {"base_id": 10011, "card_id": 3000001, "hp": 40000, "atk": 30, "turn": 2, "action_condition": [{"pattern_id": 1}],
                 "messages": ["みじかいことばは、\nひらりとかわしますよ。"]},
                {"base_id": 10012, "card_id": 3000002, "hp": 40000, "atk": 30, "turn": 9, "action_condition": [{"pattern_id": 2}]}])");
            const std::string name = "state_" + std::to_string(skill);
            table_.Begin(kQuest, 1);
            // IsAliveEnemies has to be asked first: while no enemy stands there, front() would
            // reach into an empty list. The half second after this lets the speech come up before
            // its picture is taken.
            table_.RunUntil([] { return Enemies().IsAliveEnemies() && Enemies().AliveEnemies().front()->IsSpeaking; });
            Wait(0.5);
            TakePicture(name + "_speech");
            table_.RunToInput();
            Wait(1.5);
            TakePicture(name + "_hand");
            PlaceCards();
            // 40 pictures at 0.4 seconds follow the turn for 16 seconds.
            Film(name + "_turn", 40, 0.4);
            table_.Kill();
        }
    }

    // What they do to themselves, beside a weak point that all may see. They heal once they have been hurt.
    void WhatEnemiesDo() {
        for (const int skill : {23, 32, 72, 83, 84}) {
            LetEnemiesUse(skill);
            Util::LoadMasterTable(Util::Context::data(), "enemies", R"([
                {"base_id": 10011, "card_id": 3000001, "hp": 4000, "atk": 30, "turn": 2, "fix_def": 20, "action_condition": [{"pattern_id": 1}],
                 "ability_condition": [{"ability_id": 3}]},
                {"base_id": 10012, "card_id": 3000002, "hp": 4000, "atk": 30, "turn": 2, "action_condition": [{"pattern_id": 1}]},
                {"base_id": 10013, "card_id": 3000011, "hp": 4000, "atk": 30, "turn": 2, "action_condition": [{"pattern_id": 1}]}])");
            // The skill decides in which turn to look. For 23, the healing, turn is 2: PlaceCards
            // first lays cards in turn 1 so that the enemies get hurt, then the wait lasts until
            // TotalElapsedTurn is 2. For 32, 72, 83 and 84 turn is 1, no card is laid, and filming
            // starts as soon as the counter shows 1.
            const int32_t turn = skill == 23 ? 2 : 1;
            table_.Begin(kQuest, 1);
            if (turn == 2) PlaceCards();
            table_.RunUntil([turn] { return Game().TotalElapsedTurn == turn; });
            Film("enemy_" + std::to_string(skill), 22, 0.3);
            table_.Kill();
        }
    }

    // Enemies hurt less for a while: the shield before them shows with each blow.
    void ShieldedEnemies() {
        // The first PlaceCards brings the enemies to their turn, in which they use skill 32.
        // RunToInput waits for the player's next turn, and the second PlaceCards brings the blows
        // that the film is about. 60 pictures at 0.1 seconds are dense enough for something that
        // shows briefly with each blow.
        LetEnemiesUse(32);
        table_.Begin(kQuest, 1);
        PlaceCards();
        table_.RunToInput();
        PlaceCards();
        Film("shield", 60, 0.1);
    }

    // Blows that meet weak points, one after the other and all at once: among one to four enemies, and a boss with
    // another enemy.
    void WeakPoints() {
        Util::IDataRepository& store = Util::Context::data();
        Util::LoadMasterTable(store, "enemies", R"([
            {"base_id": 10011, "card_id": 3000001, "hp": 90000, "atk": 30, "turn": 2, "action_condition": [{"pattern_id": 1}],
             "ability_condition": [{"ability_id": 1}]},
            {"base_id": 10012, "card_id": 3000011, "hp": 90000, "atk": 30, "turn": 2, "action_condition": [{"pattern_id": 1}],
             "ability_condition": [{"ability_id": 4}]},
            {"base_id": 10013, "card_id": 3000021, "hp": 90000, "atk": 30, "turn": 2, "action_condition": [{"pattern_id": 1}],
             "ability_condition": [{"ability_id": 3}]}])");
        // Each text closes the list of wave_enemies itself, with "]", because the last one needs
        // to put boss_enemy_id after the list and still inside the row. The loop therefore adds
        // just "}]" to end the row and the table. For "1" the end reads: "wave_enemies":
        // [{"enemy_id": 10011}]}].
        const std::pair<const char*, const char*> waves[] = {
            {"1", R"({"enemy_id": 10011}])"},
            {"2", R"({"enemy_id": 10011}, {"enemy_id": 10012}])"},
            {"3", R"({"enemy_id": 10011}, {"enemy_id": 10012}, {"enemy_id": 10011}])"},
            {"4", R"({"enemy_id": 10011}, {"enemy_id": 10012}, {"enemy_id": 10011}, {"enemy_id": 10012}])"},
            {"boss", R"({"enemy_id": 10011}, {"enemy_id": 10013}], "boss_enemy_id": 10013)"}};
        for (const auto& [title, enemies] : waves) {
            Util::LoadMasterTable(store, "waves",
                                  std::string(R"([{"uniq_id": 10000010101, "quest_id": 100000101, "wave_no": 1,
                "dungeon_words_id": 21, "wave_enemies": [)") +
                                      enemies + "}]");
            table_.Begin(kQuest, 1);
            table_.RunToInput();
            const std::string name = std::string("weak_") + title;
            // Strikes without any card: the view is told directly to show a blow with the given
            // number, marked as a weak hit. So the numbers in the pictures are the same each time,
            // 1234 for single blows and 12345 for the common one.
            const auto strike = [](const Enemy* enemy, int64_t damage, bool isAll) {
                UiView().PlayEnemyAtackDamage(nullptr, enemy->Index(),
                                              {.damage = damage, .elementComp = 1, .isWeakHit = true}, isAll);
            };
            // Two pictures at 0.4 seconds and 1.5 seconds of rest make 2.3 seconds from one blow
            // to the next, so that the number of one enemy doesn't hang over the next.
            for (const Enemy* enemy : Enemies().AliveEnemies()) {
                strike(enemy, 1234, false);
                Film(name + "_enemy" + std::to_string(enemy->Index()), 2, 0.4);
                Wait(1.5);
            }
            // No Wait between these calls: the blows have to start together, since their overlap
            // is what the pictures should show.
            for (const Enemy* enemy : Enemies().AliveEnemies()) strike(enemy, 12345, true);
            Film(name + "_all", 2, 0.4);
            table_.Kill();
        }
    }

    // All who come as a boss: alone, and where his weak point is told, beside another enemy.
    void Bosses() {
        Util::IDataRepository& store = Util::Context::data();
        // 25 cards with two battles each make 50 pictures. The card number is put into the enemies
        // table as the card of enemy 10012, who is named as the boss in both waves.
        for (const int card : {2010007, 2011317, 2011318, 2011321, 2011323, 2011326, 2011328, 2011330, 2011335,
                               3000002, 3000006, 3000011, 3000012, 3000013, 3000014, 3000015, 3000016, 3000017,
                               3000021, 3000022, 3000023, 3000024, 3000025, 3000026, 3000027}) {
            Util::LoadMasterTable(store, "enemies",
                                  R"([
                {"base_id": 10011, "card_id": 3000001, "hp": 90000, "atk": 30, "turn": 2, "action_condition": [{"pattern_id": 1}]},
                {"base_id": 10012, "card_id": )" +
                                      std::to_string(card) +
                                      R"(, "hp": 90000, "atk": 30, "turn": 2, "action_condition": [{"pattern_id": 1}],
                 "ability_condition": [{"ability_id": 3}]}])");
            for (const bool isAlone : {true, false}) {
                // Alone, the wave holds 10012 and nobody else. Otherwise 10011 is written before
                // him, and this order decides the boss's index below.
                Util::LoadMasterTable(store, "waves",
                                      std::string(R"([{"uniq_id": 10000010101, "quest_id": 100000101, "wave_no": 1,
                    "dungeon_words_id": 21, "wave_enemies": [)") +
                                          (isAlone ? "" : R"({"enemy_id": 10011}, )") +
                                          R"({"enemy_id": 10012}], "boss_enemy_id": 10012}])");
                table_.Begin(kQuest, 1);
                table_.RunToInput();
                Wait(0.5);
                // Indexes follow the order in the wave: the boss is 0 when he is alone and 1 when
                // 10011 stands before him. Changing the order of the wave means changing this too.
                const int32_t boss = isAlone ? 0 : 1;
                Enemies().SetTargetIndex(boss, true);
                // The detail opens just in the battle with two enemies. So card 2010007 gives
                // boss_2010007 without it and boss_2010007_detail with it.
                Enemies().DispTargetDetail(boss, !isAlone);
                Wait(0.5);
                TakePicture("boss_" + std::to_string(card) + (isAlone ? "" : "_detail"));
                table_.Kill();
            }
        }
    }

    void WhatCardsGrow() {
        // The numbers are texts because they are pasted both into the JSON and into the names of
        // the pictures. The piece given to GiveCardsAbility ends after "type": on purpose, and the
        // core follows as its value, for example "type": 191000.
        for (const char* core : {"191000", "192000", "193000"}) {
            GiveCardsAbility(std::string(R"("core_limit": 2, "core_value": 500, "type": )") + core);
            table_.Begin(kQuest, 1);
            // Two cards are laid for the picture of the input, two more for the film, which runs
            // for 24 times 0.8, about 19 seconds.
            PlaceCards(2);
            Wait(0.3);
            TakePicture(std::string("core_") + core + "_input");
            PlaceCards(2);
            Film(std::string("core_") + core, 24, 0.8);
            table_.Kill();
        }
    }

    // Letters whose words set off a skill: one of each element, first for skills, then for super skills.
    void WhatSkillsAreSetOff() {
        table_.Begin(kQuest, 1);
        PlaceCards(3);
        for (const bool isSuperSkill : {false, true}) {
            // Slots count from 0 and elements from 1, hence the + 1: slot 0 shows element 1, and
            // slot 6 would show element 7. The effects are started on the letters directly, so no
            // word has to be formed. They are stopped after the film, or those of the first round
            // would still run under the super skills.
            for (const Word* word : Game().Words()) word->wordChara->PlaySkillFix(word->index + 1, isSuperSkill);
            Film(isSuperSkill ? "skill_super" : "skill", 8, 0.1);
            for (const Word* word : Game().Words()) word->wordChara->StopSkillFix();
        }
    }

    // A skill for each kind of effect, cast at the first of three enemies.
    void SkillEffects() {
        // With 900000 HP and turn 9 the enemies should outlast the 14 skills that are cast one
        // after the other in a single battle.
        Util::LoadMasterTable(Util::Context::data(), "enemies", R"([
            {"base_id": 10011, "card_id": 3000001, "hp": 900000, "atk": 30, "turn": 9, "action_condition": [{"pattern_id": 1}]},
            {"base_id": 10012, "card_id": 3000011, "hp": 900000, "atk": 30, "turn": 9, "action_condition": [{"pattern_id": 1}]}])");
        Util::LoadMasterTable(Util::Context::data(), "waves",
                              R"([{"uniq_id": 10000010101, "quest_id": 100000101, "wave_no": 1,
            "dungeon_words_id": 21, "wave_enemies": [{"enemy_id": 10011}, {"enemy_id": 10012}, {"enemy_id": 10011}]}])");
        table_.Begin(kQuest, 1);
        // A card is laid before GetAttacker(0) is asked for, as in CutIns.
        PlaceCards(1);
        table_.RunToInput();
        Player& player = *Party().LocalPlayer();
        for (const int skill : {1001, 1011, 1021, 1031, 1045, 1046, 2001, 2042, 2103, 4001, 4006, 4007, 5001, 5002}) {
            // Works on a copy, so the skill and the type set below don't stay on the party's own
            // attacker, and each round starts from the same one.
            const AttackerPtr attacker = Party().GetAttacker(0)->Clone();
            attacker->skill = Util::Context::data().GetSkillDataClone(skill);
            // The type comes from the main effect of the skill, so it can be set only once the new
            // skill is in place. The camera on the next line depends on it in turn: a damage skill
            // sends it to enemy 0, the others pass -1, which is no enemy's index.
            attacker->type = Player::GetAttackType(attacker->skill->mainAffect());
            BattleCameraController::MoveToEnemy(attacker->type == AttackType::Damage ? 0 : -1, false, {});
            Wait(0.3);
            player.StartRoutine(player.AttackEffectRoutine(attacker, {attacker}, 0));
            // 24 pictures at a fifteenth of a second cover 1.6 seconds. The 2 seconds after them
            // let the effect run out before the next skill is cast in the same battle.
            Film("effect_" + std::to_string(skill), 24, 1 / 15.);
            Wait(2);
        }
    }

    // Cards learn letters while something lies on the row that they guard against.
    void NewLetters() {
        LetEnemiesUse(112);
        // The letters stand in the JSON in their own quotes; GiveCardsAbility adds none. The film
        // starts right after Begin, without waiting for the input, so its 12 seconds also take in
        // what happens before the player may act.
        GiveCardsAbility(R"("type": 190200, "targetTxt": "かきくけ")");
        table_.Begin(kQuest, 1);
        Film("letters", 120, 0.1);
    }

    // Goes through one battle from its start to its end. The digit in the names keeps the pictures
    // in the order of the battle when the folder is sorted by name, from battle_1start to
    // battle_6end.
    void AWholeBattle() {
        BattleTable::GiveDeck(kGrownUps);
        table_.Begin(kQuest, 1);
        Film("battle_1start", 24, 0.4);
        table_.RunToInput();
        Wait(0.5);
        TakePicture("battle_2input");
        table_.Place(0, table_.FreeSlots().front());
        Film("battle_3card", 3, 0.15);
        PlaceCards(3);
        Film("battle_4words", 50, 0.4);
        PlaceCards();
        Film("battle_5turn", 30, 0.5);
        // Plays on until the battle is over or 30 pictures are taken, numbered 100 to 129 through
        // all rounds. When RunUntil comes back because it is the player's turn again, the inner
        // loop takes nothing and the next round lays more cards. When the enemies are all dead,
        // the inner loop takes a picture every 0.3 seconds through the ending.
        for (int picture = 100; !IsOver() && picture < 130;) {
            PlaceCards();
            // IsOver stands first so that Enemies() isn't asked any more once the GameManager is
            // gone.
            table_.RunUntil([] { return IsOver() || IsInput() || !Enemies().IsAliveEnemies(); });
            while (!IsOver() && !IsInput() && picture < 130) {
                Wait(0.3);
                TakePicture("battle_6end_" + std::to_string(picture++));
            }
        }
    }

    void ALostBattle() {
        // An attack of 3000 instead of the 30 of other series, and turn 1 for all three enemies,
        // so that the party falls early. Film stops by itself if the battle ends before its 20
        // seconds do.
        Util::LoadMasterTable(Util::Context::data(), "enemies", R"([
            {"base_id": 10011, "card_id": 3000001, "hp": 4000, "atk": 3000, "turn": 1, "action_condition": [{"pattern_id": 1}]},
            {"base_id": 10012, "card_id": 3000002, "hp": 4000, "atk": 3000, "turn": 1, "action_condition": [{"pattern_id": 1}]},
            {"base_id": 10013, "card_id": 3000011, "hp": 4000, "atk": 3000, "turn": 1, "action_condition": [{"pattern_id": 1}]}])");
        table_.Begin(kQuest, 1);
        PlaceCards();
        Film("lost", 50, 0.4);
    }

    // What an enemy or a song brings over the sky of each land, and one after the other.
    void Skies() {
        for (const int32_t quest : {100000101, 110100101, 110200101, 200000101, 110300101, 200000901, 300100101}) {
            table_.Begin(quest, 1);
            table_.RunToInput();
            // Both signs run in the same battle without a new Begin, so the second comes over what
            // the first left in the sky.
            for (const char* sign : {"sky_crumple", "sky_stars"}) {
                BattleStageView::StartSkyAnimation(sign);
                Film("sky_" + std::to_string(quest) + sign, 8, 0.2);
            }
            table_.Kill();
        }
    }

    // The windows that tell about cards, equipment and fields, with texts as long as they get.
    void Details() {
        BattleTable::GiveDeck({2020024, 2020025, 2021328, 2021534, 2020001, 2021530, 2011318, 2011317, 2011333, 2021533,
                               2011334, 2010007});
        table_.Begin(kQuest, 1);
        table_.RunToInput();
        const Util::IDataRepository& store = Util::Context::data();
        BattleForeView& fore = *Game().view->foreView;
        // Each window gets half a second to open and is closed after its picture, so that the next
        // one doesn't open on top of it. It holds fore by reference, which belongs to the view of
        // this battle, so it must not be called after Kill.
        const auto show = [&](const std::string& name) {
            Wait(0.5);
            TakePicture("details_" + name);
            fore.CloseDetailWindow();
        };
        for (const auto& card : Party().LocalPlayer()->Deck().AllCards()) {
            fore.SkillWindowView->OpenWindow(card, false);
            show("card_" + std::to_string(card->param->baseId()));
        }
        for (int32_t equipment = 1; equipment <= 12; ++equipment) {
            fore.EquipWindow->OpenWindow(store.GetEquipItemData(equipment));
            show("equipment_" + std::to_string(equipment));
        }
        for (const int32_t field : {401, 402, 403}) {
            fore.FieldWindow->OpenWindow(store.GetAbilityData(field), field == 401 ? 99 : 5);
            show("field_" + std::to_string(field));
        }
        table_.Kill();
    }

    void AField() {
        table_.Begin(kQuestWithField, 1);
        table_.RunToInput();
        Wait(1);
        TakePicture("field");
    }

    void AQuiz() {
        // Has to be set before Begin. It stays set on table_, but that ends with this
        // Photographer, so the series after this one start without it.
        table_.isQuiz = true;
        table_.Begin(kQuest, 1);
        table_.RunToInput();
        Wait(1);
        TakePicture("quiz_input");
        table_.Place(0, 0);
        Wait(1);
        TakePicture("quiz_letters");
        // Another player's letter stays hidden while it lands.
        table_.RunToInput();
        // The free slot is looked up before the card is laid, since afterwards it would no longer
        // be among the free ones. The reference then lets the same slot be marked as being
        // answered while the letter lands on it.
        Word& others = *Game().Words()[BattleTable::FreeSlots().front()];
        table_.Place(0, others.index);
        others.SetQuizInputActive(WordQuizAnswerStateView::Type::Doing);
        Film("quiz_others", 12, 1 / 30.);
        // Lets the time of the quiz run down, while the slot is still marked as Doing: with the
        // film before, 54.4 seconds have passed since the card was laid.
        Wait(54);
        TakePicture("quiz_little_time");
        others.SetQuizInputActive(WordQuizAnswerStateView::Type::None);
        // Grows the answer from two letters of four up to seven letters. A text that ends in '-'
        // still has gaps, and ShowWordDarkAll gets true for it. The picture is named after the
        // place of the last '*', counted from 1: "**--" has it at 1 and gives quiz_answer_2,
        // "*******" gives quiz_answer_7.
        for (const char* answer : {"**--", "***-", "****", "*****", "******", "*******"}) {
            Game().UpdateDungeonWord(answer);
            Wait(1);
            SlotRow().ShowWordDarkAll(std::string_view(answer).ends_with('-'));
            TakePicture("quiz_answer_" + std::to_string(std::string_view(answer).find_last_of('*') + 1));
        }
    }

    // Words whose meanings are as long as they get.
    void LongMeanings() {
        const WordMaster::Param words[] = {
            {.text = "はんでぃ",
             .displayText = "ハンディ",
             .meaning = "小さくて 持ち運びに 便利な ようす／競技で 強い 人に つける 不利"},
            {.text = "ばとうきん",
             .displayText = "馬頭琴",
             .meaning = "さおの 先に 馬の 顔が ついた、モンゴルの バイオリンのような 楽器"},
            {.text = "やしゅせんたく",
             .displayText = "野手選択",
             .meaning = "野球で、打った 人では なく 先の 走者を アウトに しようと する こと"}};
        table_.Begin(kQuest, 1);
        table_.RunToInput();
        for (const WordMaster::Param& word : words) {
            Game().view->foreView->ComboView->ShowAnswerForQuiz(word);
            Wait(1);
            // The distance from the start of the array is the number, 0 to 2. It works because
            // word is a reference into words; with a copy in the loop the subtraction would mean
            // nothing.
            TakePicture("meaning_" + std::to_string(&word - words));
        }
    }

    // As many enemies as there can be, and all that tells about cards.
    void ManyEnemiesAndDetails() {
        // LetEnemiesUse isn't called here, so the patterns 5 and 3 aren't written by this series
        // and have to be in the store already.
        Util::LoadMasterTable(Util::Context::data(), "enemies", R"([
            {"base_id": 10011, "card_id": 3000001, "hp": 4000, "atk": 30, "turn": 2, "action_condition": [{"pattern_id": 5}]},
            {"base_id": 10012, "card_id": 3000002, "hp": 4000, "atk": 30, "turn": 1, "action_condition": [{"pattern_id": 3}]}])");
        for (const int enemies : {3, 4}) {
            std::string rows;
            // The two enemies take turns, and a comma goes before each but the first. For 3 the
            // rows are 10011, 10012, 10011; for 4 another 10012 follows.
            for (int i = 0; i < enemies; ++i)
                rows += std::string(i ? "," : "") + R"({"enemy_id": 1001)" + (i % 2 ? "2}" : "1}");
            Util::LoadMasterTable(
                Util::Context::data(), "waves",
                R"([{"uniq_id": 10000010101, "quest_id": 100000101, "wave_no": 1, "dungeon_words_id": 21,
                                      "wave_enemies": [)" +
                    rows + "]}]");
            table_.Begin(kQuest, 1);
            table_.RunToInput();
            const std::string name = "many_" + std::to_string(enemies);
            TakePicture(name + "_input");
            PlaceCards();
            Film(name + "_turn", 25, 0.8);
            // The battle with four enemies is left running, because the windows below open in its
            // view. A Kill here would take that view away from them.
            if (enemies == 4) break;
            table_.Kill();
        }
        BattleForeView& fore = *Game().view->foreView;
        fore.SkillWindowView->OpenWindow(Party().LocalPlayer()->Deck().HandCards.front(), false);
        Wait(0.5);
        TakePicture("many_skill_window");
        fore.CloseDetailWindow();
        fore.DeckView->OpenWindow();
        Wait(0.5);
        TakePicture("many_deck_window");
    }

    // All at once: four enemies with a bomb and barriers, equipment, a hint, and what a touch tells.
    void TheFullestBattle() {
        // Has the shape of the row in LetEnemiesUse, but with a number of its own, so that the
        // enemies can use different skills. Through the pattern_id of each enemy below, 10011 uses
        // 121, 10012 and 10015 use 71, 10013 uses 74 and 10014 uses 73.
        const auto pattern = [](int id, int skill) {
            return R"({"pattern_id": )" + std::to_string(id) + R"(, "pattern_detail": [{"skill_id": )" +
                   std::to_string(skill) +
                   R"(, "first_action_type": 2, "use_priority": 1, "weight": 100, "cool_count": 9, "skill_speak": [-1]},
                      {"first_action_type": -1, "use_priority": 9, "weight": 100}]})";
        };
        Util::IDataRepository& store = Util::Context::data();
        Util::LoadMasterTable(
            store, "enemy_action_patterns",
            "[" + pattern(1, 121) + "," + pattern(2, 71) + "," + pattern(3, 74) + "," + pattern(4, 73) + "]");
        Util::LoadMasterTable(store, "enemies", R"([
            {"base_id": 10011, "card_id": 3000001, "hp": 4000, "atk": 30, "turn": 2, "action_condition": [{"pattern_id": 1}],
             "ability_condition": [{"ability_id": 3}]},
            {"base_id": 10012, "card_id": 3000011, "hp": 4000, "atk": 30, "turn": 2, "fix_def": 20, "action_condition": [{"pattern_id": 2}]},
            {"base_id": 10013, "card_id": 3000013, "hp": 4000, "atk": 30, "turn": 2, "action_condition": [{"pattern_id": 3}]},
            {"base_id": 10014, "card_id": 3000016, "hp": 4000, "atk": 30, "turn": 2, "action_condition": [{"pattern_id": 4}]},
            {"base_id": 10015, "card_id": 3000021, "hp": 4000, "atk": 30, "turn": 2, "action_condition": [{"pattern_id": 2}]}])");
        TakeEquipment(3);
        // The first round sets four enemies side by side, the second puts 10015 as a boss next to
        // 10011. The tables of patterns and enemies serve both; just the wave is written anew.
        for (const bool isBoss : {false, true}) {
            Util::LoadMasterTable(
                store, "waves",
                std::string(R"([{"uniq_id": 10000010101, "quest_id": 100000101, "wave_no": 1,
                "dungeon_words_id": 21, "wave_enemies": [)") +
                    (isBoss
                         ? R"({"enemy_id": 10011}, {"enemy_id": 10015}], "boss_enemy_id": 10015)"
                         : R"({"enemy_id": 10011}, {"enemy_id": 10012}, {"enemy_id": 10013}, {"enemy_id": 10014}])") +
                    "}]");
            table_.Begin(kQuest, 1);
            table_.RunToInput();
            Wait(1);
            const std::string name = isBoss ? "fullest_boss" : "fullest";
            TakePicture(name + "_input");
            Wait(3);
            TakePicture(name + "_input_later");
            // Each detail is closed again before the next enemy's is opened, so a picture shows
            // one of them.
            for (const Enemy* enemy : Enemies().AliveEnemies()) {
                Enemies().DispTargetDetail(enemy->Index(), true);
                TakePicture(name + "_detail_" + std::to_string(enemy->Index()));
                Enemies().DispTargetDetail(enemy->Index(), false);
            }
            // Nothing is touched for these 20 seconds; the hint is what should come up meanwhile.
            Wait(20);
            TakePicture(name + "_hint");
            // Another player's wish to lay a card, made up here and handed straight to the row,
            // without a session. cardIndex and the card given to SetCard both have to mean hand
            // place 1, and there must be at least two free slots for the index 1 to exist.
            SelectedGhostReplicationInfo request;
            request.cardIndex = 1;
            request.wordIndex = BattleTable::FreeSlots()[1];
            request.SetCard(*Party().LocalPlayer()->Deck().HandCards[1]);
            request.balloonMode = BalloonDispMode::Request;
            SlotRow().OnSetGhostMultiplay(request);
            TakePicture(name + "_request");
            BattleForeView& fore = *Game().view->foreView;
            fore.EquipWindow->OpenWindow(Party().LocalPlayer()->EquipData);
            Wait(0.5);
            TakePicture(name + "_equipment");
            fore.CloseDetailWindow();
            PlaceCards();
            Film(name + "_turn", 20, 0.8);
            table_.Kill();
        }
    }

    // Skills of each element, with a figure and without; every other one is a super skill.
    void CutIns() {
        BattleTable::GiveDeck(kGrownUps);
        for (const EffectQuality quality : {EffectQuality::High, EffectQuality::Low}) {
            // The quality is set before Begin so that the whole battle runs with it. Its number
            // goes into the names of the pictures, otherwise the second round would use the names
            // of the first again.
            Util::Context::EffectQuality = quality;
            table_.Begin(kQuest, 1);
            PlaceCards(1);
            table_.RunToInput();
            // This is the party's own attacker, not a copy as in SkillEffects. That does no harm
            // to the rounds because both fields changed below are set anew for each element.
            const AttackerPtr attacker = Party().GetAttacker(0);
            for (int element = 1; element <= 7; ++element) {
                attacker->element = element;
                // Elements 2, 4 and 6 get the super skill, but just if the attacker has one;
                // without it all seven cut-ins are plain.
                attacker->enableSuperSkill = element % 2 == 0 && attacker->superSkill;
                BattleCutinView& cutIns = *Game().view->cutinView;
                cutIns.StartRoutine(cutIns.ShowCutIn(attacker, false, false));
                Wait(0.6);
                TakePicture("cutin_" + std::to_string(static_cast<int>(quality)) + "_" + std::to_string(element));
                Wait(1);
            }
            table_.Kill();
        }
        // The setting is static and would stay Low after this series.
        Util::Context::EffectQuality = EffectQuality::High;
    }

    // Two to four names and whose turn it is, beside enemies with a bomb; and a word.
    void ASharedBattle() {
        // The players belong to a shared MultiplayManager, not to table_, so what is put in here
        // would outlast the battle. That is why each round clears them at its end.
        auto& members = MultiplayManager::Instance().Players();
        LetEnemiesUse(121);
        for (const int32_t players : {2, 3, 4}) {
            // Players are numbered from 1, which is also their key among the members, and the
            // first is the master. The names are taken with index - 1, so more than four players
            // would need more names.
            for (int32_t index = 1; index <= players; ++index) {
                const auto member = std::make_shared<UserProperty>();
                member->index = member->id = index;
                member->name = std::array{"おりびと", "かみふうせんの旅人", "つる", "はさみのともだち"}[index - 1];
                member->isMaster = index == 1;
                member->deck = Util::Context::data().selectedUserDeck();
                members[index] = member;
            }
            const std::string title = "shared_" + std::to_string(players);
            table_.Begin(kQuest, 1);
            table_.RunToInput();
            DispTimerController& turns = *Game().battleUIManager->TimerController;
            // The turn is set on the display by hand. The name is that of player 2, who is there
            // in all three rounds because the smallest has two players.
            turns.SetTurnPlayerName("かみふうせんの旅人");
            turns.SetWaitTurnNumber(2);
            turns.SetTimerTextMode(DispTimerController::TurnState::WaitTurn);
            Wait(20);
            TakePicture(title + "_hint");
            Enemies().DispTargetDetail(1, true);
            TakePicture(title + "_detail");
            Game().view->foreView->ComboView->ShowAnswerForQuiz(
                {.text = "ばとうきん", .displayText = "馬頭琴", .meaning = "馬の 顔の ついた 楽器"});
            Wait(1);
            TakePicture(title + "_word");
            // The battle ends before its players are cleared, so that it doesn't run a moment
            // without them.
            table_.Kill();
            members.clear();
        }
    }

    // A carried card draws a ribbon of its letter's element behind itself, in a curve from the hand over the row and
    // back.
    void ALiveBattle() {
        table_.Begin(kLiveQuest, 1);
        table_.RunToInput();
        Wait(1);
        TakePicture("live_input");
        CardView& card = *Game().cardManager->GetCardView(1);
        // Taken before the first press, while the card rests in the hand. The path and the release
        // are all measured from this point.
        const Engine::Vector2 home = Engine::EventSystem::ScreenPoint(*card.gameObject);
        for (int element = 1; element <= 7; ++element) {
            // Keeps the letter and its option and changes the element alone, so that the seven
            // ribbons differ in nothing else.
            card.ChangeKana(Kana(card.charaData->Kana.Id(), card.charaData->Kana.Option(), element));
            Engine::Input::Press(home);
            for (int step = 0; step <= 12; ++step) {
                // The curve leaves home and swings out to about 240 across and 320 up near step 8,
                // then turns back. At step 6 the angle is 2.4 and the card is about 208 across and
                // 298 up; at step 12 the angle is 4.8 and it is at about 110 and 216. These two
                // places are the pictures _up and _down.
                const float angle = static_cast<float>(step) * 0.4f;
                Engine::Input::Move({home.x + 240 * (1 - std::cos(angle)) / 2, home.y + 320 * std::sin(angle / 2)});
                // One step of the battle for each move, so that the card is seen at all 13 places.
                // Without it the moves would fall together and leave no curve behind.
                BattleTable::Step();
                if (step == 6 || step == 12)
                    TakePicture("live_ribbon_" + std::to_string(element) + (step == 6 ? "_up" : "_down"));
            }
            Engine::Input::Release({home.x + 120, home.y});  // beside all slots
            // The card has to be back in the hand before the next round, which presses at home
            // again.
            Wait(0.5);
        }
        TakePicture("live_back");
        PlaceCards();
        Film("live_turn", 40, 0.4);
        table_.Kill();
    }

    // The battle's own windows; and those of screens that this program doesn't have: their templates alone.
    void Windows() {
        table_.Begin(kQuest, 1);
        table_.RunToInput();
        DispTimerController& turns = *Game().battleUIManager->TimerController;
        turns.SetTurnPlayerName("おりびと");
        turns.SetWaitTurnNumber(2);
        turns.SetTimerTextMode(DispTimerController::TurnState::WaitTurn);
        TakePicture("window_turns");
        // The display of turns was set by hand, so the windows below get a new battle instead of
        // this one.
        table_.Kill();
        table_.Begin(kQuest, 1);
        table_.RunToInput();
        for (const char* window :
             {"btl_menu_window", "btl_popup_retire", "btl_popup_retireConfirm", "btl_popup_continueHint",
              "btl_popup_continue_shortage", "btl_popup_extraEncount", "stamp_window", "win_island", "lose_island",
              "Quiz/quiz_select_kana", "Quiz/quiz_result", "Quiz/quiz_anime_answer_correct",
              "Quiz/quiz_anime_answer_incorrect"}) {
            Engine::SceneObject* made =
                ZLKIT::GUI::Manager::Create("Prefabs/Battle/" + std::string(window), nullptr, "Battle");
            // A template that can't be made is left out without a word: there is no picture and no
            // message.
            if (!made) continue;
            made->SetActive(true);
            Wait(0.5);
            // The name comes from the object and not from the list, where the Quiz entries contain
            // a slash that would point into a subfolder.
            TakePicture("window_" + made->name);
            Engine::SceneObject::Destroy(made);
        }
        Engine::Transform* const battle = Game().view->transform;
        // The name is read before Close, while the popup surely exists. The second half second
        // lets it go before the next one is made under the same parent.
        const auto show = [this](BattlePopup* popup) {
            Wait(0.5);
            TakePicture("window_" + popup->gameObject->name);
            popup->Close();
            Wait(0.5);
        };
        show(AfkWarningPopup::Create(battle, [] {}));
        show(SyncLostPopup::Create(battle));
        show(ContinueThinkingPopup::Create(battle, [] {}));
    }

    // The one in the project's README: a row that is full of animals.
    void ForTheReadme() {
        const std::vector<int32_t> cards = {2010007, 2010016, 2010021, 2010008};  // き, ね, こ and い
        Util::IDataRepository& store = Util::Context::data();
        // The four stars are the free slots 1, 3, 4 and 5. Filled in this order with き, ね, こ and
        // い, the row reads たきつねこいぬ, in which きつね, ねこ, こい and いぬ overlap. Another order of the
        // cards would break the words.
        Util::LoadMasterTable(
            store, "dungeon_words_patterns",
            R"([{"uniq_id": 1, "dungeon_words_id": 21, "word_length": 7, "words": ["た*つ***ぬ"], "turn": 99}])");
        Util::LoadMasterTable(store, "waves", R"([{"uniq_id": 10000010101, "quest_id": 100000101, "wave_no": 1,
            "dungeon_words_id": 21, "wave_enemies": [{"enemy_id": 10022}, {"enemy_id": 10013}, {"enemy_id": 10122}]}])");
        std::vector<int32_t> deck = cards;
        // Eight more cards fill the deck up to twelve, as many as in kGrownUps.
        deck.insert(deck.end(), {2010001, 2010003, 2010004, 2010005, 2010009, 2010010, 2010012, 2010014});
        BattleTable::GiveDeck(deck);
        table_.Begin(kQuest, 1);
        table_.RunToInput();
        // Puts the four cards into hand places 0 to 3 whatever was dealt, so that place and letter
        // agree in the loop below.
        for (int32_t place = 0; place < 4; ++place) Party().LocalPlayer()->Deck().ExchangeCard(place, cards[place]);
        for (int32_t place = 0; place < 4 && table_.RunToInput(); ++place) {
            // Takes the hand place by place, unlike PlaceCards, which lays from place 0 each time:
            // here it matters which card goes where.
            table_.Place(place, table_.FreeSlots().front());
            table_.RunUntil([] { return !IsInput(); }, 3);
        }
        Wait(0.35);
        TakePicture("battle");
    }

private:
    static bool IsInput() { return GameManager::Instance() && GameManager::Instance()->IsInputTerm(); }
    // A battle counts as over once there is no GameManager. A condition that also asks for enemies
    // has to check this first.
    static bool IsOver() { return !GameManager::Instance(); }
    // The pictures of elements and races that start.json names for the game.
    static void ShowElementsInTexts() {
        // Fourteen pictures, the element and then the race for each number from 1 to 7. For 1
        // these are element/spr_icon_elemental_01 and element/spr_icon_race01_s. The sprites come
        // from Resources, so the bundles must be installed by then.
        std::vector<ZLKIT::GUI::Icon> pictures;
        for (const char number : std::string("1234567")) {
            for (const std::string& name : {std::string("elemental_0") + number, std::string("race0") + number + "_s"})
                pictures.push_back({1, Engine::Resources::LoadSprite("element/spr_icon_" + name), nullptr});
        }
        // Terminate comes first because the manager may already be set up, at the latest when main
        // makes its second Photographer.
        ZLKIT::GUI::TextManager::Terminate();
        ZLKIT::GUI::TextManager::Initialize(pictures, {});
    }
    void TakePicture(const std::string& name) const { Engine::Screen::SavePicture(folder_ / (name + ".png")); }
    // The condition is never met, so the time limit is what ends it. The battle goes on meanwhile;
    // this is no pause.
    void Wait(double seconds) {
        table_.RunUntil([] { return false; }, seconds);
    }
    // A picture every now and then.
    void Film(const std::string& name, int pictures, double every) {
        // Waits before each picture, so the first one shows the battle a whole step after the
        // call. Counting starts at 100 to keep three digits, so that the names sort in order:
        // Film("lost", 50, 0.4) gives lost_100 to lost_149. If the battle ends early, the
        // remaining pictures are left out.
        for (int i = 0; i < pictures && !IsOver(); ++i) {
            Wait(every);
            TakePicture(name + "_" + std::to_string(100 + i));
        }
    }
    void PlaceCards(int count = 4) {
        // Lays up to count cards, fewer if the input doesn't come or the row is full. The order of
        // the checks matters: the free slots are asked for once RunToInput has succeeded, and
        // front() below needs at least one.
        for (int card = 0; card < count && table_.RunToInput() && !table_.FreeSlots().empty(); ++card) {
            table_.Place(0, table_.FreeSlots().front());
            // Waits until the game has taken the card and left the input, for 3 seconds at most.
            // Otherwise RunToInput in the next round could find the same input still open and lay
            // a card too early.
            table_.RunUntil([] { return !IsInput(); }, 3);
        }
    }
    // All abilities of the deck do this, and nothing else.
    static void GiveCardsAbility(const std::string& detail) {
        // Writes the same row for each of the six ids. detail has to be a list of JSON pairs
        // without braces or a comma at its end, since it is put right behind "target": 7 and
        // closed here. With "core_value": 500 the ability reads [{"target": 7, "core_value":
        // 500}].
        std::string rows;
        for (const int id : {201, 202, 203, 221, 222, 253}) {
            rows += std::string(rows.empty() ? "[" : ",") + R"({"uniq_id": )" + std::to_string(id) +
                    R"(, "name": "ためし", "ability_detail": [{"target": 7, )" + detail + "}]}";
        }
        Util::LoadMasterTable(Util::Context::data(), "abilities", rows + "]");
    }
    // The enemies of the first quest do this, and nothing else.
    static void LetEnemiesUse(int32_t skill, int32_t speech = -1) {
        // Writes a single pattern, number 1, so it reaches the enemies who name that pattern_id.
        // Its first entry holds the skill with priority 1; the second has no skill and priority 9.
        // Called with 72, it gives "skill_id": 72 and "skill_speak": [-1].
        Util::LoadMasterTable(
            Util::Context::data(), "enemy_action_patterns",
            R"([{"pattern_id": 1, "pattern_detail": [{"skill_id": )" + std::to_string(skill) +
                R"(, "first_action_type": 2, "use_priority": 1, "weight": 100, "cool_count": 9, "skill_speak": [)" +
                std::to_string(speech) + R"(]},
                                  {"first_action_type": -1, "use_priority": 9, "weight": 100}]}])");
    }

    std::filesystem::path folder_;
    // One table for the whole series. Some series leave their last battle running, and it then
    // lasts until this member goes with the Photographer.
    BattleTable table_;
};

}  // namespace
}  // namespace Ivra::Scenes::Battle

int main(int argc, char** argv) {
    using Ivra::Scenes::Battle::Photographer;
    // A series can be asked for only if it stands here. The map sorts by name, so a run without
    // names goes in the order of the alphabet, beginning with a_field, and not in the order below.
    // Being static, it can be used in the lambda further down without a capture.
    static const std::map<std::string, void (Photographer::*)()> kStates = {
        {"what_lies_on_the_row", &Photographer::WhatLiesOnTheRow},
        {"what_cards_suffer", &Photographer::WhatCardsSuffer},
        {"what_enemies_do", &Photographer::WhatEnemiesDo},
        {"shielded_enemies", &Photographer::ShieldedEnemies},
        {"weak_points", &Photographer::WeakPoints},
        {"bosses", &Photographer::Bosses},
        {"what_cards_grow", &Photographer::WhatCardsGrow},
        {"what_skills_are_set_off", &Photographer::WhatSkillsAreSetOff},
        {"skill_effects", &Photographer::SkillEffects},
        {"new_letters", &Photographer::NewLetters},
        {"a_whole_battle", &Photographer::AWholeBattle},
        {"a_lost_battle", &Photographer::ALostBattle},
        {"skies", &Photographer::Skies},
        {"details", &Photographer::Details},
        {"a_field", &Photographer::AField},
        {"a_quiz", &Photographer::AQuiz},
        {"long_meanings", &Photographer::LongMeanings},
        {"many_enemies_and_details", &Photographer::ManyEnemiesAndDetails},
        {"the_fullest_battle", &Photographer::TheFullestBattle},
        {"a_shared_battle", &Photographer::ASharedBattle},
        {"a_live_battle", &Photographer::ALiveBattle},
        {"cut_ins", &Photographer::CutIns},
        {"windows", &Photographer::Windows},
        {"for_the_readme", &Photographer::ForTheReadme},
    };
    // The names begin at the third argument. std::min keeps the start from passing the end when
    // there is no folder: with argc 1 both are argv + 1 and the list is empty, with argc 4 it
    // holds two names.
    std::vector<std::string> wanted(argv + std::min(argc, 2), argv + argc);
    // A first argument with a dash isn't taken for a folder, so something like --help prints the
    // names instead of making a folder called that.
    const bool hasFolder = argc > 1 && argv[1][0] != '-';
    // All names are checked before the first battle starts, so a wrong one at the end of the list
    // doesn't show up after a long run. It also means that at() below finds each of them.
    if (!hasFolder || std::ranges::any_of(wanted, [](const std::string& name) { return !kStates.contains(name); })) {
        std::cerr << "battle_pictures FOLDER [NAME...]\nNames:";
        for (const auto& [name, take] : kStates) std::cerr << " " << name;
        std::cerr << "\n";
        return 1;
    }
    if (wanted.empty()) {
        for (const auto& [name, take] : kStates) wanted.push_back(name);
    }
    for (const std::string& name : wanted) {
        // A new Photographer for each series, so that its table and the settings of its
        // constructor start afresh. What a series writes through Util::Context::data() isn't held
        // by this object.
        Photographer photographer(argv[1]);
        (photographer.*kStates.at(name))();
    }
}

/*
 * Builds icons, slots, effects and bullets one at a time and checks how they behave over time.
 * Where time matters, a test starts an action with a callback that counts, steps the engine's
 * runtime by hand for a number of frames and compares the counts. A result that is checked without
 * stepping has to be there at once. The runtime is a single shared instance, so the fixture shuts
 * it down after each test.
 */
#include <gtest/gtest.h>

#include "battle/hand/BuffIcon.h"
#include "battle/hand/Bullet.h"
#include "battle/hand/CardSkillTrigger.h"
#include "battle/hand/CardStateView.h"
#include "battle/hand/EffectData.h"
#include "battle/hand/LiveSetData.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/view/EffectEventReceiver.h"
#include "data/cards/CharaData.h"
#include "engine/frame/Runtime.h"
#include "framework/net/json/Records.h"

using namespace Ivra::Scenes::Battle;
using Engine::SceneObject;
using Ivra::Scenes::Common::BuffCategory;
using Ivra::Scenes::Common::CharaData;
using enum Ivra::Scenes::Common::BuffCategory;

namespace {

// Frame counts in the tests follow from this: 3 frames are 0.1 seconds, 15 are half a second.
constexpr float kFrame = 1 / 30.f;

// What cards, slots and effects do without a battle around them.
class HandPartsTest : public testing::Test {
protected:
    ~HandPartsTest() override { Engine::Runtime::Instance().Shutdown(); }

    static void Steps(int frames) {
        for (int i = 0; i < frames; ++i) Engine::Runtime::Instance().Step(kFrame);
    }
    template <class T>
    static T* Make() {
        return Engine::TemplateOf<T>().Instantiate();
    }
};

TEST_F(HandPartsTest, ARowOfBuffIconsTakesWhatFits) {
    BuffIcon::Icons row;
    for (int i = 0; i < 3; ++i) row.emplace_back(Make<BuffIcon>());
    // Takes level before value, the other way round from UpdateBuffIcons.
    const auto update = [&row](BuffCategory category, int32_t level, int32_t value, bool isUpdate = true) {
        return BuffIcon::UpdateBuffIcons(row, value, level, category, nullptr, isUpdate);
    };
    EXPECT_TRUE(update(Atk, 1, 120));
    EXPECT_TRUE(update(Defense, -2, 80));
    EXPECT_TRUE(update(Heal, 1, 110));
    EXPECT_FALSE(update(Field, 1, 110));       // no room
    EXPECT_FALSE(update(Atk, 1, 120, false));  // one more of the same shows no other value
    // Atk stood at level 1 and rose to 2 in the line above, so -2 brings it to 0 and frees its
    // place.
    EXPECT_TRUE(update(Atk, -2, 120, false));  // and this takes both back
    EXPECT_EQ(row[0]->BuffCategory(), None);
    // Level 0 takes no place even now that one is free, so Field can go into it next.
    EXPECT_FALSE(update(Attract, 0, 0));
    EXPECT_TRUE(update(Field, 1, 110));
    EXPECT_EQ(row[0]->BuffCategory(), Field);
}

TEST_F(HandPartsTest, StatesAreSharedWithTheCardUntilAllAreRemoved) {
    using enum BadStateType;
    SceneObject* card = SceneObject::Create("card");
    auto* row =
        Engine::TemplateOf<CardStateView>().Instantiate(SceneObject::Create("root", card->transform)->transform);
    const auto chara = std::make_shared<CharaData>();
    auto& ofCard = chara->BadStatus.DispStateDic;
    ofCard = {{Poison, 3}};
    row->SetupState(chara);
    row->AddState(Sleep, 1);
    row->AddState(Curse, 0);  // never runs out
    EXPECT_EQ(ofCard, (CardStateView::States{{Poison, 3}, {Sleep, 1}, {Curse, 0}}));
    // One turn takes Poison from 3 to 2 and ends Sleep, which had 1; Curse stays at 0.
    EXPECT_EQ(row->StateTurn(), (CardStateView::States{{Poison, 2}, {Curse, 0}}));
    row->RemoveStateAll();
    EXPECT_TRUE(row->StateDic().empty());
    // The card keeps Poison and Curse, though the view is empty. That Sleep is gone here too shows
    // that the turn was counted in the shared states before.
    EXPECT_EQ(ofCard.size(), 2u);
}

TEST_F(HandPartsTest, EachTapShowsTheNextCondition) {
    auto* trigger = Make<CardSkillTrigger>();
    const auto shown = [trigger] {
        return trigger->gameObject->transform->Find("triggerText")->gameObject->GetComponent<Engine::Text>()->GetText();
    };
    trigger->SetTriggerTexts({"a", "b", "c"}, false);
    std::string texts = shown();
    for (int i = 0; i < 3; ++i) {
        trigger->OnClickSkillCondition();
        texts += shown();
    }
    // One text at the start and three taps: the third goes from c back to a.
    EXPECT_EQ(texts, "abca");
}

// Nobody may wait for ever: not for a slot that is hidden, nor for an effect that has lost its animation.
TEST_F(HandPartsTest, WhatIsNotSeenEndsAtOnce) {
    auto* word = Make<Word>();
    int ended = 0;
    const auto end = [&ended] { ++ended; };
    word->KanaactionDecide(end);
    word->KanaactionDecide(end);  // dropped: one plays
    EXPECT_TRUE(word->IsKanaactionPlaying);
    Steps(15);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(word->IsKanaactionPlaying);

    word->KanaactionDecide(end);
    word->wordChara->PlayAtkSkill();
    // Hiding the slot ends the action that is running, and the call after it ends at once. With
    // the first one that makes three, without a single frame in between.
    word->gameObject->SetActive(false);
    word->KanaactionDecide(end);
    word->wordChara->PlayAtkSkill();
    EXPECT_EQ(ended, 3);
    EXPECT_FALSE(word->IsKanaactionPlaying);
    EXPECT_TRUE(word->wordChara->isPlayEnd);
}

TEST_F(HandPartsTest, EffectsTellOfTheirHitsAndTheirEnd) {
    struct Case {
        const char* what;
        const char* json;
        int hits, ends, frames;
    };
    // Hits and ends are the totals expected after 3 frames and then the number given. In the first
    // case the two events with 1 are hits and the one with 0 is the end. In the others the end
    // follows from the length: 0.3 seconds, or for the particles a delay of 0.1 plus 0.2, make 9
    // frames, well within the 15 or more that run.
    for (
        const Case& c : {
            Case{"its animation tells",
                 R"({ "components": { "Ivra.Scenes.Battle.EffectEventReceiver": {}, "Animator": { "start": "a" } },
                  "animations": { "a": { "events": [[0.1, 1], [0.2, 1], [0.3, 0]] } } })",
                 2, 1, 12},
            Case{"its animation forgets the end",
                 R"({ "components": { "Ivra.Scenes.Battle.EffectEventReceiver": {}, "Animator": { "start": "a" } },
                  "animations": { "a": { "length": 0.3, "events": [[0.1, 1]] } } })",
                 1, 1, 15},
            Case{"its animation says nothing",
                 R"({ "components": { "Animator": { "start": "a" } }, "animations": { "a": { "length": 0.3 } } })", 1,
                 1, 12},
            Case{
                "it has none",
                R"({ "components": { "ParticleSystem": { "main": { "duration": 0.2, "startDelay": 0.1, "loops": false } } } })",
                1, 1, 12},
        }) {
        SceneObject* object = Engine::Template::Parse(c.json, c.what)->Instantiate();
        Engine::Ref<EffectData> effect = object->AddComponent<EffectData>();
        int hits = 0, ends = 0;
        effect->StartRoutine(effect->DispEffectWaitControl(
            EffectData::AttackDirection::PlayerToEnemy, [&hits](SceneObject*) { ++hits; }, [&ends] { ++ends; }, 3));
        Steps(3);
        EXPECT_EQ(ends, 0) << c.what;
        Steps(c.frames);
        EXPECT_EQ(hits, c.hits) << c.what;
        EXPECT_EQ(ends, c.ends) << c.what;
    }
}

TEST_F(HandPartsTest, BulletsArriveAndAreGone) {
    SceneObject* target = SceneObject::Create("target");
    target->transform->SetPosition({30, 10, 0});
    int arrived = 0;
    Engine::Ref<Bullet> straight = Bullet::Create(nullptr, {}, "straight"), arc = Bullet::Create(nullptr, {}, "arc");
    // The callback reads the bullet's position through its reference, so it has to run before the
    // bullet is destroyed. Arrival is due after about 15 frames; 18 are run.
    straight->SetDestination(target->transform, 0.5f, [&] {
        EXPECT_NEAR(straight->transform->Position().x, 30, 2.5f);
        ++arrived;
    });
    arc->StartRoutine(arc->ShootTo(target->transform, 0.5f, [&] {
        EXPECT_NEAR(arc->transform->Position().x, 30, 2.5f);
        ++arrived;
    }));
    Steps(8);
    EXPECT_GT(arc->transform->Position().y, 10);  // it flies high
    Steps(10);
    EXPECT_EQ(arrived, 2);
    EXPECT_FALSE(straight || arc);
}

TEST_F(HandPartsTest, AShowNamesEachOfItsFilesOnce) {
    LiveSetData show;
    ZLKIT::Common::Json::Reader text(
        R"({ "checkWordEffect": "fire", "attackEffect": "hit_{0}", "cueName": "song", "uniqueComboSets": [
        { "effectAssetName": "fire", "comboCount": 5 }, { "effectAssetName": "stars", "comboCount": 9 }] })");
    ZLKIT::Common::Json::RecordReader(text, ZLKIT::Common::Json::RecordReader::Null::IsNoValue)
        .ReadValue(&show, Engine::TypeOf<LiveSetData>());
    // The fire effect is named twice but listed once, and the placeholder {0} stands for 1 to 7.
    // Effects end in .prefab, the cue in .acb.
    EXPECT_EQ(show.UseAssetList(),
              (std::vector<std::string>{"fire.prefab", "hit_1.prefab", "hit_2.prefab", "hit_3.prefab", "hit_4.prefab",
                                        "hit_5.prefab", "hit_6.prefab", "hit_7.prefab", "stars.prefab", "song.acb"}));
}

}  // namespace

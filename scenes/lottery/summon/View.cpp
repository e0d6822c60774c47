/*
 * Plays the show before the drawn cards by leading an animator from state to state with triggers
 * that depend on the draw's effect types. Setup reads the draw from the repository, which must
 * hold one by then. OnFrame chooses the branches that need no tap, while OnTap answers the one
 * state that waits for the player. Both stop once isAllAnimEnd is set, by the last branch or by
 * EndStage.
 */
#include "api/gacha/Gacha.h"
#include "assets/sound/BgmPlayer.h"
#include "data/cards/GachaData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/lottery/summon/Scene.h"

namespace Ivra::Scenes::Gacha::Summon {

using TextTable = ZLKIT::Text::Manager;

View* View::Create() {
    auto* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/Gacha/Summon/summon", nullptr, "Gacha.Summon");
    view->btnNext->gameObject->SetActive(false);
    view->btnSkip->Setup(TextTable::GetText("gacha_dialog.skip"), [view] {
        if (const auto callback = view->onClickSkip) callback();
    });
    return view;
}

void View::Setup() {
    const auto& draw = *Util::Context::data().GachaRepository().GachaData;
    isMultiGacha = draw.cards.size() > 1;
    const auto next = [this] {
        if (const auto callback = onClickNext) callback();
    };
    animEvent->onEvent = [next](int32_t) { next(); };
    btnNext->Setup(TextTable::GetText("common_next"), next);
    btnTap->onClick.AddListener(this, [this] { OnTap(); });
    // A second Setup would lower the music again, to 0.49 of where it began. OnDestroy gives the
    // volume back.
    BgmPlayer::SetVolume(BgmPlayer::GetVolume() * 0.7f);
    effect_types = draw.effectTypes;
}

void View::SetType(int32_t type, const char* ending) { anim->SetTrigger("type" + std::to_string(type) + ending); }

void View::OnFrame() {
    constexpr int32_t kHeat = 2, kSuperHeat = 3, kSuperSuperHeat = 4;
    // Waits out transitions, so that a state being left doesn't get its trigger again.
    if (isAllAnimEnd || effect_types.empty() || anim->IsInTransition()) return;
    const int32_t grade = Effect(3);
    // Each step asks for a higher grade. Grade 3 goes on at dummy2 (3 >= 2) and at
    // gacha_tap_up03_01 (3 >= 3), then gets type0 at gacha_tap_wood_gold_in (3 < 4), which ends
    // the chain either way.
    const auto decide = [this](bool goesOn, bool isLast = false) {
        SetType(goesOn ? 1 : 0);
        isAllAnimEnd = isLast || !goesOn;
    };
    if (anim->IsInState("dummy0")) {
        SetType(Effect(0));
    } else if (anim->IsInState("dummy1")) {
        SetType(Effect(1));
    } else if (anim->IsInState("dummy2")) {
        btnNext->gameObject->SetActive(true);
        decide(grade >= kHeat);
    } else if (anim->IsInState("gacha_tap_up03_01")) {
        decide(grade >= kSuperHeat);
    } else if (anim->IsInState("gacha_tap_wood_gold_in")) {
        decide(grade >= kSuperSuperHeat, true);
    }
}

void View::OnTap() {
    if (isAllAnimEnd || !anim->IsInState("gacha_tap_stay") || anim->IsInTransition()) return;
    if (isMultiGacha) CreateEffects();
    SetType(Effect(2), isMultiGacha ? "_many" : "");
}

void View::CreateEffects() {
    const auto way = static_cast<size_t>(Effect(2));
    // A negative type becomes a huge size_t and fails the first test. Type 1 needs
    // effectPrefab[2], put at each place of effectRootList[1]; effectPrefab[0] serves all types
    // and comes once, at the root.
    if (way >= effectRootList.size() || way + 1 >= effectPrefab.size()) return;
    for (const auto& place : effectRootList[way].ainmRoot) effectPrefab[way + 1]->Instantiate(place);
    effectPrefab.front()->Instantiate(effectRootList[way].root);
}

void View::EndStage() {
    isAllAnimEnd = true;
    effectObj->SetActive(false);
    anim->gameObject->SetActive(false);
    for (Engine::SceneObject* const button : {btnTap->gameObject, btnNext->gameObject, btnSkip->gameObject}) {
        button->SetActive(false);
    }
}

void View::OnDestroy() { BgmPlayer::ResetVolume(); }

}  // namespace Ivra::Scenes::Gacha::Summon

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Summon::View)
VIEW_TEMPLATE("Prefabs/Gacha/Summon/summon", Ivra::Scenes::Gacha::Summon::View)

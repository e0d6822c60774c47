#include "battle/hand/CardView.h"

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "battle/damage/Element.h"
#include "battle/damage/FieldUtil.h"
#include "battle/damage/Surroundings.h"
#include "battle/hand/CardRayEffect.h"
#include "battle/hand/LiveSetData.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/RoutineHostObj.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/util/ItemUtil.h"
#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "widgets/Bone2DSnapshot.h"
#include "words/logic/WordManager.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::CardView)
VIEW_TEMPLATE("Prefabs/Battle/Card", Ivra::Scenes::Battle::CardView)
VIEW_TEMPLATE("Prefabs/Battle/Card_multi", Ivra::Scenes::Battle::CardView)

namespace Ivra::Scenes::Battle {

using Common::Bone2DSnapshot;

namespace {

// What the battle waits for, until the animations are drawn.
[[maybe_unused]] const bool hasEvents = [] {
    using Engine::Animator;
    Animator::SetMissingEvents("Stay2Out01", {1, 0});
    Animator::SetMissingEvents("Stay2Out02", {1, 0});
    Animator::SetMissingEvents("runAway", {10});
    return true;
}();

}  // namespace

CardView::CardView() = default;
CardView::~CardView() = default;

bool CardView::IsAssist() const { return handIndex == CardManager::AssistHandIndex; }

void CardView::Setup(int32_t index) {
    skillTrigger = Game().cardManager->SkillTriggers[index];
    SetupParts();
}

void CardView::SetupAssist() {
    skillTrigger = Game().cardManager->AssistSkillTrigger();
    SetupParts();
}

void CardView::SetupParts() {
    StateView = charaStatePrefab.Instantiate(charaStateRoot->transform);
    charaImageScale = charaImage->transform->LocalScale();
    eventReceiver->onEvent = [this](int32_t id) { OnAnimEvent(id); };
    ShowPicture(false);
    kanaFrame->gameObject->SetActive(false);
    tutorialEffect->SetActive(false);
    ShowValidAbility(false);
}

void CardView::OnDestroy() {
    if (studio) studio->InitCamera();
}

void CardView::ShowCard(const CharaPtr& chara) {
    // Samples are no copies of the player's, and a placed card has to be shown anew when it comes back.
    const auto copyId = [](const CharaPtr& card) {
        return card && card->param->individual ? card->param->individual->card_id : 0;
    };
    const bool isSame = chara == charaData || (copyId(chara) != 0 && copyId(chara) == copyId(charaData));
    if (!isSame || !kanaFrame->gameObject->IsActiveSelf()) SetCharaData(chara);
}

void CardView::SetCharaData(const CharaPtr& chara) {
    charaData = chara;
    StateView->SetupState(chara);
    kanaFrame->gameObject->SetActive(chara != nullptr);
    if (skillTrigger && !IsAssist()) skillTrigger->gameObject->SetActive(chara != nullptr);
    if (!chara) return;
    kanaFrame->SetKanaM(chara, false);
    if (imgFrame) {
        const auto& master = chara->param->master();
        const std::string element = Element::GetElementName(master ? master->element : 0);
        imgFrame->SetSprite(Engine::Resources::LoadSprite("element/card_" + (element.empty() ? "none" : element)));
        imgFrame->SetEnabled(true);
    }
    ShowSkillTrigger(chara->BadStatus.IsAffectValidated(BadStateType::TuneUp), false);
}

void CardView::ShowSkillTrigger(bool isTuneup, bool isDelay) {
    if (!skillTrigger) return;
    skillTrigger->SetTrigger(charaData->skill(), charaData->superSkill(), charaData->SkillTriggerTexts(),
                             charaData->IsFeverMode(), isTuneup, isDelay);
    ShowForgotten();
}

void CardView::ShowForgotten() {
    if (skillTrigger) skillTrigger->SetForgotten(charaData->BadStatus.IsAffectValidated(BadStateType::Oblivion));
}

void CardView::ChangeSkillTrigger(BadStateType badStateType) {
    if (!charaData) return;
    const bool isTuneup = charaData->BadStatus.IsAffectValidated(BadStateType::TuneUp);
    ShowSkillTrigger(isTuneup, true);
    if (isTuneup && badStateType == BadStateType::TuneUp && skillTrigger) skillTrigger->PlayTuneUpEff();
}

void CardView::ShowRecovered(BadStateType badStateType) {
    using enum BadStateType;
    if (!charaData) return;
    if (badStateType == Curse || badStateType == Pollution) ChangeKana(charaData->Kana);
    if (badStateType == TuneUp || badStateType == Mutation) ChangeSkillTrigger(badStateType);
    if (badStateType == Mutation) UpdateCharaModel();
    if (badStateType == Oblivion) ShowForgotten();
}

void CardView::ReAnimationMultiSkillObject() {
    if (skillTrigger) skillTrigger->ReAnimationMultiSkillObject();
}

void CardView::ChangeKana(const Kana& kana) {
    if (kana.Empty() || !charaData) return;
    charaData->Change(kana);
    kanaFrame->SetKanaM(charaData, false);
    FieldUtil::SetFieldBuffIcon(charaData.get(), true);
    FieldUtil::UpdateCardViewBuffIcon(*this);
}

// The figure.

void CardView::UpdateCharaModel(Loaded callback) {
    if (callback)
        onModelLoaded_ = std::move(callback);  // else whoever waits for the load before this one gets this one
    updateModelRoutine.Stop();
    studio->InitCamera();
    charaImage->SetEnabled(false);
    if (!charaData) return ShowFigure(nullptr, 1);

    const int32_t modelId = charaData->modelId();
    const bool isSmall = Util::Context::isLowMemMachine();
    const TextureSize size = isSmall ? TextureSize::S : TextureSize::M;
    const auto show = [self = Engine::Ref<CardView>(this)](float scale, const Engine::TextureAsset& texture) {
        if (self) self->ShowFigure(texture, scale);
    };
    Engine::Routine load;
    if (Game().CheckRecommendPlayerAnim()) {
        load = studio->TakeAMovie(modelId, Bone2DSnapshot::PosType::FACE, size,
                                  [show](auto*, const Engine::TextureAsset& texture) {
                                      show(Bone2DSnapshot::MovieTextureZoomingRate(), texture);
                                  });
    } else {
        const std::string key = std::to_string(modelId) + (isSmall ? "_S" : "_M");
        if (const auto known = Game().battleResources->GetLodeadTexture(key)) return ShowFigure(known, 1);
        load = Bone2DSnapshot::SnapTextureOnLoad(modelId, Bone2DSnapshot::PosType::FACE,
                                                 [show, key, isSmall](const Engine::TextureAsset& texture) {
                                                     const GameManager* game = GameManager::Instance();
                                                     if (texture && game && !isSmall)
                                                         game->battleResources->AddLodeadTexture(key, texture);
                                                     show(1, texture);
                                                 });
    }
    // A hidden card gets its figure, too, before it is shown.
    updateModelRoutine = Util::RoutineHostObj::GetRoutineHost()->StartRoutine(std::move(load));
}

void CardView::UpdateCharaModelFromPerformanceCheck(int32_t charaId) {
    studio->InitCamera();
    const auto show = [self = Engine::Ref<CardView>(this)](auto*, const Engine::TextureAsset& texture) {
        if (self) self->ShowFigure(texture, Bone2DSnapshot::MovieTextureZoomingRate());
    };
    const TextureSize size = Util::Context::isLowMemMachine() ? TextureSize::S : TextureSize::M;
    StartRoutine(studio->TakeAMovie(charaId, Bone2DSnapshot::PosType::FACE, size, show));
}

void CardView::ShowFigure(const Engine::TextureAsset& texture, float scale) {
    charaImage->SetTexture(texture);
    charaImage->transform->SetLocalScale(charaImageScale * scale);
    ShowPicture(true);
    if (const Loaded callback = std::exchange(onModelLoaded_, {})) callback(handIndex);
}

void CardView::ShowPicture(bool isShown) {
    charaImage->SetEnabled(isShown && charaImage->GetTexture());
    if (imgFrame) imgFrame->SetEnabled(isShown);
}

void CardView::UpdateAssistCharaIcon() {
    if (!charaData || !assistCharaIcon) return;
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetCharaIconPath(charaData->modelId()), assistCharaIcon);
}

void CardView::SetCharaColor(float r, float g, float b, float a) { charaImage->SetColor({r, g, b, a}); }
void CardView::SetTopColor(UiEffect::GradientColor* gradient, const Engine::Color& color) {
    if (!gradient) return;
    gradient->colorTop = color;
    gradient->Refresh();
}

// Motions.

void CardView::StartAppearance(const char* trigger) {
    IsAppearanceAnime = gameObject->IsActive();  // nothing moves on a hidden card
    animCardDrawCtrl->SetTrigger(trigger);
}

void CardView::OnDisable() { IsAppearanceAnime = false; }

void CardView::EnableCardMask(bool isMask) { cardMask->SetEnabled(isMask); }

void CardView::OnAnimEvent(int32_t id) {
    enum { HasAppeared = 0, ShowsCard = 1, RunsAway = 10, ShowsIcons = 11 };
    switch (id) {
        case HasAppeared:
            IsAppearanceAnime = false;
            break;
        case ShowsCard:
            EnableCardMask(false);
            break;
        case RunsAway:
            isRunAwayAutoMove = true;
            break;
        case ShowsIcons:
            buffIconRoot->SetActive(true);
            break;
        default:
            break;
    }
}

// Abilities that help against what lies on the slots.

bool CardView::CheckValidAbility() {
    using enum Common::GetAbilityFlags;
    Common::AbilityAffects valid;
    if (charaData) {
        for (const auto& affect : charaData->GetReleasedAbilityAffects(LimitBonus | Amulet, true)) {
            if (!affect->IsNoneOrEnableLuckBoost(charaData->Luck(), charaData->Rarity())) continue;
            if (Game().wordManager->IsValidAbility(static_cast<int32_t>(affect->type))) valid.push_back(affect);
        }
    }
    abilityIconLayout->Layout(valid);
    ShowValidAbility(!valid.empty());
    return !valid.empty();
}

void CardView::ShowValidAbility(bool isShow) {
    constexpr int32_t HighRarity = 4;
    const bool isHigh = charaData && charaData->Rarity() >= HighRarity;
    abilityIconRoot_->SetActive(isShow);
    validAbilityHigh->SetActive(isShow && isHigh);
    validAbilityLow->SetActive(isShow && !isHigh);
}

void CardView::ResetValidIcon() { abilityIconLayout->ResetValidIcon(); }

void CardView::UpdateKanaExtraAbility() {
    if (!charaData || Game().BattleData->IsQuiz()) return;
    kanaFrame->UpdateKanaExtraAbility();
    FieldUtil::SetFieldBuffIcon(charaData.get(), true);
}

// Live battles.

Engine::Routine CardView::SetupLiveEffect() {
    const auto show = Game().liveSetData;
    if (!show || show->TraileEffect().empty()) co_return;
    co_await LoadFromAb(show->TraileEffect() + ".prefab", [this](const Engine::TemplateAsset& effect) {
        RayEffect = ZLKIT::GUI::Manager::Create<CardRayEffect>(effect, transform, "Battle");
        RayEffect->transform->SetSiblingIndex(0);  // below the card's letter
    });
}

Engine::Routine CardView::LoadFromAb(std::string path, std::function<void(const Engine::TemplateAsset&)> callback) {
    co_await Game().battleResources->LoadAbObject(path, {});
    const GameManager* game = GameManager::Instance();
    const auto loaded = game && game->battleResources ? game->battleResources->GetLodeadObject(path) : nullptr;
    if (loaded) callback(loaded);
}

}  // namespace Ivra::Scenes::Battle

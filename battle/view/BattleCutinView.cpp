#include "battle/view/BattleCutinView.h"

#include "api/master/Card.h"
#include "api/master/Item.h"
#include "assets/sound/VoicePlayer.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "data/cards/CharaData.h"
#include "data/cards/EquipData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "widgets/Bone2DSnapshot.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::SkillCutinView)
REGISTER_COMPONENT(Ivra::Scenes::Battle::EquipCutinView)
REGISTER_COMPONENT(Ivra::Scenes::Battle::BattleCutinView)
VIEW_TEMPLATE("Prefabs/Battle/BtlCutIn", Ivra::Scenes::Battle::SkillCutinView)
VIEW_TEMPLATE("Prefabs/Battle/BtlCutIn_Low", Ivra::Scenes::Battle::SkillCutinView)
VIEW_TEMPLATE("Prefabs/Battle/BtlSuperSkillCutIn", Ivra::Scenes::Battle::SkillCutinView)
VIEW_TEMPLATE("Prefabs/Battle/BtlSuperSkillCutIn_Low", Ivra::Scenes::Battle::SkillCutinView)
VIEW_TEMPLATE("Prefabs/Battle/cutin_btl_uniq_metamorphose_00", Ivra::Scenes::Battle::SkillCutinView)
VIEW_TEMPLATE("Prefabs/Battle/btl_equip_CutIn", Ivra::Scenes::Battle::EquipCutinView)
VIEW_TEMPLATE("Prefabs/Battle/view_Cutin", Ivra::Scenes::Battle::BattleCutinView)

namespace Ivra::Scenes::Battle {

using Engine::Routine;

namespace {

void Show(Engine::Text* text, const std::string& shown) {
    if (text) text->SetText(shown);
}

void Show(Engine::Image* image, const std::vector<Engine::SpriteAsset>& sprites, int32_t element) {
    if (image && element >= 1 && element <= std::ssize(sprites)) image->SetSprite(sprites[element - 1]);
}

void Show(Engine::RawImage* image, const Engine::TextureAsset& picture) {
    if (!image) return;
    image->SetTexture(picture);
    image->SetEnabled(picture != nullptr);
}

// The card appears in another form than its own.
bool IsOtherForm(const Common::CharaData& chara) { return chara.param->baseId() != chara.modelId(); }

const std::string& SuperSkillName(const Common::SkillData& skill, const Common::CharaData& chara) {
    const Common::SkillAffect* main = skill.mainAffect();
    const bool isRaging =
        main && main->category == Common::SkillCategory::FuryBurst && chara.damageCount >= main->count_max;
    return isRaging ? skill.nameEx : skill.name;
}

}  // namespace

void SkillCutinView::OnCreate() {
    Engine::Animator::SetMissingEvents("cutin", {1, 0});
    eventReceiver->onEvent = [this](int32_t id) {
        isWaitSkip |= id == 1;
        isPlayEnd |= id == 0;
    };
}

void SkillCutinView::Open() {
    isPlayEnd = isWaitSkip = false;
    gameObject->SetActive(true);
    animator->SetTrigger("cutin");
}

void SkillCutinView::SetElement(int32_t element) {
    Show(backgroundImage_, backgrounds, element);
    Show(skillNamePlate_, skillNamePlates, element);
}

void SkillCutinView::SetTexts(const AttackParam& attacker) {
    const Common::CharaData& chara = *attacker.charaData;
    const auto& master = *chara.param->master();
    const bool isSuperSkill = attacker.enableSuperSkill && attacker.superSkill && !IsOtherForm(chara);
    const auto& skill = isSuperSkill ? attacker.superSkill : attacker.skill;
    if (!skill) return;
    const std::string& name = isSuperSkill ? SuperSkillName(*skill, chara) : skill->name;
    Show(skillNameText_, name);
    Show(skillNameTextShadow_, name);
    Show(skillAffectText_, skill->text);
    Show(skillText_, isSuperSkill ? master.card_spskill : master.card_skill);
    Show(wordText_, chara.Kana.String());
}

void SkillCutinView::SetCharaImage(const Engine::TextureAsset& picture) {
    Show(charaImage_, picture);
    for (Engine::RawImage* image : charaImageSub_) Show(image, picture);
}

Routine EquipCutinView::Play(std::shared_ptr<Common::EquipData> equip) {
    itemName->SetText(equip->master->equip_item_name);
    for (Engine::Image* image : itemImages) Util::ImageResourceManager::LoadFromAB(equip->GetEquipImagePath(), image);
    gameObject->SetActive(true);
    animator->SetTrigger("cutin");
    co_await Engine::NextFrame{};
    while (animator->NormalisedTime() < 1) co_await Engine::NextFrame{};
    gameObject->SetActive(false);
}

Routine BattleCutinView::SetupAsync() {
    skillCutinViewSrc = Make(IsHighQuality() ? "Prefabs/Battle/BtlCutIn" : "Prefabs/Battle/BtlCutIn_Low");
    co_await Engine::NextFrame{};
    superSkillCutinViewSrc =
        Make(IsHighQuality() ? "Prefabs/Battle/BtlSuperSkillCutIn" : "Prefabs/Battle/BtlSuperSkillCutIn_Low");
}

SkillCutinView* BattleCutinView::Make(const char* path) {
    auto* panel = ZLKIT::GUI::Manager::Create<SkillCutinView>(path, skillCutin, "Battle");
    if (panel) panel->gameObject->SetActive(false);
    return panel;
}

bool BattleCutinView::IsUniqueCutin(const AttackParam& attacker, bool isMetamorphose, bool hasMetamorphose) {
    if (!IsHighQuality() || !attacker.enableSuperSkill) return false;
    return hasMetamorphose ? isMetamorphose : !attacker.charaData->param->master()->unique_cutin_name.empty();
}

// A panel that can't be had leaves the ordinary one.
Routine BattleCutinView::LoadUniquePanel(std::string name, bool isMetamorphose) {
    if (uniquePanel_) Engine::SceneObject::Destroy(uniquePanel_->gameObject);
    uniquePanel_ = nullptr;
    if (!name.empty()) {
        const std::string path = name + ".prefab";
        co_await Game().battleResources->LoadAbObject(path, {});
        if (const auto panel = Game().battleResources->GetLodeadObject(path)) {
            uniquePanel_ = ZLKIT::GUI::Manager::Create<SkillCutinView>(panel, skillCutin, "Battle");
        }
    }
    if (!uniquePanel_ && isMetamorphose) uniquePanel_ = Make("Prefabs/Battle/cutin_btl_uniq_metamorphose_00");
}

Routine BattleCutinView::PlayVoice(AttackerPtr attacker, Engine::Ref<Common::Bone2DModel> figure) {
    const Common::CharaData& chara = *attacker->charaData;
    if (!VoicePlayer::IsDownloaded() || chara.BadStatus.IsAffectValidated(BadStateType::Mutation)) co_return;
    constexpr int32_t Skill = 0, OnlySuperSkill = 2;
    const bool isOnly =
        attacker->enableSuperSkill && chara.param->evolveStatus() == Common::CardData::EvolveStatus::UNAVAILABLE;
    const std::string voice = chara.param->GetVoiceName(attacker->enableSuperSkill);
    co_await Game().battleResources->LoadSoundResource(voice);
    const auto playback = VoicePlayer::Play(voice, isOnly ? OnlySuperSkill : Skill);
    if (figure && playback && playback->IsValid()) figure->StartLipSync();
}

Routine BattleCutinView::ShowCutIn(AttackerPtr attacker, bool isMetamorphose, bool hasMetamorphose) {
    SkillCutinView* panel = attacker->enableSuperSkill ? superSkillCutinViewSrc : skillCutinViewSrc;
    if (IsUniqueCutin(*attacker, isMetamorphose, hasMetamorphose)) {
        co_await LoadUniquePanel(attacker->charaData->param->master()->unique_cutin_name, isMetamorphose);
        if (uniquePanel_) panel = uniquePanel_;
    }
    if (!panel) co_return;

    Engine::Ref<Common::Bone2DModel> figure;
    Engine::TextureAsset picture;
    const Common::Bone2DSnapshot::Filmed take = [&figure, &picture](auto* model, Engine::TextureAsset taken) {
        figure = model;
        picture = std::move(taken);
    };
    co_await Party().GetPlayer(attacker->controllerIndex)->LoadSkillCutinModel(attacker, take);
    if (showCutinView_ && showCutinView_ != panel) showCutinView_->gameObject->SetActive(false);
    showCutinView_ = panel;
    panel->SetElement(attacker->element);
    panel->SetTexts(*attacker);
    panel->SetCharaImage(picture);
    panel->Open();
    Enemies().PauseEnemyAnime(true);
    Enemies().SetAllFocus(false);
    StartRoutine(PlayVoice(attacker, figure));
    StartRoutine(HideAtEnd(panel, figure));
    while (showCutinView_ && !showCutinView_->isWaitSkip && !showCutinView_->isPlayEnd) co_await Engine::NextFrame{};
}

// The next cut-in may be on its way, with a figure of its own.
Routine BattleCutinView::HideAtEnd(Engine::Ref<SkillCutinView> panel, Engine::Ref<Common::Bone2DModel> figure) {
    while (panel && !panel->isPlayEnd) co_await Engine::NextFrame{};
    if (panel) panel->gameObject->SetActive(false);
    if (figure && Player::CutinStudio().Model() == figure) Player::CutinStudio().InitCamera();
    if (panel == showCutinView_) Enemies().PauseEnemyAnime(false);
}

Routine BattleCutinView::ShowEquipCutin(std::shared_ptr<Common::EquipData> equip) {
    if (!equipCutinView) {
        equipCutinView =
            ZLKIT::GUI::Manager::Create<EquipCutinView>("Prefabs/Battle/btl_equip_CutIn", skillCutin, "Battle");
    }
    co_await equipCutinView->Play(std::move(equip));
}

}  // namespace Ivra::Scenes::Battle

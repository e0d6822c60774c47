/*
 * Shows a card as an icon with its face, letter, rarity, skill, abilities, race and badges, and
 * with a panel of values if one is asked for. Create picks the template and prepares the icon;
 * SetCardData or SetCharaData then store card and character together and call Reset, which fills
 * in what the display type allows or clears it all. OnFrame follows a change of the card's model
 * and stops waiting for slow pictures. SetActive and SetMask set the brightness apart from the
 * content.
 */
#include "widgets/CharaIconView.h"

#include <algorithm>

#include "api/master/Card.h"
#include "data/cards/CharaData.h"
#include "data/cards/Rarity.h"
#include "data/cards/SkillData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Common {

using Util::ImageResourceManager;
using Util::ItemUtil;

namespace {

constexpr Engine::Color kGrey{0.5f, 0.5f, 0.5f, 1};
constexpr float kLongestLoad = 1;  // seconds

void SetShown(const Engine::OptionalRef<Engine::SceneObject>& object, bool isShown) {
    if (object) object->SetActive(isShown);
}

// A picture that is still on its way doesn't come any more.
void Hide(Engine::Image* image) {
    if (!image) return;
    ImageResourceManager::LoadFromAB("", image);
    image->SetEnabled(false);
}

}  // namespace

CharaIconView* CharaIconView::Create(Engine::Transform* parent, const std::string& groupName, DisplayType dp) {
    const bool hasType = dp != DisplayType::INVALID;
    // All valid types share the template of DISPLAY_TYPE_Z, and Reset decides by displayType_ what
    // is seen of it. With INVALID the icon keeps the type that it came with.
    const auto type = static_cast<int32_t>(hasType ? DisplayType::DISPLAY_TYPE_Z : DisplayType::INVALID);
    auto* icon = ZLKIT::GUI::Manager::Create<CharaIconView>(ItemUtil::GetIconUIName(type), parent, groupName);
    if (!icon) return nullptr;
    if (hasType) icon->displayType_ = dp;
    icon->Setup();
    return icon;
}

void CharaIconView::Setup() {
    SetActive(true);
    AllElementsOff();
    // Cleared before adding, so that a second Setup doesn't make one tap count twice.
    btnEvent->onClick.Clear();
    btnEvent->onClick.AddListener(this, [this] { OnClick(); });
    btnEvent->onLongPress.Clear();
    btnEvent->onLongPress.AddListener(this, [this] { OnLongClick(); });
    transform->SetLocalPosition({});
    transform->SetLocalScale({1, 1, 1});
}

void CharaIconView::OnClick() {
    // The callback is copied first, so that it may replace onClick while it runs.
    if (const auto callback = onClick; callback && CanBeClicked()) callback(*this);
}

void CharaIconView::OnLongClick() {
    if (const auto callback = onLongClick; callback && CanBeClicked()) callback(*this);
}

void CharaIconView::SetCardData(const std::shared_ptr<CardData>& card) {
    cardData_ = card;
    // Has to change together with cardData_, because Reset reads the character without a check
    // once there is a card.
    charaData_ = card ? std::make_shared<CharaData>(card) : nullptr;
    if (paramPart_) paramPart_->SetCardData(card);
    Reset();
}

void CharaIconView::SetCharaData(const std::shared_ptr<CharaData>& chara) {
    charaData_ = chara;
    cardData_ = chara ? chara->param : nullptr;
    if (paramPart_) paramPart_->SetCardData(cardData_);
    Reset();
}

void CharaIconView::Reset() {
    using enum DisplayType;
    // The pictures that are asked for below get the full time limit.
    clearLoadingCount();
    // This comes before the check of the type, so that a missing card clears icons of type INVALID
    // as well.
    if (!cardData_ || !cardData_->master()) return AllElementsOff();
    if (displayType_ == INVALID || !iconChara) return;

    iconChara->gameObject->SetActive(true);
    RefreshPicture();
    RefreshTouch();
    if (displayType_ != DISPLAY_TYPE_A) {
        const Http::Card::CardBase& row = *cardData_->master();
        UpdateKana(row.rarity, row.element, charaData_->Kana.String());
        ShowRarity();
    }
    const bool hasAbilities = displayType_ == DISPLAY_TYPE_F || displayType_ == DISPLAY_TYPE_Z;
    const bool hasSkill = hasAbilities || displayType_ == DISPLAY_TYPE_E;
    const bool hasRace = hasSkill || displayType_ == DISPLAY_TYPE_I || displayType_ == DISPLAY_TYPE_L;
    SetSkillIconActive(hasSkill);
    SetAbilityIconActive(hasAbilities);
    SetRaceIconActive(hasRace);
    // Other types leave the badge as it is.
    if (displayType_ == DISPLAY_TYPE_I || displayType_ == DISPLAY_TYPE_L) {
        SetShown(imgGachaBadge, displayType_ == DISPLAY_TYPE_L);
    }
}

void CharaIconView::AllElementsOff() {
    for (const auto& image : {iconChara, iconFront, imgKanaBg, imgSkill, imgRace, rarityImage}) Hide(image);
    // Forgets the model, or RefreshPicture would take the face for shown when the same card comes
    // back.
    dispModelId = 0;
    RefreshTouch();
    SetParamType(ParamType::ALL_OFF);
    if (txtKana) txtKana->SetText("");
    SetAbilityIconActive(false);
    for (const auto& badge : {objEventOpenBadge, imgGachaBadge, imgStageBadge, imgCheck}) SetShown(badge, false);
    // Only a panel that SetParamType made is destroyed here. Another one has just been set to
    // ALL_OFF and stays.
    if (createParamParts) DropPanel();
}

// The face.

void CharaIconView::RefreshPicture() {
    if (!cardData_ || !iconChara || cardData_->modelId() == dispModelId) return;
    // Stored before loading, so that the following frames don't ask for the same file again, even
    // if it never comes.
    dispModelId = cardData_->modelId();
    Load(ItemUtil::GetCharaIconPath(dispModelId), iconChara);
}

// A face that can't be had takes no touches: then the slot does.
void CharaIconView::RefreshTouch() {
    if (slot) slot->isTouchTarget = dispModelId != 0 && iconChara->isTouchTarget;
}

void CharaIconView::OnFrame() {
    RefreshPicture();  // the player may have chosen another one
    if (!isLoading) return;
    loadingTimeOut -= Engine::Time::Delta();
    if (loadingTimeOut >= 0) return;
    // Ends the waiting, not the loads: their callbacks may still come. One that does takes the
    // count to -1, and Load puts it back to 0.
    isLoading = false;
    loadingCount = 0;
}

void CharaIconView::clearLoadingCount() {
    loadingCount = 0;
    loadingTimeOut = kLongestLoad;
}

void CharaIconView::Load(const std::string& file, Engine::Image* image) {
    // Counted before the request, so that the number is right even if the callback comes at once.
    ++loadingCount;
    ImageResourceManager::LoadFromAB(file, image, [self = Engine::Ref<CharaIconView>(this)] {
        // The reference is empty when the icon has gone in the meantime. Otherwise the last
        // picture ends the waiting: of three, the first two only lower the count to 2 and 1.
        if (!self || --self->loadingCount > 0) return;
        self->loadingCount = 0;
        self->isLoading = false;
    });
}

// Most of the small pictures are at hand.
void CharaIconView::LoadPacked(const std::string& file, Engine::Image* image) {
    const auto* context = Util::Context::Instance();
    auto sprite = context ? context->getPackSprite(file) : nullptr;
    // What isn't in the pack is loaded and counted like a face. A packed picture is there at once
    // and needs no count.
    if (!sprite) return Load(file, image);
    image->SetMaterial(context->getPackMaterial());
    image->SetSprite(std::move(sprite));
    // Hide may have switched the image off before.
    image->SetEnabled(true);
}

// What stands on it.

void CharaIconView::UpdateKana(int32_t rarity, int32_t element, const std::string& kana) {
    // There are two families of frames, up to SR and above it: a card above SR with element 3 gets
    // kana_frame_1_3.png.
    const int32_t family = rarity > RARITY_SR ? 1 : 0;
    if (imgKanaBg) LoadPacked(Engine::Format("kana_frame_{0:0}_{1:0}.png", {family, element}), imgKanaBg);
    if (txtKana) txtKana->SetText(kana);
}

Engine::SpriteAsset CharaIconView::GetRaritySprite(const CardData* card) {
    constexpr const char *RarityIconPath = "Sprites/Rarity/spr_icon_rality{0:00}_{1}", *RarityIconTypeGold = "l";
    if (!card) return nullptr;
    // Rarity 5 leads to spr_icon_rality05_l.
    const std::string path = Engine::Format(RarityIconPath, {card->Rarity(), RarityIconTypeGold});
    return Util::Context::data().resourcesContainer().LoadSprite(path);
}

void CharaIconView::ShowRarity() {
    if (!rarityImage) return;
    rarityImage->SetSprite(GetRaritySprite(cardData_.get()));
    rarityImage->SetEnabled(true);
    // A new picture has to take on the brightness that the icon has now.
    RarityOff(isActive);
}

void CharaIconView::SetSkillIconActive(bool active) {
    if (!imgSkill) return;
    std::shared_ptr<const SkillData> skill;
    if (active && cardData_) {
        const auto hasIcon = [](const auto& candidate) { return candidate && !candidate->IconName().empty(); };
        // The super skill goes first once it is unlocked, but only if it has an icon. Otherwise
        // the normal skill takes the slot, and without an icon there either, the slot stays
        // hidden.
        if (cardData_->IsUnlockSuperSkill() && hasIcon(charaData_->superSkill())) skill = charaData_->superSkill();
        if (!skill && hasIcon(charaData_->skill())) skill = charaData_->skill();
    }
    // Comes before the new request, so that a picture for the previous card can't arrive in this
    // slot.
    Hide(imgSkill);
    if (skill) ImageResourceManager::LoadFromAB(ItemUtil::GetSkillIconPath(skill.get()), imgSkill);
}

void CharaIconView::SetAbilityIconActive(bool active) {
    // All slots go off first, as the new card may have fewer icons than the last one.
    for (const auto& slot : imgAbilities) slot->gameObject->SetActive(false);
    if (!active || !charaData_) return;
    const std::vector<std::string> icons = AntiGimmickIcons();
    // Icons beyond the slots are left out: of five icons, three slots show the first three.
    for (size_t i = 0; i < std::min(icons.size(), imgAbilities.size()); ++i) {
        imgAbilities[i]->gameObject->SetActive(true);
        Load(ItemUtil::GetAbilityIconPath(icons[i]), imgAbilities[i]);
    }
}

// One for each gimmick that the card can deal with; the stronger ability counts.
std::vector<std::string> CharaIconView::AntiGimmickIcons() const {
    AbilityDatas best;
    for (const auto& ability : charaData_->GetReleasedAbilities(GetAbilityFlags::LimitBonus)) {
        const auto isAgainstGimmick = [](const auto& affect) {
            return AbilityTypeExtension::IsAntiGimmickType(affect->type);
        };
        // One effect against a gimmick is enough to get in, whichever it is, but the comparison
        // below goes by the main effect.
        if (!ability || std::ranges::none_of(ability->abilityAffect(), isAgainstGimmick)) continue;
        const auto main = ability->mainAffect();
        const auto same =
            std::ranges::find_if(best, [&main](const auto& other) { return other->mainAffect()->type == main->type; });
        // A new type adds an icon at the end. For a known one, a super ability takes the place of
        // a plain one, and otherwise the first stays, so that the order doesn't change.
        if (same == best.end()) {
            best.push_back(ability);
        } else if (main->IsSuperAntiGimmick() && !(*same)->mainAffect()->IsSuperAntiGimmick()) {
            *same = ability;
        }
    }
    std::vector<std::string> icons;
    for (const auto& ability : best) icons.push_back(ability->IconName(0, true));
    return icons;
}

void CharaIconView::SetRaceIconActive(bool active) {
    Hide(imgRace);
    // A species of 0 leaves the slot hidden.
    if (active && cardData_ && cardData_->master()->species > 0) SetRaceIcon(cardData_->master()->species);
}

void CharaIconView::SetRaceIcon(int32_t race) {
    if (imgRace) LoadPacked(ItemUtil::GetRaceIconPath(race, ItemUtil::IconSize::SMALL), imgRace);
}

void CharaIconView::SetKana(bool isShown) {
    // Switches the object and not the image, because LoadPacked enables the image again with the
    // next card.
    if (imgKanaBg) imgKanaBg->gameObject->SetActive(isShown);
}

void CharaIconView::SetCheck(bool isChecked) { SetShown(imgCheck, isChecked); }
void CharaIconView::EnableStageBadge(bool enable) { SetShown(imgStageBadge, enable); }

void CharaIconView::SetLeaderAbilityActiveEffect(bool isLeaderAbilityActive) {
    SetShown(leaderAbilityActiveEffect, isLeaderAbilityActive);
}

void CharaIconView::PlayAnimSetChara(bool playAnim) {
    if (!playAnim || !animSetChara) return;
    animSetChara->gameObject->SetActive(false);  // from the beginning
    animSetChara->gameObject->SetActive(true);
    animSetChara->SetTrigger("entry");
}

void CharaIconView::SetIconCharaRaycastTarget(bool flg) {
    if (iconChara) iconChara->isTouchTarget = flg;
    // The slot's flag is derived from that of the face and would otherwise keep its old value.
    RefreshTouch();
}

// The panel.

void CharaIconView::SetParamType(ParamType type) {
    paramType_ = type;
    // The panel is made when a type first needs it. It has missed earlier calls of SetActive, so
    // it is given the brightness right away.
    if (type != ParamType::ALL_OFF && !paramPart_) {
        paramPart_ = CharaParamPart::Create(objRoot, "Chara");
        createParamParts = true;
        if (paramPart_) paramPart_->SetActive(isActive);
    }
    if (paramPart_) paramPart_->SetType(type);
}

void CharaIconView::ChangeAddParts(ParamType type) {
    // The old panel has to go first, since SetParamType makes a new one only when there is none.
    DropPanel();
    SetParamType(type);
    // Gives the new panel its card. Without a card this ends in AllElementsOff, which drops the
    // panel again.
    SetCardData(cardData_);
}

void CharaIconView::DropPanel() {
    if (paramPart_) Engine::SceneObject::Destroy(paramPart_->gameObject);
    // Cleared at once, so that SetParamType sees that there is no panel.
    paramPart_ = nullptr;
    createParamParts = false;
}

// How bright it is.

void CharaIconView::SetActive(bool active) {
    isActive = active;
    if (paramPart_) paramPart_->SetActive(active);
    const Engine::Color color = active ? Engine::Color{} : kGrey;
    for (const auto& image : {iconChara, imgKanaBg, imgRace, imgSkill}) {
        if (image) image->SetColor(color);
    }
    for (const auto& slot : imgAbilities) slot->SetColor(color);
    for (const auto& badge : {imgGachaBadge, imgStageBadge}) {
        if (auto* image = badge ? badge->GetComponent<Engine::Image>() : nullptr) image->SetColor(color);
    }
    // Only type K ties this badge to the brightness; for other types it stays as it is.
    if (displayType_ == DisplayType::DISPLAY_TYPE_K) SetShown(objEventOpenBadge, active);
    RarityOff(active);
}

void CharaIconView::SetMask(bool enable) {
    // About 0.47, which goes to the alpha of the face as well. The rarity doesn't darken with the
    // mask but keeps to isActive.
    constexpr float kDark = 120 / 256.f;
    if (iconChara) iconChara->SetColor(enable ? Engine::Color{kDark, kDark, kDark, kDark} : Engine::Color{});
    RarityOff(isActive);
}

void CharaIconView::RarityOff(bool active) {
    // Changes the colour alone: the picture stays visible, grey or bright.
    if (rarityImage) rarityImage->SetColor(active ? Engine::Color{} : kGrey);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::CharaIconView)
VIEW_TEMPLATE("Prefabs/_Common/UI/chara_icon", Ivra::Scenes::Common::CharaIconView)
VIEW_TEMPLATE("Prefabs/_Common/UI/chara_icon_z", Ivra::Scenes::Common::CharaIconView)

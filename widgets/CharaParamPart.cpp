/*
 * Draws a small panel that tells one thing about a card: its level and luck, a single value, a
 * luck requirement or a note. SetCardData stores the card and calls Reset, which hides what was
 * shown, chooses a branch by type_ and lets the Show methods place a group and fill its text and
 * digits. The setters for the type, the luck requirement and the level check only store their
 * values, so they have to come before the card or be followed by another Reset. The grey state is
 * kept apart in isActive and laid over the result by Tint.
 */
#include "widgets/CharaParamPart.h"

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/text/TextManager.h"

namespace Ivra::Scenes::Common {

using Util::ImageResourceManager;
using Util::ItemUtil;

namespace {

constexpr const char* kPath = "Prefabs/_Common/UI/chara_param";
constexpr std::string_view kPlain = "#FFFFFFFF", kFull = "#00FF00FF", kShort = "#FF0000FF";
constexpr Engine::Color kGrey{0.5f, 0.5f, 0.5f, 1};

// The same number as digits and as a text, whichever of them the panel has. The pattern's {0} is the number.
void ShowNumber(ZLKIT::GUI::TextWithIcon* text, CardNumDisp::CardNumDisp* digits, const char* pattern, int32_t number,
                std::string_view color) {
    if (digits) digits->setNum(number, color);
    if (!text) return;
    // The colour goes round the number before the pattern is filled, so in "LV.{0}" a full level
    // 70 turns green while "LV." keeps the colour of the text. A plain number goes in without a
    // colour tag.
    const std::string shown =
        color == kPlain ? std::to_string(number) : Engine::Format("<color={0}>{1}</color>", {color, number});
    // ShowLuck hides its text for a card with perfect luck, so the text must be switched on again
    // for the next card.
    text->gameObject->SetActive(true);
    ZLKIT::GUI::TextManager::SetTextRaw(text, Engine::Format(pattern, {shown}));
}

template <class T>
void SetShown(const Engine::OptionalRef<T>& widget, bool isShown) {
    if (widget) widget->gameObject->SetActive(isShown);
}

}  // namespace

CharaParamPart* CharaParamPart::Create(Engine::Transform* parent, const std::string& groupName) {
    auto* panel = ZLKIT::GUI::Manager::Create<CharaParamPart>(kPath, parent, groupName);
    if (panel) panel->Setup();
    return panel;
}

void CharaParamPart::Setup() {
    // Whatever offset and scale the template has, the panel sits unscaled at the origin of its
    // parent.
    transform->SetLocalPosition({});
    transform->SetLocalScale({1, 1, 1});
    AllObjectOff();
}

void CharaParamPart::SetCardData(const std::shared_ptr<CardData>& card) {
    cardData_ = card;
    Reset();
}

void CharaParamPart::EvolveSetLuk(int32_t needLuck, int32_t haveLuck) {
    needLuk = needLuck;
    this->haveLuck = haveLuck;
}

void CharaParamPart::SetBonus(const std::string& bonusText) {
    if (txtText) txtText->SetText(bonusText);
}

// Texts that share a group keep their own state here; the Show methods switch them when they fill
// the group.
void CharaParamPart::AllObjectOff() {
    for (const auto& marker : {imgIconLV, imgIconLVFullMax, imgIconLuk}) SetShown(marker, false);
    for (const auto& group : {objPosLv, objPosLuk, objPosImgTxt, objPosTxt}) group->gameObject->SetActive(false);
    SetShown(txtLvUp, false);
    SetShown(imgInfoBase, false);
    if (imgNoPoss) imgNoPoss->SetActive(false);
}

void CharaParamPart::Reset() {
    using enum ParamType;
    // With a card, these two types leave the panel exactly as it stands, including what an earlier
    // type has shown. Without a card they are cleared like the others.
    if (cardData_ && (type_ == ONLY_NO || type_ == RELEASE_TIP)) return;
    AllObjectOff();
    if (!cardData_) return;
    const Http::Card::CardInfo* owned = cardData_->individual.get();
    switch (type_) {
        case LEVEL_AND_LUK:
            // Level and luck need the player's own copy of the card. Without one the panel stays
            // empty, as no group has been placed yet.
            if (!owned) return;
            Place(*objPosLv, pos_left);
            Place(*objPosLuk, pos_right);
            ShowLevel(owned->lv);
            ShowLuck();
            break;
        case ONLY_LEVEL:
        case LEVEL_UP:
            if (!owned) return;
            Place(*objPosLv, type_ == LEVEL_UP ? pos_left : pos_center);
            ShowLevel(owned->lv);
            break;
        case ONLY_LUK:
            if (!owned) return;
            Place(*objPosLuk, {15, 0});
            ShowLuck();
            break;
        case ONLY_HP:
            // Unlike the level, a value is shown for a card the player doesn't own too, as 0. The
            // koedama share is added to the card's own: 3000 and 200 give 3200.
            ShowValue(ItemUtil::GetHPIconPath(ItemUtil::IconSize::SMALL), owned ? owned->hp + owned->koedama_hp : 0);
            break;
        case ONLY_ATK:
            ShowValue(ItemUtil::GetATKIconPath(), owned ? owned->atk + owned->koedama_atk : 0);
            break;
        case ONLY_LB:
            ShowValue(ItemUtil::GetLbIconPath(), owned ? owned->bonus_pt : 0);
            break;
        case EVOLVE:
            ShowEvolveLuck();
            break;
        case HAVE_CHARA:
            ShowNote("battle_popup_recommend_have_chara", true);
            break;
        case NO_HAVE_CHARA:
            ShowNote("battle_popup_recommend_no_have_chara", false);
            break;
        case NO_EVOLVED:
            ShowNote("battle_popup_recommend_no_evolved", false);
            break;
        case NO_RELEASED:
            ShowNote("battle_popup_recommend_no_released", false);
            break;
        case BONUS_UP:
            ShowNote(nullptr, false);
            break;
        default:
            break;
    }
    // This has to follow the switch, since ShowNote may just have switched imgNoPoss on and Tint
    // takes it off again for a grey panel.
    if (!isActive) Tint();
}

void CharaParamPart::Place(Engine::Transform& group, Engine::Vector2 position) {
    SetShown(imgInfoBase, true);
    group.gameObject->SetActive(true);
    group.SetLocalPosition({position.x, position.y, 0});
}

void CharaParamPart::ShowLevel(int32_t level) {
    // At the card's final level a marker stands in for the number, so text and digits keep only
    // their label. IsMaxParam then decides which of the two markers is shown.
    if (cardData_->IsMaxLevel(level)) {
        if (txtLv) txtLv->SetText("LV.");
        if (numDispLv) numDispLv->setLvOnly();
        const bool isPerfect = cardData_->IsMaxParam(0);
        SetShown(imgIconLV, !isPerfect);
        SetShown(imgIconLVFullMax, isPerfect);
        return;
    }
    SetShown(imgIconLV, false);
    SetShown(imgIconLVFullMax, false);
    const int32_t highest = cardData_->BaseMaster->max_lv;
    const bool isFull = level >= highest;
    if (type_ == ParamType::ONLY_LEVEL && !checkLvMax) {
        ShowNumber(txtLv, numDispLv, "LV.{0}", level, kShort);
    } else {
        // A level above max_lv is cut down to it, except for LEVEL_UP. With a max_lv of 70, level
        // 72 reads 70 in green, or 72 in green for LEVEL_UP; level 65 reads 65 in plain white.
        const bool showsLevel = !isFull || type_ == ParamType::LEVEL_UP;
        ShowNumber(txtLv, numDispLv, "LV.{0}", showsLevel ? level : highest, isFull ? kFull : kPlain);
    }
}

void CharaParamPart::LevelUpByBattleResult(int32_t level, int32_t levelUp) {
    if (!cardData_) return;
    // The type must change before ShowLevel runs, which would otherwise cut the level to max_lv.
    // It stays LEVEL_UP afterwards, so a later Reset shows the level again but not the number of
    // levels gained.
    type_ = ParamType::LEVEL_UP;
    AllObjectOff();
    Place(*objPosLv, pos_left);
    ShowLevel(level);
    SetShown(txtLvUp, true);
    if (txtLvUp) txtLvUp->SetText(std::to_string(levelUp));
}

void CharaParamPart::ShowLuck() {
    const bool isPerfect = cardData_->IsMaxLuk();
    SetShown(imgIconLuk, isPerfect);
    // With perfect luck the marker replaces both forms of the number. Otherwise luck is cut to
    // max_luk: with a limit of 90, a luck of 95 reads 90 in green.
    if (isPerfect) {
        SetShown(txtLuk, false);
        if (numDispLuk) numDispLuk->setNULL();
        return;
    }
    const int32_t luck = cardData_->Luck(), highest = cardData_->BaseMaster->max_luk;
    const bool isFull = luck >= highest;
    ShowNumber(txtLuk, numDispLuk, "{0}", isFull ? highest : luck, isFull ? kFull : kPlain);
}

void CharaParamPart::ShowValue(const std::string& icon, int32_t value) {
    Place(*objPosImgTxt, pos_center);
    // ShowEvolveLuck uses the same group with the other text, so each of the two hides what the
    // other one shows.
    SetShown(txtEvolveText, false);
    if (imgIcon) ImageResourceManager::LoadFromAB(icon, imgIcon);
    SetShown(txtImgText, true);
    // The text never goes below 0, while the digits get the value as it is.
    if (txtImgText) txtImgText->SetText(value < 1 ? "0" : Engine::FormatNumber(value, "# ###"));
    if (numDispTxt) numDispTxt->setNum(value, kPlain);
}

void CharaParamPart::ShowEvolveLuck() {
    Place(*objPosImgTxt, pos_center);
    SetShown(txtImgText, false);
    if (numDispTxt) numDispTxt->setNULL();
    if (imgIcon) ImageResourceManager::LoadFromAB(ItemUtil::GetLukIconPath(), imgIcon);
    if (!txtEvolveText) return;
    txtEvolveText->gameObject->SetActive(true);
    // A negative haveLuck stands for no luck at all and gives a red dash. With 5 needed, 3 reads
    // as a red 3 before /5, and 5 or more stays uncoloured. The defaults, -1 and 1, give the dash
    // before /1.
    const char* pattern = haveLuck < 0         ? "<color=#FF0000FF>-</color> /{1}"
                          : haveLuck < needLuk ? "<color=#FF0000FF>{0}</color>/{1}"
                                               : "{0}/{1}";
    ZLKIT::GUI::TextManager::SetTextRaw(txtEvolveText, Engine::Format(pattern, {haveLuck, needLuk}));
}

// Without a key the text is the one that SetBonus has given.
void CharaParamPart::ShowNote(const char* key, bool isPossessed) {
    Place(*objPosTxt, pos_center);
    if (imgNoPoss) imgNoPoss->SetActive(!isPossessed);
    SetShown(txtPossText, isPossessed);
    SetShown(txtText, !isPossessed);
    Engine::Text* text = isPossessed ? txtPossText : txtText;
    if (text && key) text->SetText(ZLKIT::Text::Manager::GetText(key));
}

void CharaParamPart::SetActive(bool active) {
    isActive = active;
    Tint();
}

void CharaParamPart::Tint() {
    const Engine::Color color = isActive ? Engine::Color{} : kGrey;
    const std::initializer_list<Engine::Graphic*> graphics = {imgInfoBase, imgIconLV, imgIconLVFullMax, imgIconLuk,
                                                              txtLv,       txtLuk,    imgLuk,           imgIcon,
                                                              txtImgText,  txtText,   txtPossText};
    for (Engine::Graphic* graphic : graphics) {
        if (graphic) graphic->SetColor(color);
    }
    for (Number* number : std::initializer_list<Number*>{numDispLv, numDispLuk, numDispTxt}) {
        if (number) number->setActive(isActive);
    }
    // Making the panel active again doesn't bring this back; the next ShowNote does.
    if (imgNoPoss && !isActive) imgNoPoss->SetActive(false);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::CharaParamPart)
VIEW_TEMPLATE("Prefabs/_Common/UI/chara_param", Ivra::Scenes::Common::CharaParamPart)

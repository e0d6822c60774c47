#include "devtools/screens/DebugCharaInfoView.h"

#include <algorithm>
#include <utility>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "battle/flow/GameManager.h"
#include "battle/flow/View.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/SkillData.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Debug::Battle::CharaInfo {

using Common::BuffCategory;
using Engine::Decimal;
using Scenes::Battle::BadStateType;
using Scenes::Battle::GameManager;

namespace {

Decimal Percent(int32_t total, int32_t base) {
    return base == 0 || total == 0 ? 0 : (Decimal(total) / base * 100).Truncate();
}

template <class Enum>
std::string NameOf(Enum value) {
    const char* const name = Engine::EnumName(value);
    return name ? name : std::to_string(static_cast<int32_t>(value));
}

std::string Describe(const std::string& title, const Common::SkillData* skill) {
    std::string text = title;
    if (!skill) return text;
    for (const Common::SkillAffect& affect : skill->skillAffect) {
        text += Engine::Format("{0}:{1},{2},{3},{4},{5},{6}",
                               {NameOf(affect.category), affect.word2_val, affect.word3_val, affect.word4_val,
                                affect.word5_val, affect.word6_val, affect.word7_val});
        if (affect.category == Common::SkillCategory::DamageConvergence)
            text += ":収束倍率" + std::to_string(affect.ex_rate);
        text += "/ ";
    }
    return text;
}

void ShowHandButton(bool isOpen) { GameManager::Instance()->view->foreView->MenuBtnView->HandsBtnImageChange(isOpen); }

}  // namespace

DebugCharaInfoView* DebugCharaInfoView::Create() {
    if (instance) return instance;
    instance = ZLKIT::GUI::Manager::Create<DebugCharaInfoView>("Prefabs/Debug/DebugCharaInfo", nullptr, "Battle", "",
                                                               ZLKIT::GUI::Layer::Debug);
    if (!instance) return nullptr;
    instance->Setup();
    instance->gameObject->SetActive(false);
    return instance;
}

void DebugCharaInfoView::Setup() {
    prev->onClick.AddListener(this, [this] { Turn(-1); });
    next->onClick.AddListener(this, [this] { Turn(1); });
    close->onClick.AddListener(this, [this] { CloseWindow(); });
}

void DebugCharaInfoView::Turn(int32_t way) {
    const auto count = static_cast<int32_t>(allChara.size());
    if (count == 0) return;
    index = (index + way + count) % count;
    UpdateInfo(*allChara[index]);
}

void DebugCharaInfoView::OpenWindow(const Chara& character, const Common::CharaDatas& characters) {
    const GameManager* const game = GameManager::Instance();
    if (!game || game->IsTutorial || game->isDisconnectActionProcessing) return;
    if (dispCharaId == character->param->baseId()) return CloseWindow();

    allChara = characters;
    const auto isSame = [&character](const Chara& other) {
        const auto &mine = character->param->individual, &his = other->param->individual;
        return other == character || (mine && his && mine->card_id == his->card_id);
    };
    const auto found = std::ranges::find_if(allChara, isSame);
    index = found == allChara.end() ? -1 : static_cast<int32_t>(found - allChara.begin());
    gameObject->SetActive(true);
    game->view->foreView->CloseDetailWindow();
    ShowHandButton(true);
    UpdateInfo(*character);
}

void DebugCharaInfoView::CloseWindow() {
    if (!gameObject->IsActiveSelf()) return;
    dispCharaId = 0;
    index = -1;
    gameObject->SetActive(false);
    ShowHandButton(false);
}

void DebugCharaInfoView::UpdateInfo(const Common::CharaData& cd) {
    using Engine::Format;
    dispCharaId = cd.param->baseId();
    textName->SetText(cd.param->master() ? cd.param->master()->name : "");
    textHp->SetText(Format("HP {0} / {1} ({2}%)", {cd.baseHp, cd.TotalHp(), Percent(cd.TotalHp(), cd.baseHp)}));
    textAtk->SetText(Format("ATK {0} / {1} ({2}%)", {cd.baseAtk, cd.TotalAtk(), Percent(cd.TotalAtk(), cd.baseAtk)}));
    textCrt->SetText(
        Format("クリティカル 発生率 {0}% ダメージ補正 {1}%", {cd.TotalCrtRate(), (cd.TotalCrtDmg() * 100).Truncate()}));

    std::string resistances;
    for (int32_t state = 1; state < static_cast<int32_t>(BadStateType::TypeNum); ++state) {
        const auto type = static_cast<BadStateType>(state);
        resistances += Format("{0} {1}% :", {NameOf(type), cd.BadStatus.GetAffectRegistValue(type)});
    }
    textBadStatusResist->SetText(resistances);

    const Common::BuffList& buffs = cd.buffList;
    const Common::BuffStatus* const barrier = buffs.GetBuffStatus(BuffCategory::BarrierBadStatus);
    textEtc->SetText(
        Format("[バフ] 攻撃:{0}-{1}%/ 防御:{2}-{3}%/ 挑発:{4}-{5}%/ 状態異常バリア:{6}/ [被ダメ回数] {7}/ [コンボ回数] "
               "{8}/ [穢れ] {9}",
               {buffs.GetBuffLevel(BuffCategory::Atk), buffs.GetBuffAffect(BuffCategory::Atk),
                buffs.GetBuffLevel(BuffCategory::Defense), buffs.GetBuffAffect(BuffCategory::Defense),
                buffs.GetBuffLevel(BuffCategory::Attract), buffs.GetBuffAffect(BuffCategory::Attract),
                NameOf(barrier ? static_cast<BadStateType>(barrier->subCategory) : BadStateType::None), cd.damageCount,
                cd.ComboCount, cd.inpureSkillCount}));
    textSkill->SetText(Describe("[わざ倍率] ", cd.skill().get()));
    textSuperSkill->SetText(Describe("[すごわざ倍率] ", cd.superSkill().get()));
}

}  // namespace Ivra::Scenes::Debug::Battle::CharaInfo

REGISTER_COMPONENT(Ivra::Scenes::Debug::Battle::CharaInfo::DebugCharaInfoView)

#include "battle/hand/CharaIconView.h"

#include "data/cards/CharaData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/assets/Resources.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

REGISTER_COMPONENT(Ivra::Scenes::Common::CharaIconView)
VIEW_TEMPLATE("Prefabs/_Common/UI/chara_icon_z", Ivra::Scenes::Common::CharaIconView)

namespace Ivra::Scenes::Common {

using Util::ImageResourceManager;
using Util::ItemUtil;

CharaIconView* CharaIconView::Create(Engine::Transform* parent) {
    constexpr int32_t DISPLAY_TYPE_Z = 8;
    auto* icon = ZLKIT::GUI::Manager::Create<CharaIconView>(ItemUtil::GetIconUIName(DISPLAY_TYPE_Z), parent);
    if (icon) icon->SetCharaData(nullptr);
    return icon;
}

void CharaIconView::SetCharaData(const std::shared_ptr<CharaData>& chara) {
    for (Engine::Image* image : {iconChara.Get(), imgKanaBg.Get(), imgSkill.Get(), rarityImage.Get()}) {
        image->SetEnabled(chara != nullptr);
    }
    txtKana->SetText(chara ? chara->Kana.String() : "");
    if (!chara) return;
    const int32_t rarity = chara->Rarity();
    const auto frame = Engine::Format("Sprites/Kana/S/kana_frame_{0}_{1}", {rarity > 4 ? 1 : 0, chara->KanaElement()});
    imgKanaBg->SetSprite(Engine::Resources::LoadSprite(frame));
    rarityImage->SetSprite(
        Engine::Resources::LoadSprite(Engine::Format("Sprites/Rarity/spr_icon_rality{0:00}_l", {rarity})));
    ImageResourceManager::LoadFromAB(ItemUtil::GetCharaIconPath(chara->modelId()), iconChara);
    const auto skill = chara->superSkill() ? chara->superSkill() : chara->skill();
    imgSkill->SetEnabled(skill != nullptr);
    if (skill) ImageResourceManager::LoadFromAB(ItemUtil::GetSkillIconPath(skill.get()), imgSkill);
}

}  // namespace Ivra::Scenes::Common

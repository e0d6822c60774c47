/*
 * Shows for a moment what a bomb does. BombContent::Of sorts the affect into damage, heal or buff,
 * and SetBombType picks the picture and the text to match. Whoever calls Open has to call Close.
 */
#include "battle/gimmick/BombTypeView.h"

#include "battle/damage/Element.h"
#include "battle/flow/GameManager.h"
#include "data/cards/EnemyData.h"
#include "data/resources/SceneResourceContainer.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick {

namespace {

constexpr size_t kHealSprite = 8;

}  // namespace

// The enemies' values decide the type, and playerValue is the party's share of that same type. A
// val of 50 with a damage_val_pl of 0 gives Damage with 0, as does an affect with nothing set.
BombContent BombContent::Of(const Common::EnemySkillAffect& affect) {
    if (affect.val >= 1) return {BombType::Damage, affect.damage_val_pl};
    if (affect.recovery_val >= 1) return {BombType::Heal, affect.recoery_val_pl};
    if (affect.buff_turn_num >= 1) return {BombType::Buff, affect.buff_turn_num_pl};
    return {};
}

BombTypeView* BombTypeView::Open(Engine::Transform* parent, const Common::EnemySkillAffect& affect) {
    Engine::SceneObject* object = GameManager::Instance()->battleResources->InstantiateLoadObject(
        "Prefabs/Battle/btl_information_gimmick", parent);
    // Callers must test the result: it is nullptr if the template can't be made or lacks the
    // component.
    auto* view = object ? object->GetComponent<BombTypeView>() : nullptr;
    if (view) view->SetBombType(affect);
    return view;
}

void BombTypeView::SetBombType(const Common::EnemySkillAffect& affect) {
    const BombContent content = BombContent::Of(affect);
    const bool isDamage = content.type == BombType::Damage;
    // Damage takes the sprite of its element, or 0 if the element isn't a valid one. Heal takes 8,
    // and buff 9 because the comparison adds 1.
    const size_t sprite = isDamage ? (Element::CheckElementEnable(affect.gimmick_element) ? affect.gimmick_element : 0)
                                   : kHealSprite + (content.type == BombType::Buff);
    Engine::Image* image = isDamage ? imgBombType : imgTreasureType;
    // If the list is too short, the image keeps the sprite it has.
    if (sprite < sprBombTypes.size()) image->SetSprite(sprBombTypes[sprite]);
    imgBombType->gameObject->SetActive(isDamage);
    imgTreasureType->gameObject->SetActive(!isDamage);
    objBombSpark->SetActive(isDamage);
    // The arrow is seen only if the party can gain something too.
    objArrow->SetActive(content.playerValue > 0);
    txtDesc->SetText(!isDamage ? content.type == BombType::Heal ? "奪い合い回復" : "奪い合いバフ"
                     : content.playerValue > 0 ? "奪い合いダメージ"
                                               : "解除しないと大ダメージ");
}

void BombTypeView::Close() {
    gameObject->SetActive(false);
    Engine::SceneObject::Destroy(gameObject);
}

}  // namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick

REGISTER_COMPONENT(Ivra::Scenes::Battle::Gimmick::OrderGimmick::BombTypeView)
VIEW_TEMPLATE("Prefabs/Battle/btl_information_gimmick", Ivra::Scenes::Battle::Gimmick::OrderGimmick::BombTypeView)

#pragma once

#include "battle/gimmick/GimmickCautionView.h"

namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick {

struct BombContent {
    BombType type = BombType::Damage;
    int32_t playerValue = 0;  // what it is worth for the party
    static BombContent Of(const Common::EnemySkillAffect& affect);
};

// Tells in one line what a bomb does, while it is laid.
class BombTypeView : public Engine::Component {
public:
    static BombTypeView* Open(Engine::Transform* parent, const Common::EnemySkillAffect& affect);
    void Close();

protected:
    Engine::Ref<Engine::Image> imgBombType;      // of a bomb that hurts
    Engine::Ref<Engine::Image> imgTreasureType;  // of the others
    Engine::Ref<Engine::Text> txtDesc;
    Engine::Ref<Engine::SceneObject> objArrow;
    Engine::Ref<Engine::SceneObject> objBombSpark;
    std::vector<Engine::SpriteAsset> sprBombTypes;  // by element, then heal and buff

public:
    RECORD(BombTypeView, imgBombType, imgTreasureType, txtDesc, objArrow, objBombSpark, sprBombTypes)

private:
    void SetBombType(const Common::EnemySkillAffect& affect);
};

}  // namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick

#pragma once

#include <vector>

#include "battle/gimmick/WordGimmickUnit.h"

namespace Ivra::Scenes::Battle {

// Shows by how much the card will be weakened, and how much stronger it grows when it resists.
class AtkDownGimmickUnit : public WordGimmickUnit {
public:
    void Show(int32_t debuff, int32_t buff);
    void SwitchDebuffRoot(bool isActive) { debuffRoot->SetActive(isActive); }
    void SwitchBuffRoot(bool isActive) { buffRoot->SetActive(isActive); }

protected:
    Engine::Ref<Engine::SceneObject> debuffRoot;
    std::vector<Engine::Ref<Engine::SceneObject>> debuffSymbol = std::vector<Engine::Ref<Engine::SceneObject>>(3);
    Engine::Ref<Engine::SceneObject> buffRoot;
    std::vector<Engine::Ref<Engine::SceneObject>> buffSymbol = std::vector<Engine::Ref<Engine::SceneObject>>(3);

public:
    DERIVED_RECORD(AtkDownGimmickUnit, WordGimmickUnit, debuffRoot, debuffSymbol, buffRoot, buffSymbol)
};

}  // namespace Ivra::Scenes::Battle

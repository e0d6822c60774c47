#pragma once

#include <vector>

#include "battle/gimmick/WordGimmickUnit.h"
#include "engine/ui/Image.h"

namespace Ivra::Scenes::Battle {

// Shows by how much the card will be weakened, and how much stronger it grows when it resists.
class AtkDownGimmickUnit : public WordGimmickUnit {
public:
    void Show(int32_t debuff, int32_t buff);
    void SwitchDebuffRoot(bool isActive) { debuffRoot->SetActive(isActive); }
    void SwitchBuffRoot(bool isActive) { buffRoot->SetActive(isActive); }
    // The buff glows in the colour of the card's letter.
    void SwitchMaterial(int32_t element);

protected:
    Engine::Ref<Engine::SceneObject> debuffRoot;
    std::vector<Engine::Ref<Engine::SceneObject>> debuffSymbol = std::vector<Engine::Ref<Engine::SceneObject>>(3);
    Engine::Ref<Engine::SceneObject> buffRoot;
    std::vector<Engine::Ref<Engine::SceneObject>> buffSymbol = std::vector<Engine::Ref<Engine::SceneObject>>(3);
    Engine::Ref<Engine::Image> thunder;
    std::vector<Engine::Color> thunderMaterials;  // by element, from fire on

public:
    DERIVED_RECORD(AtkDownGimmickUnit, WordGimmickUnit, debuffRoot, debuffSymbol, buffRoot, buffSymbol, thunder,
                   thunderMaterials)
};

}  // namespace Ivra::Scenes::Battle

#include "battle/enemy/EnemyLayoutView.h"

#include <algorithm>
#include <string>

#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Battle {

EnemyLayoutView* EnemyLayoutView::Create(Engine::Transform* parent) {
    auto* view = ZLKIT::GUI::Manager::Create<EnemyLayoutView>("Prefabs/Battle/EnemyLayout", parent, "Battle");
    if (view) view->transform->SetLocalPosition({});
    return view;
}

Engine::Transform* EnemyLayoutView::GetPos(int32_t enemyNum, int32_t order) const {
    const std::string name = "pos" + std::to_string(enemyNum) + std::to_string(order);
    const auto place =
        std::find_if(enemyPoses.begin(), enemyPoses.end(), [&](const auto& pos) { return pos && pos->name == name; });
    return place == enemyPoses.end() ? nullptr : (*place)->transform;
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::EnemyLayoutView)

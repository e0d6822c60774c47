#include "framework/core/scene/Attribute.h"

namespace ZLKIT::Scene {

void Results::Set(const SceneID& id, Engine::Value result) {
    for (auto& [known, value] : results_) {
        if (known != id) continue;
        value = std::move(result);
        return;
    }
    results_.emplace_back(id, std::move(result));
}

std::shared_ptr<Attribute> Attribute::Backable() {
    auto attribute = NoReturn();
    attribute->backable = true;
    return attribute;
}

std::shared_ptr<Attribute> Attribute::NoReturnNoAnim() {
    auto attribute = NoReturn();
    attribute->currentEndAnim = attribute->nextStartAnim = false;
    return attribute;
}

std::shared_ptr<Attribute> Attribute::BackableNoAnim() {
    auto attribute = NoReturnNoAnim();
    attribute->backable = true;
    return attribute;
}

}  // namespace ZLKIT::Scene

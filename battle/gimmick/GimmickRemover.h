/*
 * Ends the gimmicks of a chosen controller class within a mixed list.
 */
#pragma once

#include <memory>
#include <vector>

#include "battle/gimmick/WordGimmickController.h"

namespace Ivra::Scenes::Battle {

class GimmickRemover {
public:
    // Ends all gimmicks of one kind.
    template <class T>
    static void RemoveGimmick(const std::vector<std::shared_ptr<WordGimmickController>>& controllers) {
        // Runs over a copy, so the caller's list may change while a gimmick ends.
        for (const auto& controller : std::vector(controllers)) {
            if (dynamic_cast<T*>(controller.get())) controller->RemoveGimmick();
        }
    }
};

}  // namespace Ivra::Scenes::Battle

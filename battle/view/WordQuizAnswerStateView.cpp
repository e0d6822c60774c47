/*
 * Switches between the pictures for "doing" and "done", or hides both with their root, and keeps
 * the last state readable.
 */
#include "battle/view/WordQuizAnswerStateView.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void WordQuizAnswerStateView::Activate(Type type) {
    State = type;
    root->SetActive(type != Type::None);
    doing->SetActive(type == Type::Doing);
    done->SetActive(type == Type::Done);
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::WordQuizAnswerStateView)

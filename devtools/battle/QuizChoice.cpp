#include "devtools/battle/QuizChoice.h"

#include <memory>
#include <vector>

#include "battle/flow/GameManager.h"
#include "data/cards/BattleData.h"
#include "devtools/screens/DbgQuizListView.h"

namespace Ivra::Scenes::Battle::DebugMenu {

using Debug::Battle::DbgQuizListCellView;
using Debug::Battle::DbgQuizListView;

namespace {

struct Choice {
    std::vector<std::shared_ptr<const Http::Battle::QuizBase>> questions;
    int index = -1;
};

void Show(DbgQuizListView& view, const std::shared_ptr<Choice>& choice) {
    view.Setup("問題をえらぶ", "", {}, Common::Dialog::Size::Large, {});
    view.onClickClose = [&view] { view.Close(-1); };
    view.closeAction = [&view](int32_t) { Engine::SceneObject::Destroy(view.gameObject); };
    const auto update = [list = view.reuseScroll, choice](int index, Engine::SceneObject* item) {
        auto* const cell = item->GetComponent<DbgQuizListCellView>();
        cell->SetView(*choice->questions[index]);
        cell->SetBadgeNo(index == choice->index);
        cell->onClick = [list, choice, index] {
            choice->index = index;
            list->Refresh();
        };
    };
    view.reuseScroll->onStartItem = view.reuseScroll->onUpdateItem = update;
    view.reuseScroll->Setup(static_cast<int>(choice->questions.size()), 0);
    view.btnApply->onClick.AddListener(&view, [&view, choice] {
        if (choice->index >= 0) {
            for (auto& [wave, questions] : GameManager::Instance()->BattleData->QuizBasePerWave) {
                questions.assign(questions.size(), choice->questions[choice->index]);
            }
        }
        view.Close(0);
    });
}

}  // namespace

void OpenQuizChoice() {
    const auto choice = std::make_shared<Choice>();
    for (const auto& [wave, questions] : GameManager::Instance()->BattleData->QuizBasePerWave) {
        choice->questions.insert(choice->questions.end(), questions.begin(), questions.end());
    }
    DbgQuizListView::CreateReady<DbgQuizListView>(
        "Prefabs/Debug/DbgQuizList", [&](DbgQuizListView& view) { Show(view, choice); }, "Battle");
}

}  // namespace Ivra::Scenes::Battle::DebugMenu

#include "devtools/screens/DbgQuizListView.h"

#include "data/context/Context.h"
#include "engine/object/ClassRegistry.h"
#include "words/dictionary/WordDictionaryManager.h"
#include "words/facts/WordMaster.h"

namespace Ivra::Scenes::Debug::Battle {

void DbgQuizListCellView::OnCreate() {
    badge->SetActive(false);
    txtBadge = badge->GetComponentInChildren<Engine::Text>(true);
    btn->onClick.AddListener(this, [this] {
        if (const auto callback = onClick) callback();
    });
}

void DbgQuizListCellView::SetView(const Http::Battle::QuizBase& quiz) {
    const auto answer = Util::Context::GetWordDictionaryManager().GetWordMasterParamForce(quiz.answer_word_id);
    txtAnswer->SetText(answer ? answer->text : "");
    txtQuestion->SetText(quiz.question);
    txtId->SetText(std::to_string(quiz.quiz_id));
    pictFlag->SetActive(!quiz.file_name.empty());
}

void DbgQuizListCellView::SetBadgeNo(int32_t number) {
    badgeNo_ = number;
    if (txtBadge) txtBadge->SetText(std::to_string(number));
    badge->SetActive(number > 0);
}

}  // namespace Ivra::Scenes::Debug::Battle

REGISTER_COMPONENT(Ivra::Scenes::Debug::Battle::DbgQuizListCellView)
REGISTER_COMPONENT(Ivra::Scenes::Debug::Battle::DbgQuizListView)

#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "api/master/Wave.h"
#include "engine/object/OptionalRef.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/common/dialog/View.h"

namespace Ivra::Scenes::Debug::Battle {

// One question of a quiz battle, with its answer.
class DbgQuizListCellView : public Engine::Component {
public:
    std::function<void()> onClick;
    Engine::Ref<Engine::Text> txtId, txtAnswer, txtQuestion;
    Engine::Ref<Engine::SceneObject> pictFlag;  // it comes with a picture
    Engine::Ref<Engine::Button> btn;
    Engine::Ref<Engine::SceneObject> badge;  // with a number, unless that is 0
    RECORD(DbgQuizListCellView, txtId, txtAnswer, txtQuestion, pictFlag, btn, badge)

    void SetView(const Http::Battle::QuizBase& quiz);
    int32_t BadgeNo() const { return badgeNo_; }
    void SetBadgeNo(int32_t number);

protected:
    void OnCreate() override;

private:
    Engine::Ref<Engine::Text> txtBadge;
    int32_t badgeNo_ = 0;
};

// The list of questions.
class DbgQuizListView : public Common::Dialog::View {
public:
    Engine::Ref<ZLKIT::GUI::ReuseScroll> reuseScroll;
    Engine::Ref<Engine::Button> btnApply;
    DERIVED_RECORD(DbgQuizListView, Common::Dialog::View, reuseScroll, btnApply)
};

}  // namespace Ivra::Scenes::Debug::Battle

#pragma once

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Map {

// Takes over what an answer says of missions and shows it on the menu's buttons. What it doesn't speak of stays known.
template <class Answer>
void TakeMissionNotices(const Answer& answer) {
    Util::IDataRepository& store = Util::Context::data();
    if constexpr (requires { answer.notice_homework_box; }) {
        if (answer.notice_homework_box) store.SetHomeworkNotice(answer.notice_homework_box);
    }
    if (!answer.notice_panel_boxes.empty()) store.SetPanelMissionNotices(answer.notice_panel_boxes);
    if (const MainMenuView* const menu = MainMenuView::GetInstance()) menu->mapMenu().SetupBadge();
}

}  // namespace Ivra::Scenes::Map

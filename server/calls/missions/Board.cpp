#include "framework/net/http/ResCode.h"
#include "server/calls/home/Part.h"
#include "server/rules/Boards.h"
#include "server/rules/Evolutions.h"
#include "server/rules/Missions.h"
#include "server/rules/Presents.h"
#include "server/rules/Users.h"

// The mission boards.

namespace {

Json PanelHomework(PlayerCall& call) {
    const int64_t type = call.form.Number("panel_type");
    if (type != 0 && type != 1) throw Refusal{CommonResCode::ILLEGAL_ARGUMENT, ""};
    auto answer = Boards::Look(call, call.player, static_cast<Boards::Type>(type));
    answer.user = Users::Describe(call, call.player);
    answer.notice_present_box = Presents::Notice(call, call.player);
    answer.notice_evolve_box = Evolutions::Notice(call);
    answer.notice_homework_box = Missions::Notice(call, call.player);
    answer.notice_panel_boxes = Boards::Notices(call, call.player);
    return ToAnswer(answer);
}
ANSWER("PanelHomework.do", PanelHomework)

void TellBoards(PlayerCall& call, HomeAnswer& answer) {
    answer.notice_panel_boxes = Boards::Notices(call, call.player);
    answer.panel_icon_images = Boards::Icons(call, call.player);
}
HOME_PART(TellBoards)

}  // namespace

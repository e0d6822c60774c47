#include "widgets/TimeRemainingView.h"

#include "data/util/Static.h"
#include "engine/object/ClassRegistry.h"

void TimeRemainingView::Set(int64_t end_ts) {
    using Ivra::Util::Static;
    if (end_ts <= 0) return;
    if (type == Type::Text) return txtValue->SetText(Static::GetRemainModelTransfer(end_ts));
    const Static::TimeDateSet left = Static::GetRemindTime_TimeDateSet(end_ts);
    txtValue->SetColor(left.type > 0 ? colorPink : colorWhite);
    if (txtTimeUnit) txtTimeUnit->SetText(left.strDatetime);
    txtValue->SetText(std::to_string(left.time));
}

REGISTER_COMPONENT(TimeRemainingView)

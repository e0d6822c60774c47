/*
 * Asks for the item count each frame but rebuilds the text only when it has changed. Starting at
 * -1 makes a count of 0 show too.
 */
#include "data/util/components/CPDisplay.h"

#include "data/util/ItemUtil.h"
#include "data/util/IvraCommon.h"
#include "engine/object/ClassRegistry.h"

namespace {

constexpr int32_t kPaidCurrency = 100001;  // an item

}  // namespace

void CPDisplay::OnFrame() {
    const int32_t count = Ivra::Util::ItemUtil::GetItemPossessionNum(kPaidCurrency);
    if (count == CPNum) return;
    CPNum = count;
    textCPNum->SetText(Ivra::Util::IvraCommon::MakeFormatedStringByNum(count));
}

REGISTER_COMPONENT(CPDisplay)

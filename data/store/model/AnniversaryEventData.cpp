/*
 * Copies the server's anniversary info into the client's record; without info the strings stay
 * empty and the end time stays 0.
 */
#include "data/store/model/AnniversaryEventData.h"

#include "api/anniversary/Anniversary.h"

namespace Ivra::Scenes::Common::Anniversary {

AnniversaryEventData::AnniversaryEventData(const Http::Anniversary::AnniversaryEventInfo* info) {
    if (!info) return;
    WebviewURL = info->webview_url.value_or("");
    IconImagePath = info->icon_image;
    EventEndTs = info->end_ts;
}

}  // namespace Ivra::Scenes::Common::Anniversary

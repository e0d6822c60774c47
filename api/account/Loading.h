#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Http {

struct LoadingImg {
    std::string img_name;
    std::string caption;
    int32_t weight{};
    RECORD(LoadingImg, img_name, caption, weight)
};

// A coming period of a trial, with the card that the trial is about.
struct LoadingEvent {
    int32_t event_id{};
    int64_t start_ts{};
    int64_t end_ts{};
    int32_t card_id{};
    int32_t rarity{};
    RECORD(LoadingEvent, event_id, start_ts, end_ts, card_id, rarity)
};

struct Loading {
    std::vector<std::shared_ptr<LoadingImg>> loading_img_list;
    std::vector<std::shared_ptr<LoadingEvent>> loading_event_list;
    RECORD(Loading, loading_img_list, loading_event_list)
};

}  // namespace Ivra::Http

#pragma once

#include <cstdint>
#include <string>

#include "engine/reflect/Record.h"

// Small tables of the screens around the game.

namespace Ivra::Http {

// A picture that leads somewhere. `display_id` is the place where it hangs; times of 0 are no bounds.
struct BannerBase {
    int32_t banner_id{};
    int32_t display_id{};
    int32_t priority{};
    int32_t jump{};
    int32_t jump_param{};
    std::string banner_img;
    std::string url;  // no address: a key of the web-view table
    std::string caption1;
    std::string caption2;
    std::string caption3;
    int32_t term_id{};
    int64_t start_ts{};
    int64_t end_ts{};
    RECORD(BannerBase, banner_id, display_id, priority, jump, jump_param, banner_img, url, caption1, caption2, caption3,
           term_id, start_ts, end_ts)
};

// The address of a web page; "{id}" in it stands for the account's id.
struct WebViewURLBase {
    std::string id_str;
    std::string url;
    RECORD(WebViewURLBase, id_str, url)
};

// The emblem that players wear from a rank on.
struct UserLevelTierBase {
    int32_t require_level{};
    std::string emblem_image_name;
    RECORD(UserLevelTierBase, require_level, emblem_image_name)
};

// A picture with a sound that players send to each other.
struct StampBase {
    int32_t stamp_id{};
    int32_t order{};
    int32_t group_id{};
    std::string stamp_name;
    std::string se_name;
    RECORD(StampBase, stamp_id, order, group_id, stamp_name, se_name)
};

// A period that several rows can share. No table holds them.
struct TermBase {
    int32_t term_id{};
    int32_t inner_id{};
    int32_t type{};
    int64_t start_ts{};
    int64_t end_ts{};
    RECORD(TermBase, term_id, inner_id, type, start_ts, end_ts)
};

}  // namespace Ivra::Http

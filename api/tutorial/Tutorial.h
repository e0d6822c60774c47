#pragma once

#include "api/base/Record.h"
#include "api/user/User.h"

namespace Ivra::Http::Tutorial {

struct TutorialClearResponse : Response {
    int32_t next_step{};
    RECORD(TutorialClearResponse, next_step)
};

// Reports a step of the main tutorial.
struct TutorialClearRequest : Call<TutorialClearRequest, TutorialClearResponse> {
    static constexpr CallSettings call{.path = "TutorialClear.do"};
    int32_t step{};
    FORM_FIELDS(step)
};

struct TutorialGetListResponse : Response {
    std::shared_ptr<User::Tutorial> tutorial;
    RECORD(TutorialGetListResponse, tutorial)
};

// Reports that the tutorial of a single feature was shown.
struct TutorialGetListRequest : Call<TutorialGetListRequest, TutorialGetListResponse> {
    static constexpr CallSettings call{.path = "TutorialGetList.do"};
    int32_t id{};
    FORM_FIELDS(id)
};

}  // namespace Ivra::Http::Tutorial

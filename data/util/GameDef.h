/*
 * Collects constants for result codes, platforms, stores and limits, which code uses without
 * creating an object. As static constexpr members they are implicitly inline, so many source files
 * can include them without a separate definition.
 */
#pragma once

#include <cstdint>

// Numbers that the client and its servers share.
struct GameDef {
    static constexpr int32_t RES_CODE_SUCCESS = 0;
    static constexpr int32_t RES_CODE_ERROR = -1;
    static constexpr int32_t RES_CODE_IAP_VERIFY_FAILURE = 301;
    static constexpr int32_t RES_CODE_IAP_RECEPIT_FOR_OTHER_ACCOUNT = 50201;
    static constexpr int32_t RES_CODE_QIVA_SERVER_CONNECTION_ERROR = 107000;
    static constexpr int32_t RES_CODE_QIVA_REWARD_INTERNAL_ERROR = 107010;

    static constexpr int32_t RES_TYPE_NORMAL = 0, RES_TYPE_RETRY = 1, RES_TYPE_FATAL = 2;
    // LANGUAGE_MAX is no language but lies one past the last, so it has to grow when one is added.
    static constexpr int32_t LANGUAGE_JA = 0, LANGUAGE_EN = 1, LANGUAGE_MAX = 2;
    static constexpr int32_t PLATFORM_NONE = 0, PLATFORM_IOS = 1, PLATFORM_ANDROID = 2;
    static constexpr int32_t STORE_NONE = 0, STORE_APP_STORE = 1, STORE_GOOGLE_PLAY = 2, STORE_T_STORE = 3,
                             STORE_QI360 = 4;
    static constexpr int32_t TRANSFER_PASSWORD_LENGTH_MIN = 8, TRANSFER_PASSWORD_LENGTH_MAX = 16;
};

namespace Ivra {

struct Defines {
    // The quotes only separate digits: the two limits are 999999 and 99999999.
    static constexpr int32_t BTL_DAMAGE_LIMIT = 999'999;  // of one hit
    static constexpr int32_t BTL_DAMAGE_MAX_LIMIT = 99'999'999;
    static constexpr int32_t STAMP_NUM = 12;
    static constexpr int32_t WORD_DETAIL_THEME_COUNT = 10;
};

struct Rig2DLoadBuff {
    static constexpr int32_t Rig2DLoadLimit = 4;  // character models that are loaded at once
};

}  // namespace Ivra

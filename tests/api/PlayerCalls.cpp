#include "Calls.h"
#include "api/account/Account.h"
#include "api/dictionary/Dictionary.h"
#include "api/map/Map.h"
#include "api/notification/Notification.h"
#include "api/setting/Setting.h"
#include "api/stage/Stage.h"
#include "api/stamp/Stamp.h"
#include "api/storymap/StoryMap.h"
#include "api/tutorial/Tutorial.h"
#include "api/user/UserCalls.h"

using namespace Ivra::Http;

static const ListCalls<
    UrlRequest, RegistAccountRequest, LoginRequest, BaseDataRequest, QivaInviteRequest,
    AccountTransfer::AccountTransferAppleIDRegisterRequest, AccountTransfer::AccountTransferAppleIDRequest,
    User::GetEmblemListRequest, User::GetProfileRequest, User::UpdateProfileRequest, User::UserProfileRequest,
    User::UserRecoverApRequest, Setting::GetUserItemListRequest, Setting::GetUserWordListRequest,
    Tutorial::TutorialClearRequest, Tutorial::TutorialGetListRequest, Notification::UserGetNotificationRequest,
    Notification::UserSetNotificationRequest, Dictionary::GetDictionaryListRequest, Map::MapRequest,
    Map::CollectSilverRequest, Stage::StageRequest, StoryMap::GetStoryMapListRequest, StoryMap::GetStoryAreaListRequest,
    StoryMap::GetStoryStageListRequest, Stamp::GetStampListRequest, Stamp::UpdateStampDeckRequest>
    calls;

#include "Calls.h"
#include "api/battlepass/BattlePass.h"
#include "api/collectword/CollectWordRanking.h"
#include "api/dbg/Dbg.h"
#include "api/event/EventCalls.h"
#include "api/eventportal/EventPortal.h"
#include "api/home/HomeCalls.h"
#include "api/home/MiniGame.h"
#include "api/home/UserLevelReward.h"
#include "api/homework/HomeworkCalls.h"

using namespace Ivra::Http;

static const ListCalls<
    Home::HomeRequest, Home::GetQuestDataRequest, Home::GetTowerDataRequest, Home::GetTrialEventDataRequest,
    Home::MiniGameEntranceRequest, Home::MiniGameResultRequest, Home::UserLevelRewardListRequest,
    Home::UserLevelRewardZavuveriListRequest, Event::EventHomeworkListRequest, Event::GetTrialCycleRequest,
    Event::GetTrialLibraryListRequest, Event::GetTrialScheduleRequest, Event::LibraryOpenRequest,
    Event::RecoveryLibraryPointRequest, EventPortal::GetEventPortalListRequest, Homework::HomeworkListRequest,
    Homework::HomeworkGroupListRequest, Homework::HomeworkRecvRequest, Homework::HomeworkBrowserOpenRequest,
    Homework::PanelHomeworkRequest, CollectWord::CollectWordRankingRequest, BattlePass::GetBattlePassDetailRequest,
    Dbg::DbgCardAddRequest, Dbg::DbgCardListRequest, Dbg::DbgIapPurchaseRequest, Dbg::DbgItemEditRequest,
    Dbg::DbgQuestAddRequest, Dbg::DbgTutorialRequest>
    calls;

#include "Calls.h"
#include "api/amulet/Amulet.h"
#include "api/battle/BattleContinue.h"
#include "api/battle/BattleEntry.h"
#include "api/battle/BattleResult.h"
#include "api/card/DeckCalls.h"
#include "api/card/EvolveNavi.h"
#include "api/card/GrowthCalls.h"
#include "api/presentbox/PresentBox.h"

using namespace Ivra::Http;

static const ListCalls<
    Battle::BattleEntryCheckRequest, Battle::BattleEntryRequest, Battle::BattleResultRequest,
    Battle::BattleContinueRequest, Battle::BattleRetireRequest, Amulet::AmuletEquipRequest,
    PresentBox::PresentListRequest, PresentBox::PresentRecvHistoryRequest, PresentBox::PresentRecvRequest,
    Card::SelectCardRequest, Card::SelectDeckRequest, Card::UpdateDeckRequest, Card::SelectClearedDeckRequest,
    Card::SetClearedDeckRequest, Card::RecommendDeckRequest, Card::UserCardSetDispRequest, Card::LvUpCardRequest,
    Card::KoedamaUpCardRequest, Card::EvolveCardRequest, Card::UpdateLimitBonusRequest, Card::ResetLimitBonusRequest,
    Card::SwitchUnisonCardRequest, Card::ResetUnisonCardRequest, Card::EvolveNaviRequest,
    Card::EvolveMaterialListRequest, Card::EvolveMaterialPlaceListRequest, Card::GetCardObtainRouteRequest>
    calls;

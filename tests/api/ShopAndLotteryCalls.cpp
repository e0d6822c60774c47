#include "Calls.h"
#include "api/exchange/ExchangeCalls.h"
#include "api/gacha/GachaCalls.h"
#include "api/gacha/SelectGacha.h"
#include "api/iap/Iap.h"
#include "api/iap/ProductCalls.h"
#include "api/multigacha/MultiGachaCalls.h"
#include "api/shop/ShopCalls.h"

using namespace Ivra::Http;
using namespace ZLKIT::HttpRequest::InAppPurchase;

static const ListCalls<
    Shop::ShopRequest, Shop::ShopBuyRequest, Iap::StartIapPurchaseGoogleRequest, Iap::VerifyIapPurchaseGoogleRequest,
    Iap::AcknowledgeIapPurchaseGoogleRequest, Iap::CompleteIapPurchaseGoogleRequest, CpProductListRequest,
    CpBuyCheckRequest, UserAgeChangeExecRequest, ConfirmIapUnderAgeRequest, StartIapPurchaseAppleRequest,
    CompleteIapPurchaseAppleRequest, AbortIapPurchaseAppleRequest, Gacha::GachaRequest, Gacha::GachaExecRequest,
    Gacha::GachaLineUpRequest, Gacha::GachaHistoryRequest, Gacha::GachaPresentExecRequest,
    Gacha::SelectGachaCandidateRequest, Gacha::SelectGachaSaveRequest, Gacha::AllSelectGachaCandidateRequest,
    Gacha::AllSelectGachaSaveRequest, MultiGacha::StartMultiGachaSessionRequest,
    MultiGacha::JoinMultiGachaSessionRequest, MultiGacha::ConfirmMultiGachaRequest, MultiGacha::ExecMultiGachaRequest,
    MultiGacha::ChooseMultiGachaCandidateRequest, Exchange::ExchangeShopListRequest,
    Exchange::ExchangeCatalogListRequest, Exchange::ExchangeLuckCatalogListRequest, Exchange::ExchangeExecRequest,
    Exchange::ExchangeLuckExecRequest>
    calls;

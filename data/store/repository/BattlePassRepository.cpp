/*
 * Keeps the battle pass events and, for each event, a record of the points before and after a
 * battle, from which it decides whether to advertise the paid pass. SaveBeforeBattlePassRank
 * stores the points before the battle and SetAfterBattlePassData those after it.
 * IsShowPremiumADDialog then goes through the records, and GetCurrentBattlePassAdData gives the
 * one that is due. ShowPremiumPassAdvertiseDialog collects the paid rewards, updates the record
 * and opens the scene.
 */
#include "data/store/repository/BattlePassRepository.h"

#include <algorithm>
#include <utility>

#include "api/battlepass/BattlePass.h"
#include "api/home/Home.h"
#include "api/master/Season.h"
#include "data/cards/ShopData.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/BattlePassAdData.h"
#include "data/store/model/BattlePassData.h"
#include "data/store/model/BattlePassResultInfo.h"
#include "engine/base/Settings.h"
#include "framework/core/scene/Manager.h"

namespace Ivra::Util::Repository {

using Scenes::Common::RewardData;
using Scenes::Common::BattlePass::BattlePassDetailData;
using Scenes::Common::BattlePass::BattlePassRankData;
using Scenes::Common::BattlePass::RankCalculator;
using Scenes::Common::BattlePass::Advertisement::Argument;

namespace {

// The ranks with the numbers from `first` to `last`.
std::vector<std::shared_ptr<const BattlePassRankData>> RanksBetween(const Scenes::Common::BattlePass::Ranks& ranks,
                                                                    int32_t first, int32_t last) {
    // Both ends count, and the result follows the numbers, whatever the order of `ranks`. Numbers
    // without a rank are left out, and a `first` above `last` gives an empty list.
    std::vector<std::shared_ptr<const BattlePassRankData>> between;
    for (int32_t number = first; number <= last; ++number) {
        const auto rank = std::ranges::find_if(ranks, [&](const auto& data) { return data->rank == number; });
        if (rank != ranks.end()) between.push_back(*rank);
    }
    return between;
}

void AddPaidRewards(std::vector<RewardData>& rewards, const BattlePassRankData& rank) {
    rewards.insert(rewards.end(), rank.paid_rewards.begin(), rank.paid_rewards.end());
}

}  // namespace

int32_t BattlePassRepository::UpdateBattlePassBase(const std::vector<Http::BattlePassEventBase>& rows) {
    // Known events first, as before, then the new ones.
    Records<EventData> events, added;
    for (const auto& row : rows) {
        // The lookup still searches the old list, as the new one replaces it only after the loop.
        // With events 1 and 2 known, rows for 3 and 2 leave the list 2, 3: event 1 drops out, and
        // those who hold event 2 see its new row.
        if (const auto known = GetBattlePassData(row.event_id)) {
            known->Update(row);
            events.push_back(known);
        } else {
            added.push_back(std::make_shared<EventData>(row));
        }
    }
    events.insert(events.end(), added.begin(), added.end());
    events_ = std::move(events);
    return static_cast<int32_t>(events_.size());
}

std::shared_ptr<BattlePassRepository::EventData> BattlePassRepository::GetBattlePassData(int32_t event_id) const {
    const auto found = std::ranges::find_if(events_, [&](const auto& event) { return event->EventId == event_id; });
    return found == events_.end() ? nullptr : *found;
}

Records<BattlePassRepository::EventData> BattlePassRepository::GetInSessionBattlePassList() const {
    Records<EventData> running;
    std::ranges::copy_if(events_, std::back_inserter(running), [](const auto& event) { return event->IsOpen(); });
    return running;
}

std::shared_ptr<BattlePassRepository::AdData> BattlePassRepository::FindAdData(int32_t eventId) const {
    const auto found = std::ranges::find_if(adDatas_, [&](const auto& adData) { return adData->EventId == eventId; });
    return found == adDatas_.end() ? nullptr : *found;
}

BattlePassRepository::AdData& BattlePassRepository::AdDataOf(int32_t eventId) {
    if (const auto known = FindAdData(eventId)) return *known;
    // The records lie behind shared pointers, so a reference that was handed out earlier stays
    // valid when the vector grows.
    adDatas_.push_back(std::make_shared<AdData>());
    adDatas_.back()->EventId = eventId;
    return *adDatas_.back();
}

void BattlePassRepository::UpdateHomeBattlePass(const Records<Http::Home::BattlePassHomeButton>& buttons) {
    homeButtons_ = buttons;
    // IsShowPremiumADDialog visits only records that exist, so each button gets one here. Records
    // of events that have no button any more stay.
    for (const auto& button : homeButtons_) AdDataOf(button->event_id);
}

void BattlePassRepository::UpdateBattlePassDetail(
    const std::shared_ptr<Http::BattlePass::GetBattlePassDetailResponse>& answer) {
    // A null answer clears the details instead of keeping the former ones.
    detail_ = answer ? std::make_shared<BattlePassDetailData>(*answer) : nullptr;
}

void BattlePassRepository::SaveBeforeBattlePassRank() {
    for (const auto& button : homeButtons_) {
        const auto event = GetBattlePassData(button->event_id);
        // Without the event's ranks no points can be turned into a rank, so there is nothing to
        // compare later.
        if (!event || event->Ranks.empty()) continue;
        AdData& adData = AdDataOf(button->event_id);
        // The points come from the buttons of the last home answer. This has to run before
        // UpdateHomeBattlePass brings the totals from after the battle.
        adData.BeforeBattlePassPoint = button->total_point;
        adData.SaveADData();
    }
    // One flush after the loop covers the records of all events.
    if (!homeButtons_.empty()) Engine::Settings::Flush();
}

void BattlePassRepository::SetAfterBattlePassData(
    const Records<Scenes::Result::BattlePass::BattlePassResultInfo>& results) {
    for (const auto& result : results) {
        if (!result) continue;
        AdData& adData = AdDataOf(result->BattlePassId());
        // Loaded before the new values are set, so that the stored points from before the battle
        // go into the save below, even when the record was only just made. Loading later could put
        // old values over the new ones.
        adData.LoadAdData();
        adData.AfterBattlePassPoint = result->CurrentTotalPoint();
        adData.PremiumPassStatusValue =
            result->IsPaidUser() ? AdData::PremiumPassStatus::Paid : AdData::PremiumPassStatus::NoPaid;
        adData.SaveADData();
    }
}

void BattlePassRepository::ResetBeforeAfterRankValue(int32_t eventId) {
    if (const auto adData = FindAdData(eventId)) adData->UpdateBeforeBattlePassPoint();
}

bool BattlePassRepository::IsShowPremiumADDialog() {
    for (const auto& adData : adDatas_) {
        adData->LoadAdData();
        // Returns at the first record that is due and leaves it as it is, so that
        // GetCurrentBattlePassAdData can find it. The records after it aren't touched and wait for
        // a later call.
        if (IsShowADDialog(*adData)) return true;
        adData->UpdateBeforeBattlePassPoint();
    }
    return false;
}

bool BattlePassRepository::IsShowADDialog(const AdData& adData) const {
    // One newly reached rank with the `advertise` mark is enough; without new ranks the list is
    // empty and the answer false.
    return std::ranges::any_of(GetRankListByBattlePassADData(adData), [](const auto& rank) { return rank->advertise; });
}

std::shared_ptr<BattlePassRepository::AdData> BattlePassRepository::GetCurrentBattlePassAdData() const {
    // Works on the records in memory without loading them, so IsShowPremiumADDialog should run
    // first. Both go in the same order and thus meet the same record first.
    const auto found = std::ranges::find_if(adDatas_, [&](const auto& adData) { return IsShowADDialog(*adData); });
    return found == adDatas_.end() ? nullptr : *found;
}

std::vector<std::shared_ptr<const BattlePassRankData>> BattlePassRepository::GetRankListByBattlePassADData(
    const AdData& adData) const {
    // A record that asks for no advertisement, an unknown event and one that isn't open all end in
    // an empty list.
    const auto event = adData.IsShowAd() ? GetBattlePassData(adData.EventId) : nullptr;
    if (!event || !event->IsOpen()) return {};
    const RankCalculator calculator(event->Ranks);
    const auto before = calculator.GetRank(adData.BeforeBattlePassPoint);
    const auto after = calculator.GetRank(adData.AfterBattlePassPoint);
    if (!before || !after) return {};
    // The rank held before the battle is left out. From rank 3 to rank 5 this gives 4 and 5;
    // staying at 5 asks for 6 to 5, which is empty.
    return RanksBetween(event->Ranks, before->RankIndex() + 1, after->RankIndex());
}

std::vector<RewardData> BattlePassRepository::GetADItemList(int32_t eventId) const {
    const auto adData = FindAdData(eventId);
    const auto event = adData && adData->IsShowAd() ? GetBattlePassData(eventId) : nullptr;
    const auto reached = event ? RankCalculator(event->Ranks).GetRank(adData->AfterBattlePassPoint) : nullptr;
    std::vector<RewardData> rewards;
    if (!reached) return rewards;
    // Starts at rank 1, not at the rank before the battle: a player who reached rank 5 sees the
    // paid rewards of ranks 1 to 5, even if this battle brought only the last.
    for (const auto& rank : RanksBetween(event->Ranks, 1, reached->RankIndex())) AddPaidRewards(rewards, *rank);
    return rewards;
}

void BattlePassRepository::ShowPremiumPassAdvertiseDialog(int32_t eventId, bool isDataAll,
                                                          std::function<void(int32_t)> callback) {
    const auto event = GetBattlePassData(eventId);
    std::vector<RewardData> rewards;
    if (!isDataAll) {
        // This list depends on the event's record and can be empty, while the branch for all
        // rewards needs only the event and takes every rank, reached or not.
        rewards = GetADItemList(eventId);
    } else if (event) {
        for (const auto& rank : event->Ranks) AddPaidRewards(rewards, *rank);
    }
    if (!event || rewards.empty()) {
        // No scene opens on this path, so the callback has to be called here, or a caller who
        // waits for it would never go on. The record stays unchanged.
        if (callback) callback(0);
        return;
    }
    const auto catalog = store_.CatalogRepository().GetCatalogBase(event->CatalogId);
    // A size of 0 picks the small picture: the name "pass" becomes "pass_s.png", with any other
    // size "pass.png". Without a catalog entry the name stays empty.
    const std::string banner =
        catalog ? catalog->BannerImageName + (catalog->BannerImageSize != 0 ? ".png" : "_s.png") : "";
    // Comes after the rewards were collected, because GetADItemList reads the same record.
    ResetBeforeAfterRankValue(eventId);
    ZLKIT::Scene::Manager::AddScene(
        "Common.BattlePass.Advertisement",
        std::make_shared<Argument>(banner, std::move(rewards), isDataAll, std::move(callback)));
}

}  // namespace Ivra::Util::Repository

#include "server/rules/LoginBonus.h"

#include <algorithm>

#include "server/rules/Clock.h"
#include "server/rules/Goods.h"
#include "server/rules/Tutorials.h"

using namespace Ivra;

namespace {

struct Calendar : Http::LoginBonus::LoginBonusInfo {
    bool is_once{};
    DERIVED_RECORD(Calendar, Http::LoginBonus::LoginBonusInfo, is_once)
};

struct CalendarVisits {
    int32_t calendar{};
    int32_t days{};
    RECORD(CalendarVisits, calendar, days)
};

struct VisitBook {
    int64_t last_day{};  // that was rewarded
    std::vector<CalendarVisits> calendars;
    RECORD(VisitBook, last_day, calendars)
};

// Marks the calendar's next day, and gives what belongs to it. Nothing when he has had it all.
std::shared_ptr<Http::LoginBonus::LoginBonusInfo> Mark(PlayerCall& call, const Calendar& calendar) {
    auto& all = call.Mine<VisitBook>().calendars;
    auto visits = std::ranges::find(all, calendar.id, &CalendarVisits::calendar);
    if (visits == all.end()) visits = all.insert(visits, CalendarVisits{calendar.id});
    const auto length = static_cast<int32_t>(calendar.bonus_base.size());
    if (length == 0 || (calendar.is_once && visits->days >= length)) return nullptr;
    auto told = std::make_shared<Http::LoginBonus::LoginBonusInfo>(calendar);
    told->today = visits->days++ % length + 1;
    told->tommorow = told->today % length + 1;
    for (auto& day : told->bonus_base) {
        if (day->day != told->today) continue;
        day = std::make_shared<Http::LoginBonus::LoginBonusBase>(*day);  // the table's own stays as it is
        Goods::Receipt receipt;
        for (const auto& item : day->items)
            Goods::Give(call, call.player, {item->type, item->item_id, item->num}, receipt);
        day->items = std::move(receipt.items);
    }
    return told;
}

}  // namespace

std::optional<LoginBonus::Calendars> LoginBonus::Claim(PlayerCall& call) {
    if (!Tutorials::IsWelcomed(call.player)) return std::nullopt;
    VisitBook& book = call.Mine<VisitBook>();
    const bool isFirstDay = book.last_day == 0;
    if (!Clock::IsNewDay(book.last_day)) return std::nullopt;
    Calendars told;
    for (const Calendar& calendar : call.world.Table<Calendar>("login_bonuses")) {
        if (isFirstDay && !told.empty()) break;  // one is enough to learn what they are
        if (auto marked = Mark(call, calendar)) told.push_back(std::move(marked));
    }
    return told;
}

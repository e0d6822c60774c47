#include "api/event/EventCalls.h"
#include "api/user/UserCalls.h"
#include "framework/net/http/ResCode.h"
#include "server/Answers.h"
#include "server/Stamina.h"

// What refills stamina and the points of the library of trials.

using namespace Ivra;

namespace {

constexpr int32_t kCurrency = 100001, kPrice = 20;
constexpr int32_t kNotEnough = 10002;

struct Cure {
    int32_t item, points;
};
constexpr Cure kForStamina[] = {{301001, Stamina::kMax}, {301002, 100}};
constexpr int32_t kForLibrary = 303001;

// Answers what is left of it.
std::shared_ptr<Http::User::Item> Pay(Player& player, int32_t item, int32_t price) {
    int32_t& owned = player.CountOf(item);
    if (owned < price) throw Refusal{kNotEnough, "数が足りません。"};
    owned -= price;
    return std::make_shared<Http::User::Item>(Http::User::Item{item, owned});
}

}  // namespace

Game::Json Game::UserRecoverAp(const Form& form, Player& player) {
    constexpr int64_t kWithCurrency = 3;
    Http::User::UserRecoverApResponse answer;
    if (form.Number("type") == kWithCurrency) {
        answer.item = Pay(player, kCurrency, kPrice);
        Stamina::Add(player, Stamina::kMax);
    } else {
        const auto cure = std::ranges::find(kForStamina, form.Number("item_id"), &Cure::item);
        if (cure == std::end(kForStamina)) throw Refusal{CommonResCode::ILLEGAL_ARGUMENT, ""};
        answer.item = Pay(player, cure->item, 1);
        Stamina::Add(player, cure->points);
    }
    answer.ap_info = Stamina::Of(player);
    return ToAnswer(answer);
}

Game::Json Game::RecoveryLibraryPoint(const Form& form, Player& player) {
    const int64_t item = form.Number("item_id");
    if (item != kCurrency && item != kForLibrary) throw Refusal{CommonResCode::ILLEGAL_ARGUMENT, ""};
    Http::Event::RecoveryLibraryPointResponse answer;
    answer.item = Pay(player, static_cast<int32_t>(item), item == kCurrency ? kPrice : 1);
    player.library_points += kLibraryPointMax;
    answer.library_point_info = LibraryPointsOf(player);
    return ToAnswer(answer);
}

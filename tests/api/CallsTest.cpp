#include <gtest/gtest.h>

#include <fstream>
#include <limits>
#include <map>
#include <sstream>

#include "api/account/Account.h"
#include "api/amulet/Amulet.h"
#include "api/battle/BattleContinue.h"
#include "api/battle/BattleEntry.h"
#include "api/battle/BattleResult.h"
#include "api/card/DeckCalls.h"
#include "api/card/EvolveNavi.h"
#include "api/card/GrowthCalls.h"
#include "api/dictionary/Dictionary.h"
#include "api/map/Map.h"
#include "api/notification/Notification.h"
#include "api/presentbox/PresentBox.h"
#include "api/setting/Setting.h"
#include "api/stage/Stage.h"
#include "api/stamp/Stamp.h"
#include "api/storymap/StoryMap.h"
#include "api/tutorial/Tutorial.h"
#include "api/user/UserCalls.h"
#include "framework/net/http/Manager.h"

namespace {

using namespace Ivra::Http;
using ZLKIT::Http::Connection;
using ZLKIT::Http::Manager;
using ZLKIT::Http::Request;

// What a field of each type is filled with, and how it goes out: numbers that only their own width can hold.
constexpr auto kInt = std::numeric_limits<int32_t>::min();
constexpr auto kLong = std::numeric_limits<int64_t>::min();
const std::map<std::string, std::vector<std::string>> kSentValues{
    {"int", {"-2147483648"}},
    {"long", {"-9223372036854775808"}},
    {"bool", {"True"}},
    {"double", {"35.6895014"}},
    {"string", {"text"}},
    {"int[]", {"-2147483648", "7"}},
    {"long[]", {"-9223372036854775808", "7"}},
};

void Fill(int32_t& field) { field = kInt; }
void Fill(int64_t& field) { field = kLong; }
void Fill(bool& field) { field = true; }
void Fill(double& field) { field = 35.6895014; }
void Fill(std::string& field) { field = "text"; }
void Fill(std::vector<int32_t>& field) { field = {kInt, 7}; }
void Fill(std::vector<int64_t>& field) { field = {kLong, 7}; }

// Shows what only a request itself sees.
struct Opened : Request {
    using Request::SetupField;
};

// "GET sim/Home.do account 10: is_login=True", by path.
using SentCalls = std::map<std::string, std::string>;

template <class Call>
void AddSent(SentCalls& sent) {
    const auto request = Call::Create();
    if constexpr (requires { request->WithFormFields([](auto&...) {}); }) {
        request->WithFormFields([](auto&... fields) { (Fill(fields), ...); });
    }
    Connection connection;
    (static_cast<Request&>(*request).*&Opened::SetupField)(connection);
    std::ostringstream line;
    line << (request->IsPostMethod ? "POST " : "GET ") << request->Server << "/" << request->Url << " "
         << request->EncryptKey << " " << request->TimeoutTime << ": " << connection.Fields();
    EXPECT_EQ(request->UserAgent, request->Server == "chat" ? "chat client" : "game client") << request->Url;
    sent[request->Url] = line.str();
}

template <class... Calls>
SentCalls SentBy() {
    Manager::SetServerRoot("root", "root");
    Manager::SetServerRoot("sim", "sim");
    Manager::SetServerRoot("chat", "chat");
    Manager::SetUserAgent("sim", "game client");
    Manager::SetUserAgent("chat", "chat client");
    Manager::AccountEncryptKey = "account";
    Manager::DefaultEncryptKey = "built-in";
    SentCalls sent;
    (AddSent<Calls>(sent), ...);
    return sent;
}

// Turns "..: int quest_id, int[] words" into "..: quest_id=-2147483648&words=-2147483648&words=7".
std::string ExpectedLine(const std::string& line) {
    const size_t fields = line.find(": ");
    if (fields == line.npos) return line + " ";
    std::string expected = line.substr(0, fields + 2);
    std::istringstream words(line.substr(fields + 2));
    for (std::string type, name; words >> type >> name;) {
        if (name.back() == ',') name.pop_back();
        for (const std::string& value : kSentValues.at(type)) {
            expected += (expected.back() == ' ' ? "" : "&") + name + "=" + value;
        }
    }
    return expected;
}

TEST(Calls, SendWhatTheServerExpects) {
    SentCalls sent = SentBy<
        UrlRequest, RegistAccountRequest, LoginRequest, BaseDataRequest, QivaInviteRequest,
        AccountTransfer::AccountTransferAppleIDRegisterRequest, AccountTransfer::AccountTransferAppleIDRequest,
        User::GetEmblemListRequest, User::GetProfileRequest, User::UpdateProfileRequest, User::UserProfileRequest,
        User::UserRecoverApRequest, Setting::GetUserItemListRequest, Setting::GetUserWordListRequest,
        Tutorial::TutorialClearRequest, Tutorial::TutorialGetListRequest, Notification::UserGetNotificationRequest,
        Notification::UserSetNotificationRequest, Dictionary::GetDictionaryListRequest, Battle::BattleEntryCheckRequest,
        Battle::BattleEntryRequest, Battle::BattleResultRequest, Battle::BattleContinueRequest,
        Battle::BattleRetireRequest, Amulet::AmuletEquipRequest, PresentBox::PresentListRequest,
        PresentBox::PresentRecvHistoryRequest, PresentBox::PresentRecvRequest, Card::SelectCardRequest,
        Card::SelectDeckRequest, Card::UpdateDeckRequest, Card::SelectClearedDeckRequest, Card::SetClearedDeckRequest,
        Card::RecommendDeckRequest, Card::UserCardSetDispRequest, Card::LvUpCardRequest, Card::KoedamaUpCardRequest,
        Card::EvolveCardRequest, Card::UpdateLimitBonusRequest, Card::ResetLimitBonusRequest,
        Card::SwitchUnisonCardRequest, Card::ResetUnisonCardRequest, Card::EvolveNaviRequest,
        Card::EvolveMaterialListRequest, Card::EvolveMaterialPlaceListRequest, Card::GetCardObtainRouteRequest,
        Map::MapRequest, Map::CollectSilverRequest, Stage::StageRequest, StoryMap::GetStoryMapListRequest,
        StoryMap::GetStoryAreaListRequest, StoryMap::GetStoryStageListRequest, Stamp::GetStampListRequest,
        Stamp::UpdateStampDeckRequest>();

    std::ifstream file(SOURCE_DIR "/tests/api/calls.txt");
    for (std::string line; std::getline(file, line);) {
        if (line.empty() || line[0] == '#') continue;
        const size_t path = line.find('/') + 1;
        const auto call = sent.extract(line.substr(path, line.find(' ', path) - path));
        EXPECT_EQ(call ? call.mapped() : "", ExpectedLine(line));
    }
    for (const auto& [path, line] : sent) ADD_FAILURE() << "calls.txt lacks " << line;
}

}  // namespace

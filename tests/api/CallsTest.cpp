#include <gtest/gtest.h>

#include <fstream>
#include <map>
#include <sstream>

#include "Calls.h"
#include "framework/net/http/Manager.h"

namespace {

using ZLKIT::Http::Connection;
using ZLKIT::Http::Manager;
using ZLKIT::Http::Request;

// Shows what only a request itself sees.
struct Opened : Request {
    using Request::SetupField;
};

// What a call sends, as calls.txt would have it, but with the values of its fields.
std::string SentLine(Request& request) {
    Connection connection;
    (request.*&Opened::SetupField)(connection);
    std::ostringstream line;
    line << (request.IsPostMethod ? "POST " : "GET ") << request.Server << "/" << request.Url << " "
         << (request.EncryptKey.empty() ? "none" : request.EncryptKey) << " " << request.TimeoutTime << ": "
         << connection.Fields();
    return line.str();
}

// Turns "...: int quest_id, int[] words" into "...: quest_id=-2147483648&words=-2147483648&words=7".
std::string ExpectedLine(const std::string& line) {
    static const std::map<std::string, std::vector<std::string>> values{
        {"int", {"-2147483648"}},
        {"long", {"-9223372036854775808"}},
        {"bool", {"True"}},
        {"double", {"35.6895014"}},
        {"string", {"text"}},
        {"int[]", {"-2147483648", "7"}},
        {"long[]", {"-9223372036854775808", "7"}},
    };
    const size_t colon = line.find(':');
    std::istringstream fields(line.substr(colon + 1));
    std::string form;
    for (std::string type, name; fields >> type >> name;) {
        if (name.back() == ',') name.pop_back();
        for (const std::string& value : values.at(type)) form += (form.empty() ? "" : "&") + name + "=" + value;
    }
    return line.substr(0, colon) + ": " + form;
}

TEST(Calls, SendWhatTheServerExpects) {
    for (const char* server : {"root", "sim", "chat"}) Manager::SetServerRoot(server, server);
    Manager::SetUserAgent("sim", "game client");
    Manager::SetUserAgent("chat", "chat client");
    Manager::AccountEncryptKey = "account";
    Manager::DefaultEncryptKey = "built-in";
    std::map<std::string, std::string> sent;
    for (const MakeRequest make : AllCalls()) {
        const auto request = make();
        EXPECT_EQ(request->UserAgent, request->Server == "chat" ? "chat client" : "game client") << request->Url;
        sent[request->Url] = SentLine(*request);
    }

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

#pragma once

#include <filesystem>
#include <string>

namespace IVKT {

// When the game crashes, writes down what happened, to whom, and the last things that he did: into a file beside the
// settings, since no service takes reports. Nothing in it lets anybody else in; the account's id stays out.
class CrashLogManager {
public:
    static void Initialize();
    static void SetUserId(const std::string& userId) { SetExtraData("USER", "id", userId); }
    static void SetUserName(const std::string& userName) { SetExtraData("USER", "name", userName); }
    static void SetExtraData(const std::string& section, const std::string& detaKey, const std::string& detaValue);
    // What was told last; empty when nothing was.
    static std::string ExtraData(const std::string& section, const std::string& detaKey);

    static std::filesystem::path ReportFile();
};

}  // namespace IVKT

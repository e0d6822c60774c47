#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "data/store/model/CompetitionData.h"
#include "engine/base/Format.h"
#include "engine/ui/Image.h"

// The competition of two teams: a board of panels that both fight for, in rounds for each of which the player is drawn
// into a team. The arrival at home shows what is new of it and leads to the scene "Competition.InfoPortal", as does its
// button there. The data store has what is known of it; the server counts.
namespace Ivra::Scenes::Competition {

class CompetitionUtil {
public:
    using Callback = std::function<void(int32_t)>;  // the screen has closed

    static bool IsOpenCompetition();
    // False when none runs.
    static bool ShowCompetitionEventPortal();
    // The same for a player who comes from home. When the one that he was told of has ended meanwhile, he gets home
    // anew, where he hears of the next one.
    static void GoToPortal();
    static void ShowCompetitionIntroduction(Callback callback);
    static void ShowCompetitionLotteryTeam(int32_t round, Callback callback);
    static void ShowCompetitionResult(std::shared_ptr<CompetitionRoundInfoData> round, Callback callback);
    // Fetches all pictures and songs that its screens need.
    static void LoadCompetitionAssetBundle(std::function<void()> callback);

    static std::string GetIntroductionFileName(int32_t page);
    static std::string GetTeamIconFileName(const std::string& iconName) { return iconName + ".png"; }
    static std::string GetTeamIconKujiFileName(const std::string& iconName) { return iconName + "_kuji.png"; }
    static constexpr const char* GetLotteryBgmFileName() { return "bgm_gacha"; }
    static constexpr const char* GetHomeBgmFileName() { return "bgm_gij2020_remix1"; }
    static constexpr const char* GetPortalBgmFileName() { return "bgm_gij2020_remix2"; }

    static void LoadAssetTeamIcon(const std::string& iconName, Engine::Image* image);
    static void OpenHelp();
    // Until when a round runs or is counted; empty for any other.
    static std::string TermOf(const CompetitionRoundData& round, RoundStatusDef status);
    // Back to the world.
    static void GoHome();
    // Year, month, day, hour and minute, as the device's clock shows them.
    static Engine::FormatArguments DateOf(int64_t time);
};

// Gives the hub its way to the competition. The client calls it once, before the first frame.
void Start();

}  // namespace Ivra::Scenes::Competition

#pragma once

#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/competition/rounds/Rounds.h"

namespace Ivra::Scenes::Competition {
enum class TeamColor : int32_t;
struct CompetitionRoundResultData;
struct CompetitionRoundData;
}  // namespace Ivra::Scenes::Competition

// The scene "Competition.InfoPortal.History": who won the rounds that are over, and which panels.
namespace Ivra::Scenes::Competition::InfoPortal::History {

// A panel and who held it in the end, if anybody did.
class RoundResultPanelCell : public Engine::Component {
public:
    Engine::Ref<Engine::Text> missionTxt;
    Engine::Ref<Engine::Image> teamIconImg;
    Engine::Ref<Engine::SceneObject> goRed, goBlue;
    RECORD(RoundResultPanelCell, missionTxt, teamIconImg, goRed, goBlue)
};

class Model : public RoundsModel {};

class View : public RoundsView {
public:
    Engine::Ref<Engine::SceneObject> detail;  // all that is known of a round
    Engine::Ref<Engine::Text> notResultTxt, roundEndTimeTxt, roundTxt, teamNameTxt, teamTxt;
    Engine::Ref<Engine::SceneObject> goRedTeamImg, goBlueTeamImg;
    Engine::Ref<Engine::Image> teamIconImg;
    Engine::Ref<ZLKIT::GUI::ReuseScroll> reuseScroll;
    Engine::TemplateOf<RoundResultPanelCell> cell;
    DERIVED_RECORD(View, RoundsView, detail, notResultTxt, roundEndTimeTxt, roundTxt, teamNameTxt, teamTxt,
                   goRedTeamImg, goBlueTeamImg, teamIconImg, reuseScroll, cell)

    void UpdateResultDetaiView(const RoundsArgument& rounds, int32_t round);

private:
    void SetupPanelResults(const CompetitionRoundData& round, const CompetitionRoundResultData& result);
};

class Control : public RoundsControl<View> {
public:
    void OnStart() override;
};

class Scene : public RoundsScene {};

}  // namespace Ivra::Scenes::Competition::InfoPortal::History

/*
 * Prepares the tabs of a round dialog and shows a round by calling the given function, first
 * directly and later from the tabs' listeners.
 */
#include "scenes/competition/rounds/Rounds.h"

#include <algorithm>

#include "data/store/model/CompetitionData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Competition::InfoPortal {

void RoundsView::SetupRounds(const CompetitionData& competition, const char* title, const char* tab,
                             std::function<void(int32_t round)> show) {
    using TextTable = ZLKIT::Text::Manager;
    Setup(TextTable::GetText(title), "", {}, Dialog::Size::Default, false, {});
    closeBtn->txt->SetText(TextTable::GetText("common_close"));
    for (size_t i = 0; i < roundTabToggles.size(); ++i) {
        RoundTabToggle& toggle = *roundTabToggles[i];
        // With 5 toggles and 3 rounds, the last two are hidden and get no listener.
        toggle.gameObject->SetActive(i < competition.Rounds.size());
        if (i >= competition.Rounds.size()) continue;
        const int32_t round = competition.Rounds[i].Round;
        toggle.tabText->SetText(TextTable::GetText(tab, {round}));
        // Silently, because the first round is shown by the direct call at the end.
        toggle.toggle->SetOnSilently(i == 0);
        toggle.toggle->onValueChanged.AddListener(this, [show, round](bool isOn) {
            // A tab that is turned off reports too, and must show nothing.
            if (isOn) show(round);
        });
    }
    show(CompetitionData::MinRound);
}

}  // namespace Ivra::Scenes::Competition::InfoPortal

REGISTER_COMPONENT(Ivra::Scenes::Competition::InfoPortal::RoundTabToggle)

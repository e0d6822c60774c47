#pragma once

#include <functional>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/TableViewController.h"
#include "scenes/events/FilterToggles.h"
#include "scenes/events/list/TrialData.h"

namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Map::EventListDialog {

// The player's trials below the titles of their categories. Switches choose them by element and rarity. After a battle
// it begins at the trial just played.
class TrialList : public ZLKIT::GUI::TableViewController<TrialData> {
public:
    using OnClickTrial = std::function<void(const std::shared_ptr<Http::Event::EventInfo>&)>;

    FilterToggles elementToggles, rarityToggles;
    Engine::Ref<Engine::Button> btnLibrary, bannerButton;
    Engine::Ref<Engine::Image> bannerImage;
    Engine::Ref<Engine::SceneObject> txtNoTrial;
    float categoryCellSize = 56, trialCellSize = 148;
    DERIVED_RECORD(TrialList, TableView, elementToggles, rarityToggles, btnLibrary, bannerButton, bannerImage,
                   txtNoTrial, categoryCellSize, trialCellSize)

    void SetupTrialList(OnClickTrial onClickTrial, bool listUnplayableTrials);
    // The luck of its cards may have changed meanwhile.
    void Refresh() { UpdateContents(); }
    // Other trials may be there, or other tries left.
    void UpdateTrial();

protected:
    float CellSizeAtIndex(int index) override;

private:
    std::vector<TrialData> GetTrialDatas() const;
    CategoryType GetCategoryType(const Http::Event::EventInfo& trial) const;
    static void InsertCategoryTitle(std::vector<TrialData>& list);
    void OnFilterValueChanged();
    static void OnClickLibrary();
    bool CheckElementFilter(const Http::Event::EventInfo& trial) const;
    bool CheckRarityFilter(const Http::Event::EventInfo& trial) const;
    void SetupBanner();
    static int32_t GetDisplayID();
    int GetForcusIndex() const;
    void Focus(int index);

    OnClickTrial onClickTrial;
    bool listUnplayableTrials = false;
};

}  // namespace Ivra::Scenes::Map::EventListDialog

#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/util/DayWatch.h"
#include "scenes/common/popup_item_use/Scene.h"
#include "scenes/lottery/Argument.h"
#include "scenes/lottery/choice/Argument.h"
#include "scenes/lottery/list/View.h"

namespace Ivra::Http::Gacha {
struct AllSelectGachaCandidateResponse;
struct SelectGachaCandidateResponse;
}  // namespace Ivra::Http::Gacha

// The scene "GachaList": the lotteries on offer. The footer's tab leads here, each opens on a page of its own, and from
// there the player draws: "Gacha.Summon" plays the draw and comes back to the same page.
namespace Ivra::Scenes::GachaList {

class Scene;

class Model : public IVKT::Scene::ModelBase {
public:
    int32_t selectedGachaId = 0;  // the group of the lottery to open at once
    bool isList = false;

    // Whom the player may pick for the selected lottery, if it is one for that.
    std::vector<Choice::LineupPtr> Lineup;
    std::vector<int32_t> RecommendList;
    Choice::SelectionPtr RareSelection, NormalSelection, RestoreSelection;
};

class Control : public IVKT::Scene::ControlBase {
public:
    std::shared_ptr<Scene> scene_;
    std::shared_ptr<Model> model_;

    void OnInit();
    // Also after each overlay.
    void OnStart();
    void OnBackScene();
    void OnOverrideDestroy();

protected:
    void OnFrame() override;

private:
    void Setup();
    void RequestGachaTop();
    void AssetDownload();
    void CallbackLoadAsset();
    void CallbackSetupScroll();
    void OpenSelected();
    void BindButtons();
    void ChangeBgm();

    // A page. `isInit`: it opens by itself, and so do its picks.
    void OnGachaSelect(const GachaPtr& lottery, bool isInit);
    void SetCandidates(const Http::Gacha::SelectGachaCandidateResponse& answer, bool isInit);
    void SetCandidates(const Http::Gacha::AllSelectGachaCandidateResponse& answer, bool isInit);
    void OnClickBack();
    void OnClickHelp();
    void OnClickGachaChoice();
    void OnClickGachaDetail();
    void OnClickGachaHistory();
    void OnClickPickupChara(const PickupView::CardPtr& card);
    void OnClickMultiGachaSolo();
    void OnClickMultiGachaMulti();
    // Whether the player has what a shared draw costs; he is told when he lacks it.
    bool CanDrawFromShared();
    // `texts` is what the keys of the dialog's texts begin with.
    Common::PopupItemUseCommon::Use UseForShared(const std::string& texts, std::function<void()> execute);
    void OpenMultiGachaResourceErrorDialig();
    void OpenMultiGachaConfirmDialog();
    // An overlay over the page, whose character steps aside for as long as it is open.
    void OpenAbove(const char* scene, const Engine::Value& argument);
    // The page takes taps.
    bool IsFree() const { return view_ && !view_->IsDispDialog(); }
    bool IsFreeAndTaught() const;
    std::function<void()> ShowPickup();

    void ConfirmGachaExec(bool isSingle);
    void CallbackFreeGacha();

    Engine::Ref<View> view_;
    GachaPtr selectGacha;  // whose page is open
    Util::DayWatch day_;   // some lotteries are there once a day
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnInitScene() override;
    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override { enableBack = true; }
    void OnStopControl() override { enableBack = false; }
    void OnBackScene() override { control_->OnBackScene(); }
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        model_->selectedGachaId = argument->selectedGachaId;
        model_->isList = argument->isList;
    }
};

}  // namespace Ivra::Scenes::GachaList

#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/lottery/DrawButton.h"
#include "scenes/lottery/choice/Argument.h"
#include "scenes/lottery/choice/ChoiceIcon.h"

// The overlay "GachaList.Choice": whom the player has picked for a lottery, and its draw buttons.
// "GachaList.Choice.Detail" changes the picks.
namespace Ivra::Scenes::GachaList::Choice {

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Argument> argument;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<ChoiceIcons> pickIcons;
    Engine::Ref<DrawButtons> draws;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnPick, btnRestore, btnRecommend;
    DERIVED_RECORD(View, Common::Dialog::View, pickIcons, draws, btnPick, btnRestore, btnRecommend)

    static View* Create();
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;

private:
    const Argument& Arg() const { return *Own<Model>().argument; }
    int32_t Group() const;
    std::vector<CardPtr> Picks() const;
    void SetPicks(std::vector<CardPtr> cards);
    bool IsComplete() const;
    // The ids that the server knows the picks by: the places first, then all others.
    std::vector<int32_t> PickedFamilies() const;

    void UpdateChoiceCharasDisp();
    void UpdateRestoreCharas();
    void SetupChoiceButton();
    void OnClickChoice();
    void OnClickRestore();
    void OnClickRecommend();
    void TakeRecommended();
    void OpenChoiceDetail(int32_t focusedFamily);
    void OnDecided(const std::vector<int32_t>& others);
    void ConfirmGachaExec(bool isSingle);

    std::vector<CardPtr> restoreCharas;  // those whom the player doesn't have, for the time after a reset
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().argument = argument;
        Own<Model>().closed = [closed = argument->closedCallback](int32_t) {
            if (closed) closed();
        };
    }
};

}  // namespace Ivra::Scenes::GachaList::Choice

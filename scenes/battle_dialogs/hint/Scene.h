#pragma once

#include <array>
#include <memory>

#include "battle/dialogs/Arguments.h"
#include "scenes/common/dialog/Scene.h"
#include "widgets/CharaIconView.h"

// The scene "Battle.Continue.Hint": advice after a lost battle, and the way out of it. Quests may recommend characters;
// each shows what the player still lacks for it.
namespace Ivra::Scenes::Battle::Continue::Hint {

namespace Dialog = Scenes::Common::Dialog;

class Model : public Dialog::Model {
public:
    bool isRecommend = false;
    std::vector<int32_t> cardIds;
};

class View : public Dialog::View {
public:
    static constexpr size_t IconNum = 8;

    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnBringUp, btnGacha, btnCancel;
    Engine::Ref<Engine::SceneObject> objHintRoot, objRecommendRoot;
    std::array<Engine::Ref<Engine::Transform>, IconNum> trsIconPos;
    DERIVED_RECORD(View, Dialog::View, btnBringUp, btnGacha, btnCancel, objHintRoot, objRecommendRoot, trsIconPos)

    using Dialog::View::Setup;
    void Setup() { Setup("", "", {}, Dialog::Size::Default, true, {}); }
    void ShowRecommended(const std::vector<int32_t>& cardIds);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    // The battle below is over: there is only the way on.
    void OnClickClose() override { OnClickCancel(); }

    // What the player still lacks. `recommended` is the best form of the character with this id, `owned` the player's
    // card of it, if any.
    static Scenes::Common::CharaIconView::ParamType ParamOf(int32_t cardId, const Scenes::Common::CardData& recommended,
                                                            const Scenes::Common::CardData* owned);

private:
    void OnClickCancel();
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Battle::Continue::Hint

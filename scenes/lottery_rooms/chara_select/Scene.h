#pragma once

#include "engine/assets/Template.h"
#include "scenes/common/dialog/Scene.h"

namespace Ivra::Scenes::Common {
class CardData;
class CharaIconView;
}  // namespace Ivra::Scenes::Common

// The scene "Gacha.Multi.CharaSelect": who comes along? The characters that the player is offered step out of their
// capsules, and he chooses one. The draw waits for the answer, so there is no way around it.
namespace Ivra::Scenes::Gacha::Multi::CharaSelect {

struct Argument : Engine::Boxed {
    Argument(std::vector<int32_t> candidateCardBaseIds, std::function<void(int32_t cardBaseId)> callback)
        : _candidateCardBaseIds(std::move(candidateCardBaseIds)), _callback(std::move(callback)) {}

    std::vector<int32_t> _candidateCardBaseIds;
    std::function<void(int32_t cardBaseId)> _callback;
};

class Model : public Common::Dialog::Model {
public:
    std::vector<int32_t> CandidateCardBaseIds;
    std::function<void(int32_t cardBaseId)> Callback;
    int32_t SelectCardBaseId = 0;  // 0: none yet
};

// One of them, as he will come.
class CharaSelectCardIcon : public Engine::Component {
public:
    Engine::Ref<Engine::Transform> _goIcon;
    Engine::Ref<Engine::SceneObject> _imgPosession;  // the player has him already
    Engine::Ref<Engine::Image> _imgZavuveri;
    Engine::Ref<Engine::Animator> anim;  // "in" brings the capsule, "open" opens it
    RECORD(CharaSelectCardIcon, _goIcon, _imgPosession, _imgZavuveri, anim)

    void Setup(int32_t candidateCardBaseId);
    int32_t CandidateCardBaseId() const { return _candidateCardBaseId; }
    void SetMarked(bool isMarked);
    void AfterSetupUI(std::function<void()> onClickIcon);

private:
    int32_t _candidateCardBaseId = 0;
    Engine::Ref<Common::CharaIconView> _charaIconView;
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickSelect;
    std::function<void(int32_t cardBaseId)> onClickIcon;

    Engine::Ref<Engine::Transform> _cells;
    Engine::TemplateOf<CharaSelectCardIcon> _cardIcon;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> _btnSelect;
    DERIVED_RECORD(View, Common::Dialog::View, _cells, _cardIcon, _btnSelect)

    static View* Create();
    void SetupUI(const std::vector<int32_t>& candidateCardBaseIds);
    void Mark(int32_t cardBaseId);
    void ShowSelectButton(bool isShow) { _btnSelect->EnableButton(isShow); }

private:
    Engine::Routine CharacterAnimationEvent();

    std::vector<Engine::Ref<CharaSelectCardIcon>> _cardIcons;
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;

private:
    void OnClickIcon(int32_t cardBaseId);
    void OnClickSelect();
    void CallbackDecisionCharaSelect() { isDecided_ = true; }  // he has confirmed it

    bool isDecided_ = false;
};

class Scene : public Common::Dialog::Scene {
public:
    void OnBackScene() override {}

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().CandidateCardBaseIds = argument->_candidateCardBaseIds;
        Own<Model>().Callback = argument->_callback;
    }
};

}  // namespace Ivra::Scenes::Gacha::Multi::CharaSelect

#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "scenes/common/dialog/Scene.h"
#include "scenes/common/requests/Connect.h"
#include "scenes/detail/View.h"

namespace Ivra::Http::Card {
struct GetCardObtainRouteResponse;
}

// The overlay "Common.Charadetail": one card with all that it can do. Its large button leads on to the card's growth,
// or to where such a card can be had; its rows open dialogs that tell more.
namespace Ivra::Scenes::Common::Charadetail {

class Connect : public Common::Connect {
public:
    // Without an answer the player knows why.
    static void RequestGetCardObtainRoute(int32_t cardBaseId,
                                          Callback<Http::Card::GetCardObtainRouteResponse> callback);
    // Puts the player's card into another of its forms.
    static void RequestSwitchUnisonCard(int64_t cardId, int32_t baseId, std::function<void(bool isDone)> callback);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override;
    void OnClickClose() override;
    void Setup() override;

private:
    void TakeOverGrowth();
    void ShowForms();
    void SetupButton(bool isBound);
    void ViewCharacter();
    void OnCompleteViewCharacter();
    void CheckLessons();

    void OnClickBringUp();
    void OnClickHowToGet();
    void OnClickCharaInfo();
    void OnClickSkill(int32_t skillId, std::vector<int32_t> triggers);
    void OnClickSuperSkill();
    void OnClickAbility(const AbilityData& ability);
    void OnClickLbInfo();
    void OnClickAmuletInfo();
    void OnClickMetamorphose();

    void OnClickSwitchChara();
    void SwitchInDeck(int32_t baseId);
    void SwitchOnServer(int32_t baseId);
    void TakeForm(int32_t baseId);
    void SwicthCardDisp();
    // The player's own card, which the server knows.
    bool IsOwn() const;
};

class Scene : public Dialog::Scene {
public:
    // Shows as good a card as the character can become.
    static void OpenCharaDetail(int32_t cardBaseId);
    // Whether the card's form can be changed here. Not above screens that go by the form that it has.
    bool IsCardChangableScene() const;

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
    // The growth screen gives back the card that it has changed.
    RECEIVES_RESULTS(Argument)
    void ReceiveResult(const std::string& prevSceneId, const std::string& resultSceneId,
                       std::shared_ptr<Argument> result);
};

}  // namespace Ivra::Scenes::Common::Charadetail

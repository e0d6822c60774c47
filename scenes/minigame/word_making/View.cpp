#include <cmath>

#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/minigame/word_making/Scene.h"
#include "scenes/shell/Entrance.h"

namespace Ivra::Scenes::MiniGame::WordMaking::Game {

void View::Setup() {
    Setup(Title(), "", {}, Dialog::Size::Default, false, false, {});
    SwitchTimerUi(true);
    bonusEffect->SetActive(false);
    summonMaxIcon->SetActive(false);
    gameOverPanel->SetActive(false);
    SetSummonCount(0);
    const std::pair<IVKT::Scene::UI::ButtonCommon*, const char*> labels[] = {
        {shareButton, "mini_game_btn_share"},     {dictionaryButton, "mini_game_btn_words"},
        {suspendButton, "mini_game_btn_suspend"}, {retryShareButton, "mini_game_btn_retry_share"},
        {retryButton, "mini_game_btn_retry"},     {decideButton, "mini_game_btn_decide"},
        {closeGameButton, "common_close"},        {gachaButton, "mini_game_btn_lottery"},
    };
    for (const auto& [button, label] : labels) button->txt->SetText(ZLKIT::Text::Manager::GetText(label));
    SwichButton(DisplayType::Start);
}

void View::SetQuestionCount(int32_t asked, int32_t most) {
    questionCount->SetText(Engine::Format("{0:00}/{1:00}問", {asked, most}));
}

void View::SetSummonCount(int32_t count) { summonCount->SetText(Engine::FormatNumber(count, "000")); }

void View::SetLeftTime(float seconds) { leftTime->SetText(std::to_string(std::lround(seconds))); }

void View::SwitchTimerUi(bool isStart) {
    startTimerUi->SetActive(isStart);
    endTimerUi->SetActive(!isStart);
}

void View::ShowBonnusEffect(int32_t number) {
    bonusNumber->SetText(std::to_string(number));
    bonusEffect->SetActive(true);
}

void View::SwichButton(DisplayType type) {
    const bool isOver = type == DisplayType::Decide;
    suspendButton->gameObject->SetActive(!isOver);
    retryShareButton->gameObject->SetActive(type == DisplayType::Start);
    retryButton->gameObject->SetActive(type == DisplayType::Retry);
    decideButton->gameObject->SetActive(!isOver);
    closeGameButton->gameObject->SetActive(isOver);
    gachaButton->gameObject->SetActive(isOver && Map::Entrance::Exists("GachaList"));
}

}  // namespace Ivra::Scenes::MiniGame::WordMaking::Game

REGISTER_COMPONENT(Ivra::Scenes::MiniGame::WordMaking::Game::View)
VIEW_TEMPLATE("Prefabs/MiniGame/WordMaking/WordMaking_Game", Ivra::Scenes::MiniGame::WordMaking::Game::View)

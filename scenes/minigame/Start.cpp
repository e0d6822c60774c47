/*
 * Leads from a click in the menu to the running game. A stored report is sent first and ends the
 * click; otherwise the server names the game, and Enter either opens the info dialog or goes
 * straight on. Both ways run the same `play` function, which opens the tapping scene at once but
 * sends the word game through a routine that waits for its files and words.
 */
#include "scenes/minigame/Start.h"

#include <memory>

#include "api/home/MiniGame.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/minigame/Report.h"
#include "scenes/minigame/info/Scene.h"
#include "scenes/minigame/tapping/Model.h"
#include "scenes/minigame/word_making/Scene.h"
#include "words/logic/WordLogic.h"

namespace Ivra::Scenes::MiniGame {

using IVKT::Scene::UI::Indicator;
using WordModel = WordMaking::Game::Model;
using ZLKIT::Scene::Manager;

void Start::OnClickMiniGame(Engine::Component& menu) {
    if (Report::SendAgain()) return;
    // The answer comes later, when the menu may be gone, so it is held by a Ref and tested before
    // use.
    const auto answered = [menu = Engine::Ref<Engine::Component>(&menu)](const auto& answer, int32_t,
                                                                         const std::string&) {
        if (menu && answer && answer->minigame) Enter(*menu, answer->minigame);
    };
    IVKT::Common::Connect::Request(Http::Home::MiniGameEntranceRequest::Create(), answered, true);
}

void Start::Enter(Engine::Component& menu, const InfoPtr& info) {
    const auto play = [menu = Engine::Ref<Engine::Component>(&menu), info] {
        if (menu && info->game_type == Info::WordMaking) menu->StartRoutine(WaitWordMakingStart(info));
        if (info->game_type != Info::Hundred) return;
        const auto& rules = Tapping::kHundred;
        Manager::AddScene(rules.scene, std::make_shared<Tapping::Argument>(info, rules.playTime));
    };
    if (info->game_type == Info::WordMaking) {
        // Started before the dialog opens, so that the words can load while the player reads;
        // WaitWordMakingStart waits for what is left.
        menu.StartRoutine(Util::Context::data().WordLogicInstance()->CreateWordData());
        // A result kept for this very game skips the dialog, so no item is asked for again. One
        // from another game is dropped.
        if (WordModel::LastEventGameId() == info->game_id) return play();
        WordModel::ForgetResult();
    }
    Manager::AddScene("MiniGame.Info", std::make_shared<Info::Argument>(
                                           Info::Entry{.gameType = info->game_type,
                                                       .itemId = info->item_id,
                                                       .itemNum = Util::ItemUtil::GetItemPossessionNum(info->item_id),
                                                       .gameName = info->game_name,
                                                       .onAcceptGame = play}));
}

void Start::ForgetResults() {
    WordModel::ForgetResult();
    Report::Forget();
}

Engine::Routine Start::WaitWordMakingStart(InfoPtr info) {
    const std::vector<std::string> music{"bgm_story_01.acb", "bgm_story_01.awb"};
    auto shown = std::make_unique<Indicator::Shown>();
    // Shared with the callback, which may then set it even if this routine has ended before the
    // download.
    const auto isDownloaded = std::make_shared<bool>(false);
    Util::SceneResourceContainer::DownloadNotExistAsset(music, [isDownloaded] { *isDownloaded = true; });
    while (!*isDownloaded) co_await Engine::NextFrame{};
    co_await WordModel::Resources().LoadAbObject(WordModel::END_EFFECT_NAME, {});
    // The error dialog ends the wait as well, or the routine would never get past a failed word
    // list. IsReady is therefore asked once more below.
    WordLogic& words = *Util::Context::data().WordLogicInstance();
    while (!words.IsReady() && !words.IsCheckWordMasterErrorDialog()) co_await Engine::NextFrame{};
    // The words of all lengths are listed now: it takes longer than a frame, and the clock runs later.
    for (int32_t length = WordMaking::Game::Questions::WordLength(0); length <= WordMaster::maxLength; ++length) {
        // One length is listed per frame, with maxLength included: lengths 3 to 6 would take four
        // frames.
        words.CreateAxisWordDictionary(length, true, true);
        co_await Engine::NextFrame{};
    }
    // Takes the indicator away before the game opens, and also when it does not.
    shown = nullptr;
    if (!words.IsReady()) co_return;  // the game starts anew
    Manager::AddScene("MiniGame.WordMaking.Game",
                      std::make_shared<WordMaking::Game::Argument>(info, WordModel::START_TIME));
}

}  // namespace Ivra::Scenes::MiniGame

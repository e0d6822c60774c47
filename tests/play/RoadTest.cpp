#include <cstdlib>
#include <deque>

#include "app/Client.h"
#include "app/PlayScript.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/frame/Runtime.h"
#include "engine/ui/EventSystem.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/http/Manager.h"
#include "framework/net/http/Transfer.h"
#include "server/GameServer.h"
#include "tests/play/BattleStage.h"

using Ivra::Util::Context;

// The real client and the real server, from the first start on.
class RoadTest : public BattleStage {
protected:
    RoadTest() : BattleStage(Without::Battle) {
        server_ = std::make_unique<GameServer>(GameServer::Settings{.content = CONTENT_FOLDER,
                                                                    .data = Folder() / "server",
                                                                    .bundles = BINARY_DIR "/bundles",
                                                                    .dictionary = DICTIONARY_FOLDER,
                                                                    .secrets = SecretsOfClient(),
                                                                    .skipsTutorial = true});
        ZLKIT::Http::Transfer::SetTrustedFile(server_->CertificateFile());
    }

    void StartClient() {
        ZLKIT::Http::Manager::SetServerRoot("root", server_->Address() + "/game/");
        ASSERT_TRUE(Client::Start(CONTENT_FOLDER));
    }
    void Play(const char* text) {
        PlayScript script(text);
        const char* const folder = std::getenv("PLAY_PICTURES");
        script.pictureFolder = folder ? folder : Folder();
        script.patience = 60;
        ASSERT_EQ(script.Run(), "");
    }

    GameServer& Server() { return *server_; }
    static std::string SceneName() {
        const auto& scene = ZLKIT::Scene::Manager::CurrentScene();
        return scene ? scene->sceneId.name : "";
    }

    std::deque<std::string> failing_;  // calls, in the order in which the client makes them

private:
    static GameServer::Secrets SecretsOfClient() {
        Client::Start(CONTENT_FOLDER);
        const Context& context = *Context::Instance();
        const GameServer::Secrets secrets{context.requestKey, context.sealText, context.secureSalt};
        Engine::Runtime::Instance().Shutdown();
        return secrets;
    }

    std::unique_ptr<GameServer> server_;
};

TEST_F(RoadTest, ANewPlayerReachesTheFirstBattleAndComesBack) {
    StartClient();
    Play(R"(scene TitleSafety
            tap btnStart
            scene Title
            tap btnTermsOfServiceAgree
            scene PerformanceCheck.PerformanceDialog
            tap btnClose
            tap btnVoiceAttension
            scene Common.Dialog
            tap btn_m_blue
            tap btnNextScene
            scene Connection
            wait 1
            picture hub.png
            tap btnPlay
            scene Battle)");
    ASSERT_TRUE(PlayToTheEnd(600));
    Play(R"(scene Result
            wait 1
            picture result.png
            tap btnBack
            scene Connection
            wait 1
            picture hub_again.png)");
    EXPECT_GT(Context::data().user->exp, 0);
    Engine::Runtime::Instance().Shutdown();

    // The second start knows the player, and asks for nothing.
    const std::string account = Context::Account();
    StartClient();
    Play(R"(scene TitleSafety
            tap btnStart
            scene Title
            wait 1
            tap btnStart
            scene Connection)");
    EXPECT_EQ(Context::Account(), account);
    EXPECT_GT(Context::data().user->exp, 0);
}

// Whatever call fails on the way, the player reads about it, and the game goes on from there.
TEST_F(RoadTest, EveryFailureLeadsOn) {
    StartClient();
    for (const char* call : {"common/Url.do", "RegistAccount.do", "Login.do", "BaseData.do", "iap/CpProductList.do", "SelectCard.do", "SelectDeck.do", "Map.do"}) {
        Server().Fail(call, "http500");
        failing_.emplace_back(call);
    }
    const auto tapOn = [this] {
        for (const char* button : {"btn_m_blue", "btn_m_brown", "btnTermsOfServiceAgree", "btnStart", "btnClose", "btnVoiceAttension", "btnNextScene"}) {
            if (Engine::EventSystem::Tap(button).empty()) break;
        }
        Play("wait 0.5");
    };
    const auto isThere = [this] { return SceneName() == "Connection" && failing_.empty(); };
    for (int tries = 0; tries < 400 && !isThere(); ++tries) {
        if (SceneName() == "Common.DialogError" && !failing_.empty()) {
            Server().Fail(failing_.front(), "");
            failing_.pop_front();
            for (int i = 0; i < 20 && SceneName() == "Common.DialogError"; ++i) tapOn();
        }
        tapOn();
    }
    EXPECT_TRUE(isThere()) << SceneName() << ", " << failing_.size() << " calls never failed";
}

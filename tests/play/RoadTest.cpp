#include <cstdlib>

#include "app/Client.h"
#include "app/PlayScript.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/frame/Runtime.h"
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
    static void Play(const char* text) {
        PlayScript script(text);
        if (const char* folder = std::getenv("PLAY_PICTURES")) script.pictureFolder = folder;
        script.patience = 60;
        ASSERT_EQ(script.Run(), "");
    }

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

#include "scenes/fortune/Show.h"

#include "api/user/User.h"
#include "assets/sound/BgmPlayer.h"
#include "battle/flow/BattleServices.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/fortune/Gang.h"
#include "scenes/fortune/WaterDivination.h"

namespace Ivra::Scenes::Common::Fortunetelling {

using Util::SceneResourceContainer;

namespace {

constexpr const char* kResultBgm = "bgm_battle_result";
constexpr float kFade = 0.5f;

int64_t UserId() {
    const auto& user = Util::Context::data().user;
    return user ? user->user_id : 0;
}

}  // namespace

void Start() {
    auto& battle = Battle::BattleServices::current;
    battle.fortunetelling = [](auto toResult, const auto& ready) {
        const auto corps = static_cast<int32_t>(GangDefine::LotteryCorpsNo(UserId()));
        ready(std::make_shared<ShowArgument>(corps, std::move(toResult)));
    };
    battle.waterDivination = [](auto toResult, const auto& ready) {
        const auto type = static_cast<int32_t>(Collabo::WaterDivination::GetMindForceType(UserId()));
        ready(std::make_shared<ShowArgument>(type, std::move(toResult)));
    };
}

void ShowControl::OnStart() {
    if (!std::exchange(hasBegun_, true)) StartRoutine(Play());
}

Engine::Routine ShowControl::LoadView(std::string file, Engine::TemplateAsset& view) {
    const std::function<void(const std::shared_ptr<Util::Ab::Data>&)> take = [&view](const auto& bundle) {
        view = Util::Ab::Manager::LoadAsset<Engine::TemplateAsset>(bundle);
    };
    co_await Util::AbResourceHelper::LoadAssetBundle(std::move(file), false, take, {});
}

Engine::Routine ShowControl::Play() {
    const std::vector<std::string> sounds{std::string(files_.bgm) + ".acb", std::string(kResultBgm) + ".acb",
                                          std::string(files_.seCueSheet) + ".acb"};
    const auto isDownloaded = std::make_shared<bool>(false);
    SceneResourceContainer::DownloadNotExistAsset(sounds, [isDownloaded] { *isDownloaded = true; });
    while (!*isDownloaded) co_await Engine::NextFrame{};
    _soundResource = IVKT::Sound::SoundResource::Request(files_.seCueSheet);
    co_await _soundResource->CheckDone();

    Engine::TemplateAsset stage;
    co_await LoadView(files_.view, stage);
    const std::string& scene = gameObject->name;  // its views go with it
    if (stage) view_ = ZLKIT::GUI::Manager::Create<ShowView>(stage, nullptr, scene);
    if (!view_) {
        argument->changeSceneExecutor->TransitionScene();
        co_return;
    }
    view_->_button->onClick.AddListener(this, [this] { OnClickDecision(); });
    view_->eventReceiver->onEvent = [this](int32_t id) { OnAnimationEvent(id); };
    BgmPlayer::Play(files_.bgm, kFade);
}

void ShowControl::OpenDialog() {
    Result::Fortune fortune = Tell();
    fortune.Closed = [toResult = argument->changeSceneExecutor] {
        toResult->TransitionScene();
        BgmPlayer::Play(kResultBgm, kFade);
    };
    ZLKIT::Scene::Manager::AddScene(ResultScene(), std::make_shared<Result::Argument>(std::move(fortune)));
}

}  // namespace Ivra::Scenes::Common::Fortunetelling

REGISTER_COMPONENT(Ivra::Scenes::Common::Fortunetelling::ShowView)
